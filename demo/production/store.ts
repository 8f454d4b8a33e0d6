/*
 * Keeps the factory's items in four lists in memory and the rules for what holds what. A part
 * names its holder by entity_type and entity_id, and a holder has no list of its parts, so holds
 * and fit work from the part's side. An Entry carries the list along with the item, since an item
 * alone doesn't tell its kind.
 */
import { ProductionEntityType, type ProductionInventory, type ProductionItem } from "@/data/records";
import { may } from "../access";
import type { Account } from "../accounts";

export type ListName = keyof ProductionInventory;

export const inventory: ProductionInventory = {
  circuits: [],
  composite_items: [],
  products: [],
  sensors: [],
};

export const entityTypes: Record<ListName, number> = {
  composite_items: ProductionEntityType.composite,
  products: ProductionEntityType.product,
  circuits: ProductionEntityType.circuit,
  sensors: ProductionEntityType.sensor,
};

/** An item, and the list that it stands in. */
export interface Entry {
  list: ListName;
  item: ProductionItem;
}

/**
 * Both values may come as text, as they are compared as numbers. An unknown type or id gives
 * undefined.
 */
export function entryOf(entity_type: unknown, id: unknown): Entry | undefined {
  const list = (Object.keys(entityTypes) as ListName[]).find(
    (name) => entityTypes[name] === Number(entity_type),
  );
  const item = list && inventory[list].find((one) => one.id === Number(id));
  return item && { list, item };
}

const lastIds = { composite_items: 1000, products: 2000, circuits: 3000, sensors: 4000 };

const FACTORY = 1;

export function newItem(list: ListName, fields: Omit<ProductionItem, "id">): Entry {
  // Counted up and never taken from the list's length, so the id of a deleted item doesn't come
  // back.
  const id = ++lastIds[list];
  const item: ProductionItem = {
    id,
    ...(list === "products"
      ? { client_id: 0, vendor_id: 0, manufacturer_id: FACTORY, status: 1 }
      : { entity_type: 0, entity_id: 0 }),
    ...(list !== "sensors" && { qc_test_status: 0, qc_test_progress: 0, test_id: id }),
    ...fields,
  };
  inventory[list].push(item);
  return { list, item };
}

export const holds = ({ list, item }: Entry, part: ProductionItem) =>
  part.entity_type === entityTypes[list] && part.entity_id === item.id;

/** From now on it holds these parts and no others. */
export function fit(holder: Entry, parts: ProductionItem[]) {
  // Letting go comes first, so a part that is held already and named again ends up held. Whether
  // another holder has a part is not looked at here and must be settled before.
  for (const part of [...inventory.circuits, ...inventory.composite_items, ...inventory.sensors]) {
    if (holds(holder, part)) Object.assign(part, { entity_type: 0, entity_id: 0 });
  }
  for (const part of parts) {
    Object.assign(part, { entity_type: entityTypes[holder.list], entity_id: holder.item.id });
  }
}

/** Only the owner's own staff work in the factory; those who may only look, look. */
export const isStaff = (user: Account, client_id: unknown = FACTORY) =>
  user.client_id === FACTORY && Number(client_id) === FACTORY;

/**
 * Without a client_id the factory itself is meant.
 */
export const mayProduce = (user: Account, client_id?: unknown) =>
  isStaff(user, client_id) && may(user, "DeviceManagement:DeviceManagement");
