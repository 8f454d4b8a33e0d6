/*
 * Holds the fixed lists that the demo's devices and firmware are made from, whose entries are
 * referred to by id.
 */
import type { DeviceType } from "@/data/records";

/**
 * The order matters: seeded stock walks this list in a cycle, so the tenth device is of the first
 * type again. Firmware is made for each entry of apps, so a type with none gets no firmware.
 */
export const deviceTypes: Required<DeviceType>[] = [
  { id: 1, name: "Gateway 2G", sl_prefix: "KQ", apps: [16, 1, 17] },
  { id: 5, name: "Level Logger", sl_prefix: "KQ", apps: [16] },
  { id: 11, name: "Gateway 4G", sl_prefix: "KQ", apps: [16, 6, 1, 17] },
  { id: 12, name: "Gateway Pro", sl_prefix: "KQ", apps: [16, 6, 17] },
  { id: 17, name: "Third Party Gateway", sl_prefix: "", apps: [16, 17] },
  { id: 51, name: "Air Node", sl_prefix: "AN", apps: [6, 1] },
  { id: 52, name: "Third Party Tracker", sl_prefix: "", apps: [16] },
  { id: 60, name: "Meter Link", sl_prefix: "ML-", apps: [16, 4] },
  { id: 79, name: "Pulse Counter", sl_prefix: "PC", apps: [] },
];

export const deviceTypeOf = (id: number) => deviceTypes.find((type) => type.id === id);

/** Only the first type is built in several models. */
export const productModels = [1, 2, 3];

export const circuitVersions = [
  { id: 1, name: "1.2.0" },
  { id: 2, name: "2.0.1" },
  { id: 3, name: "3.0.0" },
];

export const projects = [
  { id: 1, name: "Hospital Rollout" },
  { id: 2, name: "Tower Retrofit" },
  { id: 3, name: "Spare Stock" },
];
