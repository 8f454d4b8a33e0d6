import { isPlainObject } from "es-toolkit";
import { listOf, numberOf } from "../lenient";
import type { ProductionInventory, ProductionItem, ProductionOptions, ProductionType } from "./production";

const numbers = [
  "id",
  "type_id",
  "production_date",
  "entity_type",
  "entity_id",
  "qc_test_status",
  "model_id",
  "client_id",
  "vendor_id",
  "manufacturer_id",
  "status",
] as const;

/** Makes a fresh record fit its type, in place. */
function wholeItem(item: ProductionItem): ProductionItem {
  for (const name of numbers) {
    if (item[name] === undefined || typeof item[name] === "number") continue;
    item[name] = numberOf(item[name]);
    if (Number.isNaN(item[name])) delete item[name];
  }
  item.sl_no = String(item.sl_no ?? "");
  // The platform writes an empty record as an empty list.
  if (Array.isArray(item.config) || item.config === null) delete item.config;
  if (item.sensors) item.sensors = listOf(item.sensors).map(wholeItem);
  return item;
}

const itemsOf = (items?: ProductionItem[]) => listOf(items).map(wholeItem);

/** All four lists are there, and ids and codes are numbers. */
export const wholeInventory = <Reply extends Partial<ProductionInventory>>(reply: Reply) => ({
  ...reply,
  circuits: itemsOf(reply?.circuits),
  composite_items: itemsOf(reply?.composite_items),
  products: itemsOf(reply?.products),
  sensors: itemsOf(reply?.sensors),
});

const typesOf = (types?: ProductionType[]): ProductionType[] =>
  listOf(types).map((type) => ({
    ...type,
    id: Number(type.id),
    config: isPlainObject(type.config) ? type.config : {},
  }));

/** Every type has a configuration, if only an empty one. */
export const wholeOptions = <Reply extends Partial<ProductionOptions>>(reply: Reply) => ({
  ...reply,
  product_types: typesOf(reply?.product_types),
  circuit_types: typesOf(reply?.circuit_types),
  composite_item_types: typesOf(reply?.composite_item_types),
  sensor_types: typesOf(reply?.sensor_types),
  client_list: reply?.client_list ?? {},
  sim_card_list: listOf(reply?.sim_card_list).map(String),
});
