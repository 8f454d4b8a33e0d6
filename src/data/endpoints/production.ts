import type { Id } from "../requests/endpoint";
import * as paths from "../paths/production";
import type { ProductionItemRecord, QcSubmission } from "../records";
import { wholeInventory, wholeOptions } from "../records/whole-production";
import { queryOf, send } from "../requests/send";

export const getProductionOptions = (client_id: Id) =>
  send(paths.productionOptions, { client_id }).then(wholeOptions);
export const getProductionInventory = (client_id: Id) =>
  send(paths.productionInventory, { client_id }).then(wholeInventory);

const adds = (of: paths.ItemPaths) => (client_id: Id, item: ProductionItemRecord) =>
  send(of.add, { client_id }, { body: item });
const edits = (of: paths.ItemPaths) => (client_id: Id, item_id: Id, item: ProductionItemRecord) =>
  send(of.edit, { client_id, item_id }, { body: item });
const deletes = (of: paths.ItemPaths) => (client_id: Id, item_id: Id) =>
  send(of.delete, { client_id, item_id });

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
  { type_id, ent_type_id, ent_id }: { type_id: Id; ent_type_id: Id; ent_id: Id },
) => send(paths.testOptions, { client_id }, { query: queryOf({ type_id, ent_type_id, ent_id }) });

export const getTestLogs = (client_id: Id, { type_id, ent_id }: { type_id: Id; ent_id: Id }) =>
  send(paths.testLogs, { client_id }, { query: queryOf({ type_id, ent_id }) });

export const getProductTestStatus = (client_id: Id, { product_id }: { product_id: Id }) =>
  send(paths.productTestStatus, { client_id, product_id });

export const resetProductQcTest = (client_id: Id, { product_id }: { product_id: Id }) =>
  send(paths.resetProductQcTest, { client_id, product_id });

export const submitQcTestResult = (client_id: Id, body: QcSubmission) =>
  send(paths.submitQcTestResult, { client_id }, { body });
