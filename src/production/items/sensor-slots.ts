import { uniq } from "es-toolkit";
import type { SensorSlot } from "@/data/records";
import type { ProductionLookups } from "./lookups";

/** Several of these take sensors of one type, so each keeps its own under its key. */
const numberedSlots = new Set([
  "ec_sense_1",
  "ec_sense_2",
  "gas_sensor_1",
  "gas_sensor_2",
  "gas_sensor_3",
  "gas_sensor_4",
]);

export const isNumbered = (slot: SensorSlot) => numberedSlots.has(slot.key);

/** The types of sensors that a slot takes; none where it is only ticked. */
export const sensorTypesOf = ({ type_id }: SensorSlot) => [type_id ?? []].flat().map(Number).filter(Boolean);

/** Where a composite item's configuration holds the slot's sensor, when that is of this type. */
export const sensorKeyOf = (slot: SensorSlot, type_id: number, lookups: ProductionLookups) =>
  isNumbered(slot) ? slot.key : (lookups.sensor_id_key.get(type_id) ?? String(type_id));

/** Everywhere that a composite item's configuration may hold something of a slot. */
export const storedKeysOf = (slot: SensorSlot, lookups: ProductionLookups) =>
  uniq([slot.key, ...sensorTypesOf(slot).map((type_id) => sensorKeyOf(slot, type_id, lookups))]);
