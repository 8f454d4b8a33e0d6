import { cloneDeep } from "es-toolkit";
import { CustomerSpecificIds } from "../access/codes";
import { ThingCategoryId as Category, type ThingCategory } from "../records";
import { baseThingCategories } from "./base";

type Id = number | string | null | undefined;

export const isPellmoraVendor = (vendor_id: Id) =>
  Number.parseInt(String(vendor_id), 10) === CustomerSpecificIds.pellmoraVendor;

/** Things that are shown in the Pellmora brand's own way. */
export const isPellmoraThing = (category: number | undefined, vendor_id: Id) =>
  category === Category.pellmoraMonitor ||
  (category === Category.aaqmsStation && isPellmoraVendor(vendor_id));

const stationKeys = ["temp", "humid", "pm2.5", "pm10", "no2", "so2", "co2", "tvoc"];

/** Air-quality stations look different for the Pellmora brand. */
const stationOfPellmora = (): ThingCategory => ({
  id: Category.aaqmsStation,
  name: "AAQMS",
  parent_id: 0,
  status_options: ["Online", "Offline"],
  param_configs: [],
  pages: { map: {}, real_time: false, panel: { real_time_parameters: stationKeys.map((key) => ({ key })) } },
});

const stationOfOthers = (): ThingCategory => ({
  id: Category.aaqmsStation,
  name: "AAQMS",
  parent_id: 0,
  status_options: ["Online", "Offline"],
  threshold: true,
  is_data_availability: true,
  is_thing_details: false,
  no_location: true,
  pages: { map: false, real_time: false, panel: { real_time_parameters: [] }, detailed_view: {} },
});

/** A list of one's own: changing it changes nobody else's. */
export const buildThingCategories = (isPellmora: boolean): ThingCategory[] => [
  ...cloneDeep(baseThingCategories as ThingCategory[]),
  isPellmora ? stationOfPellmora() : stationOfOthers(),
];
