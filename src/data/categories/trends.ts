import { ThingCategoryId as Category } from "../records";

const fuel = ["fuel", "fuel_litre", "fuel_consumption", "fuel_filled", "fuel_theft"];
const vehicle = ["speed", "distance_travelled", "lifetime_distance", "vbat", ...fuel];
const siteEquipment = [
  "watt",
  "volt",
  "curr",
  "mt_pf",
  "enrg",
  "calculated_energy",
  "calculated_mains_energy",
  "temp",
];
const mains = [
  ...["mt_power", "mpow_r", "mpow_y", "mpow_b", "mvol", "mvol_r", "mvol_y", "mvol_b", "mvolt_p"],
  ...["mcurr", "mt_pf", "mfreq", "mt_energy", "calculated_mains_energy"],
];
/** The whole meter, whose keys have no number, and its channels. */
const channels = ["", 1, 2, 3, 4, 5, 6, 7, 8].flatMap((channel) => [
  ...["volt", "curr", "watt", "enrg"].map((key) => `${key}${channel}`),
  `calculated_energy${channel && `_${channel}`}`,
]);

/**
 * The parameters that have a graph in the detailed view; a category without a list shows all.
 * Positions and states have none: pages that need them show them in their own way.
 */
export const trendParameters: Partial<Record<number, string[]>> = {
  [Category.fuelTank]: fuel,
  [Category.compressor]: [
    ...["ain_press", "press", "oil_temp", "temp", "ima_temp", "rpm", "load_percentage", "vbat", "rnhr"],
    ...fuel,
  ],
  [Category.vehicle]: vehicle,
  [Category.electricVehicle]: [...vehicle, "vbat_percentage", "vbat_consumed"],
  [Category.tankerTruck]: [...vehicle, "fuel_c1", "fuel_c2", "fuel_c3", "fuel_c4", "ext_fuel_tank_volume"],
  [Category.dcEnergyMeter]: channels,
  [Category.electricalMachine]: [...mains, "rnhr"],
  [Category.energyMeter]: mains,
  [Category.siteAsset]: siteEquipment,
  [Category.freezer]: siteEquipment,
  [Category.chiller]: siteEquipment,
  [Category.storageRoom]: ["temp", "humid"],
  [Category.fuelDispenser]: ["volm", "totv"],
  [Category.beacon]: ["mc_st", "rnhr"],
};
