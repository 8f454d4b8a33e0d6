import { compact, isPlainObject, upperFirst } from "es-toolkit";
import { listOf } from "@/data/lenient";
import type { ProductionComponent, ProductionItem } from "@/data/records";
import { ProductTypeId } from "../items/kinds";
import { calibrationColumns, componentListsOf, gasSetsOf, type ProductionLookups } from "../items/lookups";
import { type InventoryRow, recordIn } from "../items/rows";
import { storedKeysOf } from "../items/sensor-slots";

export interface Line {
  label: string;
  /** Several stand one below the other. */
  values: string[];
  /** The search text is highlighted in it. */
  isSerial?: boolean;
}

/** A section of an item's details, or one part inside a section. */
export interface Block {
  /** Missing for lines that stand between a section's parts. */
  title?: string;
  lines: Line[];
  /** A gas sensor's calibration: each row holds the gas's name and its values. */
  table?: { head: string[]; rows: string[][] };
  parts?: Block[];
}

const textOf = (value: unknown) => String(value ?? "");
export const line = (label: string, value: unknown): Line => ({ label, values: [textOf(value)] });
const serial = (sl_no: string): Line => ({ ...line("Serial No : ", sl_no), isSerial: true });

function calibrationOf({ type_id, config = {} }: ProductionItem, lookups: ProductionLookups) {
  if (Object.keys(config).length === 0) return { lines: [] };
  if (type_id === lookups.o2_id) return { lines: [line("V Offset : ", config["v_offset"])] };
  if (type_id !== lookups.alphasense_id) return { lines: [] };
  const gases = gasSetsOf(type_id).get(textOf(config["type"])) ?? [];
  const table = {
    head: ["Name", ...calibrationColumns.map((key) => lookups.columnNames.get(key) ?? key)],
    rows: gases.map((gas) => [
      lookups.gasNames.get(gas) ?? gas,
      ...calibrationColumns.map((key) => textOf(recordIn(config[gas])[key])),
    ]),
  };
  return { lines: [line("Type : ", config["type"])], table };
}

function sensorBlock(title: string, sensor: ProductionItem, lookups: ProductionLookups): Block {
  const { lines, table } = calibrationOf(sensor, lookups);
  return { title, lines: [serial(sensor.sl_no), ...lines], table };
}

function valuesOf(value: unknown): string[] {
  if (Array.isArray(value)) return [value.join(", ")];
  if (isPlainObject(value)) {
    return Object.entries(value).map(
      ([key, chosen]) => `${key.split("_").map(upperFirst).join(" ")} : ${textOf(chosen)}`,
    );
  }
  if (Number(value) === 1) return ["Installed"];
  return [Number(value) === 0 ? "Not Installed" : textOf(value)];
}

type Entry = [component: ProductionComponent, value: unknown];
type SensorFinder = (component: ProductionComponent, id: number) => Block | undefined;

function componentsBlock(
  title: string,
  entries: Entry[],
  lookups: ProductionLookups,
  sensorOf: SensorFinder,
) {
  // Sensors are parts of their own. The lines between them keep their place.
  const parts: Block[] = [{ lines: [] }];
  for (const [component, value] of entries) {
    const { key, name, sensor_details_required } = component;
    const sensor = typeof value !== "boolean" && sensorOf(component, Number(value));
    if (sensor) parts.push(sensor, { lines: [] });
    // The id of a sensor that is gone would mean nothing to the reader.
    else if (!sensor_details_required || typeof value === "boolean" || typeof value === "object") {
      parts.at(-1)!.lines.push({
        label: `${lookups.componentNames.get(key) ?? (name || key)} : `,
        values: valuesOf(value),
      });
    }
  }
  return { title, lines: [], parts: parts.filter(({ lines }) => lines.length > 0) };
}

function circuitsBlock(row: InventoryRow, lookups: ProductionLookups): Block {
  const slots = listOf(lookups.types[row.type].get(row.all_data.type_id)?.config.circuit_types);
  const circuits = slots.flatMap(({ id }) =>
    row.circuits.filter(({ all_data }) => all_data.type_id === Number(id)),
  );
  const parts = circuits.map(({ name, sl_no, version, all_data: { imei_no } }) => ({
    title: name,
    lines: compact([
      serial(sl_no),
      Boolean(imei_no) && line("IMEI No : ", imei_no),
      line("Version : ", version),
    ]),
  }));
  return { title: "Circuits", lines: [], parts };
}

function productBlocks(row: InventoryRow, lookups: ProductionLookups): Block[] {
  const { type_id, config = {}, sensors } = row.all_data;
  const components = listOf(lookups.types.product.get(type_id)?.config.components);
  const entries = Object.entries(config).flatMap(([key, value]) =>
    components.filter((one) => one.key === key && key !== "circuits").map((one): Entry => [one, value]),
  );
  const sensorOf: SensorFinder = (component, id) => {
    const sensor = component.sensor_details_required ? sensors?.find((one) => one.id === id) : undefined;
    return sensor && sensorBlock(lookups.types.sensor.get(sensor.type_id)?.name ?? "", sensor, lookups);
  };
  const composites = row.composite_items.map(({ name, sl_no }) => ({ title: name, lines: [serial(sl_no)] }));
  return [
    componentsBlock("Configuration :", entries, lookups, sensorOf),
    { title: "Composites :", lines: [], parts: composites },
    circuitsBlock(row, lookups),
  ];
}

function compositeBlocks(row: InventoryRow, lookups: ProductionLookups, sensors: InventoryRow[]): Block[] {
  const { type_id, config = {} } = row.all_data;
  const type = lookups.types.composite.get(type_id);
  const sensorOf: SensorFinder = (slot, id) => {
    const sensor = (slot.sensor_details_required ? sensors : row.sensors).find((one) => one.id === id);
    const takesOne = slot.sensor_details_required || "type_id" in slot;
    return takesOne && sensor ? sensorBlock(slot.name, sensor.all_data, lookups) : undefined;
  };
  const blocks = (type ? componentListsOf(type) : []).map(({ key, list }) => {
    const stored = recordIn(config[key]);
    const entries = list.flatMap((component) =>
      storedKeysOf(component, lookups)
        .filter((key) => key in stored)
        .map((key): Entry => [component, stored[key]]),
    );
    return componentsBlock(upperFirst(key), entries, lookups, sensorOf);
  });
  return [...blocks, circuitsBlock(row, lookups)];
}

/** What an item is built from and configured with; sections without content are left out. */
export function sectionsOf(row: InventoryRow, lookups: ProductionLookups, sensors: InventoryRow[]): Block[] {
  const blocks: Record<InventoryRow["type"], () => Block[]> = {
    product: () => productBlocks(row, lookups),
    composite: () => compositeBlocks(row, lookups, sensors),
    sensor: () => [{ title: "Configuration", ...calibrationOf(row.all_data, lookups) }],
    circuit: () => [],
  };
  return blocks[row.type]().filter(({ lines, parts = [] }) => lines.length + parts.length > 0);
}

/** The cards in a product, by position. */
export function cardLinesOf({ type_id, sim_cards, sd_cards }: ProductionItem): Line[] {
  const [sims, sds] = [compact(listOf(sim_cards)), compact(listOf(sd_cards))];
  return compact([
    sims.length > 0 && { label: "SIM card :", values: sims },
    (type_id === ProductTypeId.withSdCard || sds.length > 0) && { label: "SD card :", values: sds },
  ]);
}
