import { getInventoryList } from "@/data/endpoints/inventory";
import { listOf, numberOf, wholeOf } from "@/data/lenient";
import type { InventoryItem, OrderedItem, RentalOrder } from "@/data/records";
import { replyOf } from "@/data/requests/outcome";
import type { Problems } from "@/kit/forms/problems";
import { wholeProblem } from "../../whole";

export interface ItemRow {
  /** Below 0 while no item is chosen. */
  id: number;
  /** By item: who returns to one finds its quantity as it was. */
  quantities: Partial<Record<number, number>>;
}

export const blankRow = (rows: readonly ItemRow[] = []): ItemRow => ({
  id: Math.min(0, ...rows.map(({ id }) => id)) - 1,
  quantities: {},
});

export interface OfferedItem {
  id: number;
  name: string;
  unit: string;
  stock: number;
  /** What the order holds already. */
  reserved: number;
}

const quantityOf = (item?: OrderedItem) => numberOf(item?.quantity) || 0;

export const fetchItems = async (vendor_id: number) =>
  listOf((await replyOf(getInventoryList(vendor_id))).data);

/** The stock, and what the order holds of items that have left it. */
export function offeredItems(stock: readonly InventoryItem[] = [], order?: RentalOrder): OfferedItem[] {
  const held = listOf(order?.inventory_items);
  const gone: InventoryItem[] = held
    .filter(({ id }) => !stock.some((item) => item.id === id))
    .map(({ id, name = `#${id}`, unit }) => ({ id, name, unit }));
  return [...stock, ...gone].map(({ id, name, unit, stock_in_hand }) => ({
    id,
    name,
    unit: unit || "units",
    stock: wholeOf(stock_in_hand) || 0,
    reserved: quantityOf(held.find((item) => item.id === id)),
  }));
}

export function itemRowsOf(order?: RentalOrder): ItemRow[] {
  const rows = listOf(order?.inventory_items).map((item) => ({
    id: item.id,
    quantities: { [item.id]: quantityOf(item) || undefined },
  }));
  return rows.length > 0 ? rows : [blankRow()];
}

export const toOrderItems = (rows: readonly ItemRow[]): Required<Pick<OrderedItem, "id" | "quantity">>[] =>
  rows.filter(({ id }) => id > 0).map(({ id, quantities }) => ({ id, quantity: quantities[id] ?? 0 }));

function quantityProblem(quantity = 0, item?: OfferedItem) {
  if (quantity <= 0) return "Please enter quantity for selected items";
  const { name = "this item", unit = "units", stock = 0, reserved = 0 } = item ?? {};
  // More may have gone out than was counted in: what an order holds already, it keeps.
  const most = Math.max(stock, 0) + reserved;
  return wholeProblem(quantity, reserved) ?? (quantity > most && `Only ${most} ${unit} of ${name} available`);
}

/** What is wrong with each row as it would be sent. */
export const itemsProblems = (rows: readonly ItemRow[], offered: readonly OfferedItem[]): Problems =>
  Object.fromEntries(
    rows.map(({ id, quantities }, place) => {
      const item = offered.find((one) => one.id === id);
      return [`item_${place}`, id > 0 && quantityProblem(quantities[id], item)];
    }),
  );
