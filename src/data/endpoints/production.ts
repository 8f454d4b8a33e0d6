import type { Id, Ids } from "../requests/endpoint";
import * as paths from "../paths/production";
import type { ProductionItemRecord, QcSubmission } from "../records";
import { wholeInventory, wholeOptions } from "../records/whole-production";
import { send, unread } from "../requests/send";

export const getProductionOptions = (client_id: Id) =>
  send(paths.productionOptions, { client_id }).then(unread(wholeOptions));
export const getProductionInventory = (client_id: Id) =>
  send(paths.productionInventory, { client_id }).then(unread(wholeInventory));

type OwnItem = Ids<"client_id" | "item_id">;

const adds = (of: paths.ItemPaths) => (client_id: Id, item: ProductionItemRecord) =>
  send(of.add, { client_id }, { body: item });
const edits = (of: paths.ItemPaths) => (ids: OwnItem, item: ProductionItemRecord) =>
  send(of.edit, ids, { body: item });
const deletes = (of: paths.ItemPaths) => (ids: OwnItem) => send(of.delete, ids);

export const addProduct = adds(paths.products);
export const addCircuit = adds(paths.circuits);
export const addCompositeItem = adds(paths.compositeItems);
export const addSensor = adds(paths.sensors);

export const editProduct = edits(paths.products);
export const editCircuit = edits(paths.circuits);
export const editCompositeItem = edits(paths.compositeItems);
export const editSensor = edits(paths.sensors);

export const deleteProductItem = deletes(paths.products);
export const deleteCircuit = deletes(paths.circuits);
export const deleteCompositeItem = deletes(paths.compositeItems);
export const deleteSensor = deletes(paths.sensors);

/** `type_id` is the kind of the item; `ent_type_id` a circuit's version, else the item's type. */
export const getTestOptions = (
  client_id: Id,
  { type_id, ent_type_id, ent_id }: Ids<"type_id" | "ent_type_id" | "ent_id">,
) => send(paths.testOptions, { client_id }, { query: { type_id, ent_type_id, ent_id } });

export const getTestLogs = (client_id: Id, { type_id, ent_id }: Ids<"type_id" | "ent_id">) =>
  send(paths.testLogs, { client_id }, { query: { type_id, ent_id } });

export const getProductTestStatus = (ids: Ids<"client_id" | "product_id">) =>
  send(paths.productTestStatus, ids);

export const resetProductQcTest = (ids: Ids<"client_id" | "product_id">) =>
  send(paths.resetProductQcTest, ids);

export const submitQcTestResult = (client_id: Id, body: QcSubmission) =>
  send(paths.submitQcTestResult, { client_id }, { body });
