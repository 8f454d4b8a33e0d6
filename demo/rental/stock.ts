/*
 * Keeps the demo's stock in memory and works out how much of it is free. What is on rent is summed
 * from the current orders at each call, so an order that stops holding its place frees its
 * quantity with no further step here. On load the seeds are added, each with a generated history
 * whose latest entry ends at the seeded stock.
 */
import { sumBy } from "es-toolkit";
import type { InventoryChange } from "@/data/records";
import { HOUR } from "../world/calendar";
import { now } from "../world/clock";
import { holdsItsPlace, orders } from "./orders";

/** Something that a vendor hands out with its things. */
export interface StockItem {
  id: number;
  vendor_id: number;
  name: string;
  unit: string;
  /** In hand and on rent together. */
  owned: number;
  /** On rent without an order: what was out when the item was entered. */
  lent: number;
  /** Oldest first. */
  changes: InventoryChange[];
}

export const stockItems: StockItem[] = [];
let lastId = 0;

export function addStockItem(vendor_id: number, name: string, unit: string, inHand: number, lent = 0) {
  // What is lent counts as owned too: 10 in hand and 2 lent are stored as 12 owned.
  const item: StockItem = { id: ++lastId, vendor_id, name, unit, owned: inHand + lent, lent, changes: [] };
  stockItems.push(item);
  return item;
}

export const stockItemOf = (id: unknown) => stockItems.find((item) => item.id === Number(id));

export const stockOnRent = ({ id, lent }: StockItem) =>
  lent +
  sumBy(
    orders.filter(holdsItsPlace).flatMap(({ items }) => items),
    (item) => (item.id === id ? item.quantity : 0),
  );

export const stockInHand = (item: StockItem) => item.owned - stockOnRent(item);

export function adjustStock(item: StockItem, by: number, comment: string) {
  // Has to be read before `owned` changes. Rent stays as it is, so the two figures differ by
  // exactly `by`, which may be negative.
  const stock_before_adjust = stockInHand(item);
  item.owned += by;
  item.changes.push({ time: now(), stock_before_adjust, stock_after_adjust: stockInHand(item), comment });
}

const seeds: [vendor_id: number, name: string, unit: string, owned: number, adjustments: number][] = [
  [1100, "Power cable, 25 m", "Count", 60, 3],
  [1100, "Diesel", "L", 4000, 24],
  [1100, "Earthing kit", "Count", 12, 0],
  [1101, "Power cable, 25 m", "Count", 20, 3],
  [1101, "Changeover switch", "Count", 5, 0],
  [2067, "Helmet", "Count", 14, 2],
  [2067, "Phone holder", "Count", 6, 0],
];

const reasons = [
  [12, "Delivery from the supplier"],
  [-3, "Damaged on site"],
  [5, "Found in the count"],
  [-2, "Not returned"],
] as const;

for (const [vendor_id, name, unit, owned, adjustments] of seeds) {
  const { changes } = addStockItem(vendor_id, name, unit, owned);
  // Goes back in time from the present stock. For 60 with 3 adjustments, the steps 12, -3 and 5
  // give 48 to 60, 51 to 48 and 46 to 51, at 1, 4 and 13 hours ago.
  for (let ago = 0, stock = owned; ago < adjustments; ago++) {
    const [by, comment] = reasons[ago % reasons.length]!;
    const time = now() - (1 + ago * ago * 3) * HOUR;
    // Each round is older than the last, so it goes to the front. `stock_after_adjust` must stand
    // before the field that lowers `stock`, as fields are evaluated in order.
    changes.unshift({ time, stock_after_adjust: stock, stock_before_adjust: (stock -= by), comment });
  }
}
