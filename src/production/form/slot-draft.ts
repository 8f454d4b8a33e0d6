import { isEqual, isPlainObject, omit, omitBy, pickBy } from "es-toolkit";
import { listOf } from "@/data/lenient";
import type { ProductionItemRecord, SensorSlot } from "@/data/records";
import type { ProductionLookups } from "../items/lookups";
import { type InventoryRow, recordIn } from "../items/rows";
import { isNumbered, sensorKeyOf, sensorTypesOf, storedKeysOf } from "../items/sensor-slots";

/** A sensor slot of a composite item that is ticked. */
export interface SlotDraft {
  sensor?: { id: number; type_id: number };
  /** The chosen "type" and the required fields, once one of them was entered. */
  fields?: Record<string, unknown>;
}

/** By the slot's key. */
export type SlotDrafts = Record<string, SlotDraft | undefined>;

/** A slot that is ticked again has its stored details, but for a sensor that another slot has now. */
export function withTick(slots: SlotDrafts, key: string, isTicked: boolean, first: SlotDrafts): SlotDrafts {
  if (!isTicked) return { ...slots, [key]: undefined };
  const { sensor, ...details } = first[key] ?? {};
  const isFree = sensor && !Object.values(slots).some((other) => other?.sensor?.id === sensor.id);
  return { ...slots, [key]: { ...details, ...(isFree && { sensor }) } };
}

export const slotsOfType = (type_id: number | undefined, lookups: ProductionLookups) =>
  listOf(lookups.types.composite.get(Number(type_id))?.config.sensors);

const storedSensorsOf = (row?: InventoryRow) => recordIn(row?.all_data.config?.["sensors"]);

function slotDraftOf(slot: SensorSlot, row: InventoryRow, lookups: ProductionLookups): SlotDraft | undefined {
  const stored = storedSensorsOf(row);
  const values = storedKeysOf(slot, lookups).map((key) => stored[key]);
  const fitting = row.sensors.filter(({ all_data }) => sensorTypesOf(slot).includes(all_data.type_id));
  const isNamed = ({ id }: InventoryRow, among: unknown[]) => among.map(String).includes(String(id));
  // Older items name their sensors nowhere, or under keys that are gone.
  const named = slotsOfType(row.all_data.type_id, lookups)
    .filter(isNumbered)
    .map(({ key }) => stored[key]);
  const unnamed = isNumbered(slot) ? undefined : fitting.find((one) => !isNamed(one, named));
  const sensor = fitting.find((one) => isNamed(one, values)) ?? unnamed;
  if (!sensor && !values.some(Boolean)) return undefined;
  const fields = stored[slot.key];
  return {
    ...(sensor && { sensor: { id: sensor.id, type_id: sensor.all_data.type_id } }),
    ...(isPlainObject(fields) && { fields }),
  };
}

export const slotDraftsOf = (row: InventoryRow, lookups: ProductionLookups): SlotDrafts =>
  Object.fromEntries(
    slotsOfType(row.all_data.type_id, lookups).map((slot) => [slot.key, slotDraftOf(slot, row, lookups)]),
  );

function entriesOf(slot: SensorSlot, { sensor, fields }: SlotDraft, lookups: ProductionLookups) {
  const types = sensor ? [sensor.type_id] : sensorTypesOf(slot);
  return {
    ...((fields || types.length === 0) && { [slot.key]: fields ?? true }),
    ...((sensor || !fields) &&
      Object.fromEntries(types.map((type_id) => [sensorKeyOf(slot, type_id, lookups), sensor?.id ?? true]))),
  };
}

/** The `sensors` of a composite item's configuration. What wasn't touched stays as it was stored. */
export function sensorConfigOf(
  slots: SensorSlot[],
  drafts: SlotDrafts,
  lookups: ProductionLookups,
  row?: InventoryRow,
): Record<string, unknown> {
  const before = row ? slotDraftsOf(row, lookups) : {};
  const changed = slots.filter(({ key }) => !isEqual(drafts[key], before[key]));
  const kept = omit(
    omitBy(storedSensorsOf(row), (_, key) => /^sen_\d+$/.test(key)),
    changed.flatMap((slot) => storedKeysOf(slot, lookups)),
  );
  const written = slots.map((slot) => {
    const draft = drafts[slot.key];
    return draft && (draft.sensor || changed.includes(slot)) ? entriesOf(slot, draft, lookups) : {};
  });
  return pickBy(Object.assign(kept, ...written) as Record<string, unknown>, Boolean);
}

type Fitted = NonNullable<ProductionItemRecord["sensors"]>;

/** A new item tells its sensors under the keys of its configuration. */
export const sensorsToFit = (config: Record<string, unknown>) => pickBy(config, Number.isInteger) as Fitted;

/** An edit tells them by their type, and only those of the static kinds. */
export function sensorsToKeep(
  slots: SensorSlot[],
  drafts: SlotDrafts,
  lookups: ProductionLookups,
  row: InventoryRow,
): Fitted {
  const inSlots = Object.values(slotDraftsOf(row, lookups)).map((draft) => draft?.sensor?.id);
  const fitted: Fitted = {};
  for (const { id, all_data } of row.sensors) if (!inSlots.includes(id)) fitted[all_data.type_id] = id;
  for (const slot of slots) {
    const draft = drafts[slot.key];
    if (draft?.sensor) fitted[draft.sensor.type_id] = draft.sensor.id;
    else if (draft && !isNumbered(slot)) for (const type_id of sensorTypesOf(slot)) fitted[type_id] ??= true;
  }
  return pickBy(fitted, (_, type_id) => lookups.sensor_id_key.has(Number(type_id))) as Fitted;
}

export const lacksSensor = (slot: SensorSlot, draft: SlotDraft) =>
  Boolean(slot.sensor_details_required) && sensorTypesOf(slot).length > 0 && !draft.sensor;

/** Once one of a slot's details is entered, all of them have to be. */
export function missingFieldsOf({ required_fields, types }: SensorSlot, { fields }: SlotDraft): string[] {
  const keys = listOf(required_fields).map(({ key }) => key);
  if (!fields || keys.length === 0) return [];
  return [...(listOf(types).length > 0 ? ["type"] : []), ...keys].filter(
    (key) => !String(fields[key] ?? "").trim(),
  );
}
