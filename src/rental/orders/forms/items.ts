import { getInventoryList } from "@/data/endpoints/inventory";
import { listOf, numberOf, wholeOf } from "@/data/lenient";
import type { InventoryItem, OrderedItem, RentalOrder } from "@/data/records";
import { replyOf } from "@/data/requests/outcome";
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

/** What is wrong with the rows as they would be sent. */
export function itemsProblem(rows: readonly ItemRow[], offered: readonly OfferedItem[]): string | undefined {
  for (const { id, quantity } of toOrderItems(rows)) {
    if (quantity <= 0) return "Please enter quantity for selected items";
    const {
      name = "this item",
      unit = "units",
      stock = 0,
      reserved = 0,
    } = offered.find((item) => item.id === id) ?? {};
    const fraction = wholeProblem(quantity, reserved);
    if (fraction) return fraction;
    if (quantity > stock + reserved) return `Only ${stock + reserved} ${unit} of ${name} available`;
  }
  return undefined;
}
