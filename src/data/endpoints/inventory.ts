import type { Id } from "../requests/endpoint";
import * as paths from "../paths/rental";
import { wholeStockItems } from "../records/whole-lists";
import { chosen, queryOf, send } from "../requests/send";

interface OwnItem {
  customer_id: Id;
  id: Id;
}

export const getInventoryList = (of: { customer_id: Id }) =>
  send(paths.inventoryList, of).then(wholeStockItems);

export const addInventoryItem = ({
  customer_id,
  ...item
}: {
  customer_id: Id;
  name: string;
  unit: string;
  stock_in_hand: number;
  stock_on_rent: number;
}) => send(paths.addInventoryItem, { customer_id }, { body: item });

export const editInventoryItem = ({
  customer_id,
  id,
  ...changes
}: OwnItem & { name: string; unit: string }) =>
  send(paths.editInventoryItem, { customer_id, item_id: id }, { body: changes });

/** A negative number takes from the stock. */
export const adjustInventoryStock = ({
  customer_id,
  id,
  ...adjustment
}: OwnItem & { stock_adjusted: number; comment: string }) =>
  send(paths.adjustInventoryStock, { customer_id, item_id: id }, { body: adjustment });

export const deleteInventoryItem = ({ customer_id, id }: OwnItem) =>
  send(paths.deleteInventoryItem, { customer_id, item_id: id });

export const getInventoryChangeLogs = (of: {
  customer_id: Id;
  page: number;
  pageSize: number;
  from_time?: number | "";
  upto_time?: number | "";
  /** Such as "[12]". */
  item_ids?: string;
  order_by?: "ASC" | "DESC";
}) =>
  send(paths.inventoryChangeLogs, of, {
    query: queryOf({
      page_no: of.page,
      results_per_page: of.pageSize,
      from_time: chosen(of.from_time),
      upto_time: chosen(of.upto_time),
      item_ids: chosen(of.item_ids),
      order_by: chosen(of.order_by),
    }),
  });
