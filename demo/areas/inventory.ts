/*
 * Keeps a vendor's stock of rental items and the log of its changes. Users reach only the items of
 * their own client: isOwn compares the address with the user, and itemOf looks nothing up until
 * that holds. Quantities change through addStockItem and adjustStock, while a new name or unit is
 * written straight onto the item.
 */
import * as paths from "@/data/paths/rental";
import type { Account } from "../accounts";
import {
  addStockItem,
  adjustStock,
  stockInHand,
  type StockItem,
  stockItems,
  stockOnRent,
} from "../rental/stock";
import { done, failure, pageOf } from "../replies";
import { refused, serve } from "../serve";

/**
 * Nothing is converted, so the text "3" is no count, nor are 2.5 and -1, but 0 is.
 */
const isCount = (value: unknown): value is number => Number.isInteger(value) && Number(value) >= 0;

const inventoryOf = (id: number) => stockItems.filter(({ vendor_id }) => vendor_id === id);

const recordOf = (item: StockItem) => {
  const { id, name, unit } = item;
  return { id, name, unit, stock_in_hand: stockInHand(item), stock_on_rent: stockOnRent(item) };
};

const isOwn = (user: Account, { customer_id }: { customer_id: string }) =>
  user.client_id === Number(customer_id);

/**
 * Another client's address and an unknown item both give undefined, which the handlers answer with
 * the same refusal.
 */
const itemOf = (user: Account, params: { customer_id: string; item_id: string }) =>
  isOwn(user, params)
    ? inventoryOf(user.client_id).find(({ id }) => id === Number(params.item_id))
    : undefined;

/**
 * Returns the reply to send when the name or unit won't do, otherwise undefined. An edit passes
 * its own item, or else it could not change the unit and keep the name. Names clash whatever their
 * case, as "Helmet" and "helmet" do.
 */
function faultOf(user: Account, { name, unit }: Record<string, unknown>, item?: StockItem) {
  if (typeof name !== "string" || !name.trim() || !unit) return failure("Please give a name and a unit.");
  const isTaken = inventoryOf(user.client_id).some(
    (other) => other !== item && other.name.toLowerCase() === name.toLowerCase(),
  );
  return isTaken ? failure("An item of this name exists already.") : undefined;
}

serve(paths.inventoryList, ({ user, params }) => {
  if (!isOwn(user, params)) return refused;
  return { status: "success", data: inventoryOf(user.client_id).map(recordOf) };
});

serve(paths.addInventoryItem, ({ user, params, body }) => {
  if (!isOwn(user, params)) return refused;
  const { name, unit, stock_in_hand, stock_on_rent } = body;
  if (!isCount(stock_in_hand) || !isCount(stock_on_rent)) return failure("A stock is a whole number.");
  const fault = faultOf(user, body);
  if (fault) return fault;
  addStockItem(user.client_id, String(name), String(unit), stock_in_hand, stock_on_rent);
  return done();
});

serve(paths.editInventoryItem, ({ user, params, body }) => {
  const item = itemOf(user, params);
  if (!item) return refused;
  const fault = faultOf(user, body, item);
  if (fault) return fault;
  Object.assign(item, { name: body.name, unit: body.unit });
  return done();
});

serve(paths.adjustInventoryStock, ({ user, params, body }) => {
  const item = itemOf(user, params);
  if (!item) return refused;
  const by = Number(body.stock_adjusted);
  // The adjustment may be negative: with 5 in hand, -5 passes and -6 does not. Zero and anything
  // that is not a number stop at the first test.
  if (!by || !isCount(stockInHand(item) + by)) return failure("The stock in hand cannot go below 0.");
  adjustStock(item, by, String(body.comment ?? ""));
  return done();
});

serve(paths.deleteInventoryItem, ({ user, params }) => {
  const item = itemOf(user, params);
  if (!item) return refused;
  if (stockOnRent(item) > item.lent) return failure("Some of this item is still on rent.");
  stockItems.splice(stockItems.indexOf(item), 1);
  return done();
});

serve(paths.inventoryChangeLogs, ({ user, params, query }) => {
  if (!isOwn(user, params)) return refused;
  const number = (key: string, otherwise: number) => Number(query.get(key) ?? otherwise);
  // Any run of digits counts, so "1,2" gives 1 and 2. Without digits ids is undefined, and the log
  // covers all items.
  const ids = query.get("item_ids")?.match(/\d+/g)?.map(Number);
  // flatMap makes a new array, so sorting and reversing it leave each item's own changes in their
  // order.
  const changes = inventoryOf(user.client_id)
    .flatMap((item) => (!ids || ids.includes(item.id) ? item.changes : []))
    .filter(({ time }) => time >= number("from_time", 0) && time <= number("upto_time", Infinity))
    .sort((one, other) => one.time - other.time);
  if (query.get("order_by") === "DESC") changes.reverse();
  return { status: "success", total_count: changes.length, data: pageOf(changes, query, 10) };
});
