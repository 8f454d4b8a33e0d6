import { getTestLogs, getTestOptions } from "@/data/endpoints/production";
import { listOf } from "@/data/lenient";
import { replyOf } from "@/data/requests/outcome";
import { itemKinds } from "../items/kinds";
import { type InventoryRow, testTypeIdOf } from "../items/rows";

/** How the services of the tests know an item. */
export const entityOf = ({ type, id }: InventoryRow) => ({
  ent_id: id,
  type_id: itemKinds[type].entity_type,
});

export const getTestData = (client_id: number, row: InventoryRow) =>
  replyOf(getTestOptions(client_id, { ...entityOf(row), ent_type_id: testTypeIdOf(row) }));

/** The newest first. */
export const getLogData = async (client_id: number, row: InventoryRow) =>
  listOf((await replyOf(getTestLogs(client_id, entityOf(row)))).test_logs).reverse();
