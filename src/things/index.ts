import { lazy } from "react";

export { thingDebugPath } from "./debug/paths";
export { loadCatalogue } from "./list/load";
export { rowsOf as thingRowsOf, type ThingListRow } from "./list/rows";
export { availabilityFilter } from "./list/filters";
export { StatusSwitch } from "./list/StatusSwitch";

/** Promised to others, as the kit's published pieces are: no page here leads to it. */
export const MobileThingConfiguration = lazy(async () => ({
  default: (await import("./mobile-configuration/MobileThingConfiguration")).MobileThingConfiguration,
}));
export const RentalAssetThingDebug = lazy(async () => ({
  default: (await import("./debug/ThingDebug")).ThingDebug,
}));

// Pages for the tabs of a customer. The code of each comes when it is first shown.
export const ThingAdd = lazy(async () => ({ default: (await import("./editor/thing-pages")).ThingAdd }));
export const ThingConfigure = lazy(async () => ({
  default: (await import("./editor/thing-pages")).ThingConfigure,
}));
export const ThingList = lazy(async () => ({ default: (await import("./list/ThingList")).ThingList }));
export const CustomerThingAddForm = lazy(async () => ({
  default: (await import("./customer-add/CustomerThingAddForm")).CustomerThingAddForm,
}));
export const AssetAdd = lazy(async () => ({ default: (await import("./assets/AssetAdd")).AssetAdd }));
export const AssetConfiguration = lazy(async () => ({
  default: (await import("./assets/AssetConfiguration")).AssetConfiguration,
}));
