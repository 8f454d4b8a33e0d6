import type { ProductionInventory, ProductionItem, ProductionOptions } from "@/data/records";
import { wholeInventory, wholeOptions } from "@/data/records/whole-production";
import { lookupsOf } from "./items/lookups";
import { stockOf } from "./items/rows";

/* A small factory, for tests. */

const sensorSlot = (key: string, type_id: number | number[]) => ({
  key,
  name: key.toUpperCase(),
  type_id,
  sensor_details_required: 1,
});

const named = (names: Record<string, string>) => Object.entries(names).map(([key, name]) => ({ key, name }));
const calibration = {
  key: "calibration",
  name: "Calibration",
  type: "matrix",
  rows: named({ no2: "NO2", co: "CO", so2: "SO2" }),
  columns: named({ auxzero: "AUXzero", wezero: "WEzero", sensitivity: "Sensitivity" }),
};

/** What can be built, as the platform tells it. */
export const options: Partial<ProductionOptions> = {
  product_types: [
    {
      id: 1,
      name: "Gateway",
      models: [{ model_id: 7, model_name: "GW-7" }],
      config: { circuit_types: [{ id: 1, required: 1 }], no_of_sims: 2 },
    },
    { id: 51, name: "Monitor", models: [{ model_id: 8, model_name: "PC-100" }], config: {} },
    { id: 2, name: "Kit", config: {} },
    {
      id: 4,
      name: "Twin",
      // Only one of the needed boxes has room.
      config: { composite_item_types: [{ id: 1, required: 1 }, { id: 6, required: 1 }, { id: 2 }] },
    },
    {
      id: 3,
      name: "Logger",
      config: {
        components: [
          { key: "case", name: "Case" },
          { key: "probe", name: "Probe", sensor_details_required: 1 },
          { key: "net", name: "Network", type: "multi" },
        ],
        circuit_types: [{ id: 1 }, { id: 2 }],
      },
    },
  ],
  circuit_types: [
    { id: 1, name: "Board", versions: { 5: "v2" }, config: { imei_required: 1 } },
    { id: 2, name: "Power Board", versions: { 6: "v1" }, config: {} },
  ],
  composite_item_types: [
    {
      id: 2,
      name: "Box",
      config: {
        components: [{ key: "fan", name: "Fan" }],
        sensors: [
          sensorSlot("alphasense", [1, 3]),
          sensorSlot("ec_sense_1", 5),
          sensorSlot("ec_sense_2", 5),
          // Which sensor it is may stay open.
          { key: "o2", name: "O2", type_id: 2 },
          { key: "noise", name: "Noise" },
          { key: "rain", name: "Rain", types: ["A"], required_fields: [{ key: "area", name: "Area" }] },
        ],
      },
    },
  ],
  sensor_types: [
    { id: 1, name: "Alpha Sense", config: { definition_version: 4, details: [calibration] } },
    { id: 2, name: "O2", config: {} },
    { id: 3, name: "Spec Sense", config: {} },
    { id: 5, name: "EC Sense", config: {} },
  ],
  client_list: { 9: "Harbour" },
};

export const lookups = lookupsOf(wholeOptions(options));

export const item = (id: number, sl_no: string, more: Partial<ProductionItem> = {}): ProductionItem => ({
  id,
  sl_no,
  type_id: 1,
  ...more,
});

export const inProduct = (entity_id: number) => ({ entity_type: 2, entity_id });
export const inComposite = (entity_id: number) => ({ entity_type: 1, entity_id });

export const stockWith = (inventory: Partial<ProductionInventory>) =>
  stockOf(wholeInventory(inventory), lookups);
