import { ThingCategoryId as Category, type RealTimeParameter, type ThingCategory } from "../records";
import { machineInfo } from "./machine-info";
import { mapIconsOf } from "./pins";
import { trendParameters } from "./trends";

const connectivity = ["Online", "Offline"];
const machine = ["Online", "Offline", "Running", "Stopped"];
const vehicle = ["Online", "Offline", "Moving", "Stopped"];

/** It has a place on the map of all things. */
const map = {};
const agg_intervals = [900, 3600, 86_400];
const keysOf = (...keys: string[]) => keys.map((key) => ({ key }));

const red = (from: number, upto: number): RealTimeParameter["ranges"] => [
  { color: "#ff0000", ranges: [from, upto] },
];

const meter = (key: string, max_value: number, more: Partial<RealTimeParameter> = {}): RealTimeParameter => ({
  key,
  visualization: "meter",
  min_value: 0,
  max_value,
  ranges: red(max_value * 0.9, max_value),
  ...more,
});
const flip = (key: string): RealTimeParameter => ({ key, visualization: "flip" });

/** Sums that panel cards show over today or this month. */
const summary = (parameter: string, duration: "today" | "month", type: "value" | "time") => ({
  parameter,
  attribute: "sum",
  duration,
  type,
});

/** Power is measured in kW, unless a category names another scale. */
const energyPages = (power: string, voltage: string, current: string, energy: string, mostPower = 100) => ({
  map,
  real_time: [
    flip(energy),
    meter(power, mostPower, { type: "large" }),
    meter(voltage, 300),
    meter(current, 200),
  ],
  panel: { real_time_parameters: keysOf(energy, power, voltage, current, "mt_pf") },
});

const phasesOf = (prefix: string) => ({ phase_values: ["r", "y", "b"].map((phase) => prefix + phase) });

const mainsPages = {
  ...energyPages("mt_power", "mvol", "mcurr", "mt_energy"),
  real_time: [
    flip("mt_energy"),
    meter("mt_power", 100, { type: "large", ...phasesOf("mpow_") }),
    meter("mvol", 300, phasesOf("mvol_")),
    meter("mcurr", 200, phasesOf("mcur_i")),
  ],
};

const stationPages = {
  map,
  real_time: false as const,
  panel: { real_time_parameters: [] },
};

type Described = Omit<ThingCategory, "agg_intervals" | "parent_id">;

