import { compact, pick } from "es-toolkit";
import { type ProductionItem, type ProductionItemRecord, QcTestStatus } from "@/data/records";
import { now } from "../world/clock";
import * as catalogue from "./catalogue";
import { qrCodeFor } from "./quality";
import { type Entry, fit, holds, inventory, type ListName, newItem } from "./store";

const typesOf = {
  products: catalogue.product_types,
  circuits: catalogue.circuit_types,
  composite_items: catalogue.composite_item_types,
  sensors: catalogue.sensor_types,
};

export function freeSims(): string[] {
  const taken = new Set(
    [...inventory.products, ...inventory.composite_items].flatMap((item) => item.sim_cards ?? []),
  );
  return catalogue.simCards.filter((sim) => !taken.has(sim));
}

/** The parts that a record names; nothing stands for one that doesn't exist. */
function partsOf(list: ListName, record: ProductionItemRecord) {
  const find = (among: ListName, ids: unknown[]) =>
    ids.filter(Number.isInteger).map((id) => inventory[among].find((item) => item.id === id));
  const inSlots = list === "composite_items" ? Object.values(record.config?.["sensors"] ?? {}) : [];
  return [
    ...find("circuits", Object.values(record.circuits ?? {})),
    ...find("composite_items", Object.values(record.composite_items ?? {})),
    ...find("sensors", inSlots),
  ];
}

function obstacleTo(list: ListName, record: ProductionItemRecord, edited?: Entry): string | undefined {
  const others = inventory[list].filter((item) => item !== edited?.item);
  if (record.sl_no && others.some(({ sl_no }) => sl_no === record.sl_no)) {
    return `${record.sl_no} is in the inventory already.`;
  }
  if (record.imei_no && others.some(({ imei_no }) => imei_no === record.imei_no)) {
    return "Another circuit has this IMEI.";
  }
  const sims = compact(record.sim_cards ?? []);
  const usable = [...freeSims(), ...(edited?.item.sim_cards ?? [])];
  if (new Set(sims).size < sims.length || sims.some((sim) => !usable.includes(sim))) {
    return "A SIM card is in use already.";
  }
  const parts = partsOf(list, record);
  if (new Set(parts).size < parts.length) return "A part can be fitted only once.";
  for (const part of parts) {
    if (!part) return "There is no such part.";
    if (edited && holds(edited, part)) continue;
    if (part.entity_type) return `${part.sl_no} is fitted into another item.`;
    const hasPassed = (part.qc_test_status ?? QcTestStatus.passed) === QcTestStatus.passed;
    if (!hasPassed) return `${part.sl_no} has not passed its QC test.`;
  }
  return undefined;
}

const fieldsOf = (record: ProductionItemRecord): Partial<ProductionItem> =>
  pick(record, ["sl_no", "version_id", "imei_no", "config", "sim_cards", "sd_cards"]);

/* Each of these tells why it refuses; nothing means that it is done. */

export function addItem(list: ListName, record: ProductionItemRecord): string | undefined {
  const type = typesOf[list].find(({ id }) => id === record.type_id);
  if (!type) return "There is no such type.";
  const { model_id } = record;
  const isNamed = type.models ? type.models.some((model) => model.model_id === model_id) : record.sl_no;
  if (!isNamed) return type.models ? "There is no such model." : "The number is missing.";
  const obstacle = obstacleTo(list, record);
  if (obstacle) return obstacle;
  const entry = newItem(list, {
    type_id: type.id,
    model_id,
    sl_no: "",
    production_date: now(),
    ...fieldsOf(record),
  });
  const parts = compact(partsOf(list, record));
  fit(entry, parts);
  // Until it has passed, a product goes by its circuit's number.
  const circuit = parts.find((part) => inventory.circuits.includes(part));
  entry.item.sl_no ||= circuit ? `ckt_${circuit.sl_no}` : qrCodeFor(entry.item);
  return undefined;
}

export function editItem(entry: Entry, record: ProductionItemRecord): string | undefined {
  const obstacle = obstacleTo(entry.list, record, entry);
  if (obstacle) return obstacle;
  Object.assign(entry.item, fieldsOf(record));
  fit(entry, compact(partsOf(entry.list, record)));
  return undefined;
}

export function deleteItem(entry: Entry): string | undefined {
  const { list, item } = entry;
  if (item.entity_type) return `${item.sl_no} is fitted into another item.`;
  if (item.client_id) return "This product is assigned to a customer.";
  fit(entry, []);
  inventory[list].splice(inventory[list].indexOf(item), 1);
  return undefined;
}
