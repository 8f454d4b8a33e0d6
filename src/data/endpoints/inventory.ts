import type { Id, Ids } from "../requests/endpoint";
import * as paths from "../paths/rental";
import { wholeStockItems } from "../records/whole-lists";
import { chosen, send, unread } from "../requests/send";

type OwnItem = Ids<"customer_id" | "item_id">;

export const getInventoryList = (customer_id: Id) =>
  send(paths.inventoryList, { customer_id }).then(unread(wholeStockItems));

export const addInventoryItem = (
  customer_id: Id,
  item: { name: string; unit: string; stock_in_hand: number; stock_on_rent: number },
) => send(paths.addInventoryItem, { customer_id }, { body: item });

export const editInventoryItem = (ids: OwnItem, changes: { name: string; unit: string }) =>
  send(paths.editInventoryItem, ids, { body: changes });

/** A negative number takes from the stock. */
export const adjustInventoryStock = (ids: OwnItem, body: { stock_adjusted: number; comment: string }) =>
  send(paths.adjustInventoryStock, ids, { body });

export const deleteInventoryItem = (ids: OwnItem) => send(paths.deleteInventoryItem, ids);

export const getInventoryChangeLogs = (
  customer_id: Id,
  query: {
    page_no: number;
    results_per_page: number;
    from_time?: number | "";
    upto_time?: number | "";
    item_ids?: number[];
    order_by?: "ASC" | "DESC";
  },
) =>
  send(
    paths.inventoryChangeLogs,
    { customer_id },
    {
      query: {
        page_no: query.page_no,
        results_per_page: query.results_per_page,
        from_time: chosen(query.from_time),
        upto_time: chosen(query.upto_time),
        item_ids: chosen(query.item_ids),
        order_by: query.order_by,
      },
    },
  );
