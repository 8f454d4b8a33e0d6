import type { ProductionComponent, ProductionType } from "@/data/records";

const needs = (id: number) => ({ id, required: 1 });
const takes = (id: number) => ({ id, required: 0 });
const models = (first: number, ...names: string[]) =>
  names.map((model_name, index) => ({ model_id: first + index, model_name }));

const supply: ProductionComponent = {
  key: "power_supply",
  name: "Power Supply",
  type: "single",
  options: ["12 V DC", "230 V AC"],
};
const ports: ProductionComponent = {
  key: "ports",
  name: "Ports",
  type: "multi",
  options: ["RS485", "CAN", "Ethernet"],
};

export const product_types: ProductionType[] = [
  {
    id: 1,
    name: "Gateway",
    models: models(1, "GW-40", "GW-42 Dual SIM"),
    config: { circuit_types: [needs(1), takes(4)], no_of_sims: 2, components: [supply, ports] },
  },
  {
    id: 60,
    name: "Tracker",
    models: models(3, "TR-10"),
    config: { circuit_types: [needs(1)], no_of_sims: 1 },
  },
  {
    id: 51,
    name: "Indoor Air Monitor",
    // The last one has no label.
    models: models(4, "PC-100", "PC-200", "PC-900"),
    config: { circuit_types: [needs(5)] },
  },
  {
    id: 11,
    name: "Ambient Air Station",
    models: models(7, "PI-500"),
    config: { composite_item_types: [takes(1), takes(6), needs(2)], no_of_sims: 1 },
  },
  {
    id: 6,
    name: "Data Logger",
    config: { circuit_types: [needs(1)], no_of_sims: 1, no_of_sd_cards: 2, components: [supply] },
  },
  { id: 2, name: "Mounting Kit", config: {} },
];

/** The ids of the versions count through all types: a circuit's test plan is found by them. */
export const circuit_types: ProductionType[] = [
  { id: 1, name: "Main Board", versions: { 1: "v2.1", 2: "v2.2" }, config: { imei_required: 1 } },
  { id: 4, name: "Power Board", versions: { 3: "v1.0" }, config: { imei_required: 0 } },
  { id: 5, name: "Sense Board", versions: { 4: "v3.0" }, config: { imei_required: 0 } },
  { id: 10, name: "Antenna Board", config: {} },
];

const battery: ProductionComponent = {
  key: "battery",
  name: "Battery",
  type: "single",
  options: ["5 Ah", "10 Ah"],
};
const slot = (key: string, name: string, type_id: number | number[]) => ({
  key,
  name,
  type_id,
  sensor_details_required: 1,
});

export const composite_item_types: ProductionType[] = [
  { id: 1, name: "IoT Box", config: { circuit_types: [needs(1), takes(4)], components: [battery, ports] } },
  { id: 6, name: "Solar IoT Box", config: { circuit_types: [needs(1)], components: [battery] } },
  {
    id: 2,
    name: "Sense Box",
    config: {
      circuit_types: [needs(5)],
      components: [{ key: "inlet", name: "Inlet", type: "single", options: ["Heated", "Plain"] }],
      sensors: [
        slot("alphasense", "Gas Sensor", [1, 3]),
        slot("o2", "Oxygen", 2),
        slot("dust", "Dust", 4),
        slot("ec_sense_1", "EC Sense 1", 5),
        slot("ec_sense_2", "EC Sense 2", 5),
        { key: "noise", name: "Noise" },
        {
          key: "rainfall",
          name: "Rainfall",
          types: ["Tipping bucket", "Optical"],
          required_fields: [{ key: "funnel_area", name: "Funnel Area" }],
        },
      ],
    },
  },
];

const matrix = {
  key: "calibration",
  name: "Calibration",
  type: "matrix",
  columns: [
    { key: "auxzero", name: "AUXzero" },
    { key: "wezero", name: "WEzero" },
    { key: "sensitivity", name: "Sensitivity" },
  ],
  rows: [
    { key: "no", name: "NO" },
    { key: "no2", name: "NO<sub>2</sub>" },
    { key: "co", name: "CO" },
    { key: "o3", name: "O<sub>3</sub>" },
    { key: "so2", name: "SO<sub>2</sub>" },
  ],
};

export const sensor_types: ProductionType[] = [
  { id: 1, name: "Alpha Sense", key: "alphasense", config: { definition_version: 1, details: [matrix] } },
  {
    id: 2,
    name: "O2",
    key: "o2",
    config: { definition_version: 1, details: [{ key: "v_offset", name: "V Offset" }] },
  },
  { id: 3, name: "Spec Sense", key: "spec", config: {} },
  { id: 4, name: "Dust Sensor", key: "dust", config: {} },
  { id: 5, name: "EC Sense", key: "ec", config: {} },
];

export const simCards = Array.from({ length: 40 }, (_, index) => `89910000000000${1001 + index}`);
