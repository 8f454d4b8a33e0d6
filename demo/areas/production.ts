/*
 * Serves the inventory of products, circuits, composite items and sensors, and the QC tests done
 * on them. Reading asks for isStaff and changing for mayProduce, and both are checked before an
 * item is looked up. serveItems sets up the same three changes for each kind of item. The test
 * handlers find their entry with entryOf and leave plans, results and progress to the quality
 * module.
 */
import * as paths from "@/data/paths/production";
import { ProductionEntityType, type QcSubmission, QcTestStatus } from "@/data/records";
import { customers } from "../customers";
import { circuit_types, composite_item_types, product_types, sensor_types } from "../production/catalogue";
import { addItem, deleteItem, editItem, freeSims } from "../production/changes";
import { DEFINITION_VERSION, logsOf, planOfItem, progressOf, record, resultsOf } from "../production/quality";
import "../production/seeds";
import { entityTypes, entryOf, inventory, isStaff, type ListName, mayProduce } from "../production/store";
import { failure, replyTo } from "../replies";
import { refused, serve } from "../serve";
import { now } from "../world/clock";

const noSuchItem = failure("There is no such item.");
const notAllowed = { status: 403, message: "You are not authorised to change the inventory." };

serve(paths.productionOptions, ({ user, params }) => {
  if (!isStaff(user, params.client_id)) return refused;
  return {
    status: "success",
    product_types,
    circuit_types,
    composite_item_types,
    sensor_types,
    client_list: Object.fromEntries(customers.map(({ id, name }) => [id, name])),
    sim_card_list: freeSims(),
  };
});

// The inventory is spread, so its keys stand at the top level of the reply beside status.
serve(paths.productionInventory, ({ user, params }) =>
  isStaff(user, params.client_id) ? { status: "success", ...inventory } : refused,
);

/**
 * The list's name does two jobs: it says where addItem puts a new item and, through entityTypes,
 * which type an id is looked up in. Adding stands apart because there is no entry to find yet.
 */
function serveItems(list: ListName, of: paths.ItemPaths) {
  serve(of.add, ({ user, params, body }) =>
    mayProduce(user, params.client_id) ? replyTo(addItem(list, body)) : notAllowed,
  );
  // Without "as const" TypeScript would see each row as an array of mixed values, and change could
  // not be called.
  for (const [endpoint, change] of [
    [of.edit, editItem],
    [of.delete, deleteItem],
  ] as const) {
    serve(endpoint, ({ user, params, body }) => {
      if (!mayProduce(user, params.client_id)) return notAllowed;
      const entry = entryOf(entityTypes[list], params.item_id);
      return entry ? replyTo(change(entry, body)) : noSuchItem;
    });
  }
}

serveItems("products", paths.products);
serveItems("circuits", paths.circuits);
serveItems("composite_items", paths.compositeItems);
serveItems("sensors", paths.sensors);

serve(paths.testOptions, ({ user, params, query }) => {
  if (!isStaff(user, params.client_id)) return refused;
  const entry = entryOf(query.get("type_id"), query.get("ent_id"));
  if (!entry) return noSuchItem;
  // An item with no status yet gets empty details, without a version or results.
  const status = entry.item.qc_test_status;
  const definition_version = DEFINITION_VERSION;
  return {
    status: "success",
    options: { definition_id: 1, definition_version, modules: planOfItem(entry) },
    details: status ? { definition_version, status, test_results: resultsOf(entry.item) } : {},
  };
});

serve(paths.testLogs, ({ user, params, query }) => {
  if (!isStaff(user, params.client_id)) return refused;
  const entry = entryOf(query.get("type_id"), query.get("ent_id"));
  return entry ? { status: "success", test_logs: logsOf(entry.item) } : noSuchItem;
});

serve(paths.submitQcTestResult, ({ user, params, body }) => {
  if (!mayProduce(user, params.client_id)) return notAllowed;
  const { type_id, ent_id, test_results } = body as Partial<QcSubmission>;
  const entry = entryOf(type_id, ent_id);
  if (!entry) return noSuchItem;
  if (planOfItem(entry).length === 0) return failure("This item has no QC test.");
  // Results count only against the plan they were made for. A submission without a version fails
  // here too, since undefined differs from the current one.
  if (test_results?.definition_version !== DEFINITION_VERSION) return failure("The test plan has changed.");
  // The results go in first, so that the progress in the reply is read after them.
  record(entry, "manual", test_results.test_results ?? {}, { tested_by: user.name, tested_at: now() });
  return { status: "success", ...progressOf(entry.item) };
});

/**
 * The undefined in the type makes callers provide for a status that has no text, such as
 * notTested.
 */
const statusTexts: Record<number, string | undefined> = {
  [QcTestStatus.passed]: "All tests have passed.",
  [QcTestStatus.failed]: "A test has failed.",
  [QcTestStatus.inProgress]: "Some tests are still to be done.",
};

serve(paths.productTestStatus, ({ user, params }) => {
  if (!isStaff(user, params.client_id)) return refused;
  const product = entryOf(ProductionEntityType.product, params.product_id)?.item;
  if (!product) return noSuchItem;
  const progress = progressOf(product);
  const is_test_pass = progress.qc_test_status === QcTestStatus.passed;
  const message = statusTexts[progress.qc_test_status] ?? "The product has not been tested yet.";
  // The product_qr key exists only after a pass: spreading false adds nothing, so before that it
  // is absent rather than empty.
  return {
    status: "success",
    message,
    is_test_pass,
    ...progress,
    ...(is_test_pass && { product_qr: product.sl_no }),
  };
});

serve(paths.resetProductQcTest, ({ user, params }) => {
  if (!mayProduce(user, params.client_id)) return notAllowed;
  const product = entryOf(ProductionEntityType.product, params.product_id)?.item;
  if (!product) return noSuchItem;
  // A product that has a client keeps its status and progress. The request still answers with
  // status "success" then, and only reset_status and the message tell that nothing was reset. The
  // progress is read last and so shows the state after a reset.
  const hasLeft = Boolean(product.client_id);
  if (!hasLeft) Object.assign(product, { qc_test_status: QcTestStatus.notTested, qc_test_progress: 0 });
  return {
    status: "success",
    reset_status: hasLeft ? "failure" : "success",
    message: hasLeft ? "This product is assigned to a customer." : "The test has been reset.",
    ...progressOf(product),
  };
});
