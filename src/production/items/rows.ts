import { isPlainObject, sortBy } from "es-toolkit";
import { wholeOf } from "@/data/lenient";
import { ProductionEntityType, type ProductionInventory, type ProductionItem } from "@/data/records";
import { formatTime, instantOf, wallClock } from "@/data/time";
import { byKind, itemKinds, type Kind } from "./kinds";
import type { ProductionLookups } from "./lookups";

export interface InventoryRow {
  id: number;
  type: Kind;
  all_data: ProductionItem;
  /** Of its type. */
  name: string;
  sl_no: string;
  /** When it was produced; 0 when that is not known. */
  timestamp: number;
  /** How much of its QC test is done, 0 to 100. */
  auto: number;
  /** Circuits. */
  version: string;
  /** Products. */
  model: string;
  customer_name: string;
  /** What it is fitted into, and what is fitted into it. A product's main board comes first. */
  holder?: InventoryRow;
  circuits: InventoryRow[];
  composite_items: InventoryRow[];
  sensors: InventoryRow[];
}

/** Each kind's rows, newest first. */
export type Stock = Record<Kind, InventoryRow[]>;

/** Production dates are read by its clock, wherever the user is. */
const FACTORY_ZONE = "Asia/Kolkata";

export const productionTime = (at: number | undefined) =>
  at ? formatTime(at, "DD MMM YYYY, HH:mm", FACTORY_ZONE) : "-";

/** From a day as the user's calendar gives it to the same day at the factory. */
export const factoryInstantOf = (at: number) => instantOf(wallClock(at).unix(), FACTORY_ZONE);

export const productStates: { title: string; codes: [number, ...number[]] }[] = [
  { title: "Active", codes: [1, 51] },
  { title: "Inactive", codes: [0] },
];

export const productStateOf = (status: number | undefined) =>
  productStates.find(({ codes }) => codes.some((code) => code === status));

/** A record inside a configuration; an empty one for whatever else stands there. */
export const recordIn = (value: unknown): Record<string, unknown> => (isPlainObject(value) ? value : {});

/** The keys of a composite item's components. */
export const componentsOf = ({ config }: ProductionItem) =>
  Object.entries(recordIn(config?.["components"]))
    .filter(([key, value]) => key !== "battery" || value)
    .map(([key]) => key);

/** What the platform keeps an item's test plan under. */
export const testTypeIdOf = ({ type, all_data }: InventoryRow) =>
  type === "circuit" ? (all_data.version_id ?? 0) : all_data.type_id;

function rowOf(item: ProductionItem, kind: Kind, lookups: ProductionLookups): InventoryRow {
  const type = lookups.types[kind].get(item.type_id);
  return {
    id: item.id,
    type: kind,
    all_data: item,
    name: type?.name ?? "",
    sl_no: item.sl_no,
    timestamp: item.production_date ?? 0,
    auto: wholeOf(item.qc_test_progress ?? 0) || 0,
    version: type?.versions?.[item.version_id ?? ""] ?? "",
    model: type?.models?.find(({ model_id }) => Number(model_id) === item.model_id)?.model_name ?? "",
    customer_name: (item.client_id && lookups.client_list[item.client_id]) || "",
    holder: undefined,
    circuits: [],
    composite_items: [],
    sensors: [],
  };
}

const byId = (rows: InventoryRow[]) => new Map(rows.map((row) => [row.id, row]));

export function stockOf(inventory: ProductionInventory, lookups: ProductionLookups): Stock {
  const stock = byKind((kind) => inventory[itemKinds[kind].list].map((item) => rowOf(item, kind, lookups)));
  const holders = new Map<number | undefined, Map<number | undefined, InventoryRow>>([
    [ProductionEntityType.composite, byId(stock.composite)],
    [ProductionEntityType.product, byId(stock.product)],
  ]);
  const attach = (kind: "circuit" | "composite" | "sensor") => {
    for (const row of stock[kind]) {
      row.holder = holders.get(row.all_data.entity_type)?.get(row.all_data.entity_id);
      row.holder?.[itemKinds[kind].list].push(row);
    }
  };
  // A product's composite items stay in the platform's order, which is that of its report.
  attach("composite");
  for (const rows of Object.values(stock)) rows.sort((one, other) => other.timestamp - one.timestamp);
  attach("circuit");
  attach("sensor");
  for (const product of stock.product) {
    const mainSlot = lookups.types.product.get(product.all_data.type_id)?.config.circuit_types?.[0];
    product.circuits = sortBy(product.circuits, [
      ({ all_data }) => Number(all_data.type_id !== Number(mainSlot?.id)),
    ]);
  }
  return stock;
}

/** The inventory with some fields of one item changed. */
export function withChange(
  inventory: ProductionInventory,
  { type, id }: Pick<InventoryRow, "type" | "id">,
  change: Partial<ProductionItem>,
): ProductionInventory {
  const { list } = itemKinds[type];
  return {
    ...inventory,
    [list]: inventory[list].map((item) => (item.id === id ? { ...item, ...change } : item)),
  };
}