const categories: Described[] = [
  {
    id: Category.generator,
    name: "DG Set",
    status_options: machine,
    is_thing_details: true,
    show_switch: true,
    show_lock: true,
    machine_info: machineInfo[Category.generator],
    pages: {
      map,
      real_time: [],
      panel: {
        real_time_parameters: keysOf("fuel", "load_percentage", "watt", "volt", "curr", "vbat"),
        summary_value: [
          summary("calculated_runhour", "today", "time"),
          summary("fuel_consumption", "month", "value"),
        ],
      },
      assetDashboard: { pgBtn: [] },
    },
  },
  {
    id: Category.fuelTank,
    name: "Fuel Tank",
    status_options: connectivity,
    is_thing_details: true,
    pages: {
      map,
      real_time: false,
      panel: {
        real_time_parameters: keysOf("fuel", "fuel_litre"),
        summary_value: [summary("fuel_consumption", "today", "value")],
      },
    },
  },
  {
    id: Category.compressor,
    name: "Compressor",
    status_options: machine,
    is_thing_details: true,
    pages: {
      map,
      real_time: [
        meter("rpm", 2500, { type: "large" }),
        meter("ain_press", 14),
        meter("press", 10),
        meter("oil_temp", 120),
        meter("temp", 120),
        flip("rnhr"),
      ],
      panel: {
        real_time_parameters: keysOf("ain_press", "press", "oil_temp", "temp", "rpm", "vbat"),
        summary_value: [summary("calculated_runhour", "today", "time")],
      },
    },
  },
  {
    id: Category.vehicle,
    name: "Vehicle",
    status_options: vehicle,
    is_thing_details: true,
    pages: {
      map: { status_options: vehicle },
      real_time: [meter("speed", 120, { type: "large" }), meter("vbat", 16), flip("lifetime_distance")],
      panel: {
        real_time_parameters: keysOf("speed", "fuel", "vbat"),
        summary_value: [summary("distance_travelled", "today", "value")],
      },
    },
  },
  {
    id: Category.electricVehicle,
    name: "Electric Vehicle",
    status_options: vehicle,
    is_thing_details: true,
    pages: {
      map: { status_options: vehicle },
      real_time: [meter("speed", 80, { type: "large" }), meter("vbat_percentage", 100, { ranges: [] })],
      panel: {
        real_time_parameters: keysOf("speed", "vbat_percentage", "vbat"),
        summary_value: [summary("distance_travelled", "today", "value")],
      },
    },
  },
  {
    id: Category.tankerTruck,
    name: "Tanker Truck",
    status_options: vehicle,
    is_thing_details: true,
    pages: {
      map: { status_options: vehicle },
      real_time: [meter("speed", 120, { type: "large" }), flip("ext_fuel_tank_volume")],
      panel: { real_time_parameters: keysOf("speed", "fuel", "ext_fuel_tank_volume") },
    },
  },
  {
    id: Category.dcEnergyMeter,
    name: "DC Energy Meter",
    status_options: connectivity,
    is_thing_details: true,
    // In W.
    pages: energyPages("watt", "volt", "curr", "enrg", 5000),
  },
  {
    id: Category.electricalMachine,
    name: "Electrical Machine",
    status_options: machine,
    is_thing_details: true,
    pages: mainsPages,
  },
  {
    id: Category.energyMeter,
    name: "Energy Meter",
    status_options: connectivity,
    is_thing_details: true,
    pages: mainsPages,
  },
  ...[
    { id: Category.siteAsset, name: "Site Equipment" },
    { id: Category.freezer, name: "Freezer" },
    { id: Category.chiller, name: "Chiller" },
  ].map((site) => ({
    ...site,
    status_options: connectivity,
    is_thing_details: true,
    pages: energyPages("watt", "volt", "curr", "enrg"),
  })),
  {
    id: Category.storageRoom,
    name: "Storage Room",
    status_options: connectivity,
    pages: {
      map,
      real_time: [meter("temp", 50), meter("humid", 100)],
      panel: { real_time_parameters: keysOf("temp", "humid") },
    },
  },
  {
    id: Category.flowMeter,
    name: "Flow Meter",
    status_options: connectivity,
    threshold: true,
    is_thing_details: true,
    machine_info: machineInfo[Category.flowMeter],
    pages: {
      map,
      real_time: [meter("flow", 50, { type: "large" }), flip("t_flow")],
      panel: { real_time_parameters: keysOf("flow", "t_flow", "pressure") },
      assetDashboard: {
        pgBtn: [
          { key: "insights", name: "Insights" },
          { key: "asset_info", name: "Asset Information" },
        ],
      },
    },
  },
  {
    id: Category.coldStorage,
    name: "Cold Storage",
    status_options: connectivity,
    is_thing_details: true,
    pages: {
      map,
      real_time: [meter("temperature", 40), meter("humidity", 100), meter("co2", 5000)],
      panel: { real_time_parameters: keysOf("temperature", "humidity", "co2", "ph3") },
    },
  },
  ...[
    { id: Category.cemsStation, name: "CEMS" },
    { id: Category.eqmsStation, name: "EQMS" },
  ].map((station) => ({
    ...station,
    status_options: connectivity,
    threshold: true,
    is_data_availability: true,
    pages: stationPages,
  })),
  {
    id: Category.environmentStation,
    name: "Environment",
    status_options: connectivity,
    threshold: true,
    pages: {
      ...stationPages,
      panel: { real_time_parameters: keysOf("temperature", "humidity", "pm2.5", "pm10", "noise", "wspeed") },
    },
  },
  {
    id: Category.waterStation,
    name: "Water Station",
    status_options: connectivity,
    pages: {
      ...stationPages,
      panel: { real_time_parameters: keysOf("water_level", "flow_rate_1", "motor_current_1") },
    },
  },
  {
    id: Category.borewell,
    name: "Borewell",
    status_options: connectivity,
    is_thing_details: true,
    pages: {
      map,
      real_time: false,
      panel: { real_time_parameters: keysOf("gw_level", "totalizer") },
    },
  },
  {
    id: Category.ipCamera,
    name: "IP Camera",
    status_options: connectivity,
    no_list: true,
    pages: stationPages,
  },
  {
    id: Category.displayBoard,
    name: "Display Board",
    status_options: connectivity,
    pages: stationPages,
  },
  {
    id: Category.fuelDispenser,
    name: "Fuel Dispenser",
    status_options: machine,
    pages: { ...stationPages, panel: { real_time_parameters: keysOf("totv") } },
  },
  {
    id: Category.beacon,
    name: "Beacon",
    status_options: connectivity,
    pages: stationPages,
  },
  {
    id: Category.pellmoraMonitor,
    name: "Air Monitor",
    status_options: connectivity,
    threshold: true,
    pages: {
      ...stationPages,
      // Its pins have the colours of its air.
      map: true,
      panel: { real_time_parameters: keysOf("temp", "humid", "pc0.5", "pm2.5", "pm10", "co2", "tvoc") },
    },
  },
];

const withIcons = ({ id, status_options, pages }: Described) =>
  typeof pages?.map === "object"
    ? { map_icons: mapIconsOf(id, status_options?.includes("Stopped")), ...pages.map }
    : pages?.map;

/**
 * The categories that the application knows, for pages that don't take the platform's list.
 * Air-quality stations are missing: they depend on the brand. Copy the list before changing it.
 */
export const baseThingCategories: readonly ThingCategory[] = categories.map((category) => ({
  ...category,
  pages: {
    ...category.pages,
    map: withIcons(category),
    detailed_view: { parameter_trend: { parameters: trendParameters[category.id] } },
  },
  parent_id: 0,
  agg_intervals,
}));
