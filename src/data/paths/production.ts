/*
 * Describes the requests for production: the stock of items and the quality tests of products.
 * Items of four kinds share one set of paths made by `itemPaths`, and the tests have a branch of
 * their own below the same start.
 */
import { platform, type Reply, type ReplyState } from "../requests/endpoint";
import type {
  ProductionInventory,
  ProductionOptions,
  QcTestLog,
  QcTestOptions,
  QcTestProgress,
} from "../records";

const production = "/clients/{client_id}/production" as const;

export const productionOptions = platform.get(`${production}/options`).replies<Reply<ProductionOptions>>();
export const productionInventory = platform
  .get(`${production}/inventory`)
  .replies<Reply<ProductionInventory>>();

/** All kinds of items are added, changed and deleted alike. */
const itemPaths = (kind: string) => ({
  add: platform.post(`${production}/${kind}/add` as const).replies<ReplyState>(),
  edit: platform.post(`${production}/${kind}/{item_id}/edit` as const).replies<ReplyState>(),
  delete: platform.post(`${production}/${kind}/{item_id}/delete` as const).replies<ReplyState>(),
});
/**
 * Taken from the function, so an action added to `itemPaths` shows up in this type by itself.
 */
export type ItemPaths = ReturnType<typeof itemPaths>;
/**
 * The word goes into the path as it is: `products.edit` has the path
 * "/clients/{client_id}/production/products/{item_id}/edit".
 */
export const products = itemPaths("products");
export const circuits = itemPaths("circuits");
export const compositeItems = itemPaths("composite-items");
export const sensors = itemPaths("sensors");

const tests = `${production}/tests` as const;
export const testOptions = platform.get(`${tests}/options`).replies<Reply<QcTestOptions>>();
export const testLogs = platform.get(`${tests}/logs`).replies<Reply<{ test_logs: QcTestLog[] }>>();
/**
 * Adds the verdict to the progress; `product_qr` may be missing, so it has to be checked before
 * use.
 */
export const productTestStatus = platform
  .get(`${tests}/products/{product_id}/status`)
  .replies<Reply<QcTestProgress & { product_qr?: string; is_test_pass: boolean }>>();
/**
 * Brings the progress along with the reset, in the same shape as the status above.
 */
export const resetProductQcTest = platform
  .post(`${tests}/products/{product_id}/reset`)
  .replies<Reply<QcTestProgress & { reset_status: string }>>();
export const submitQcTestResult = platform.post(`${tests}/results/add`).replies<Reply<QcTestProgress>>();
