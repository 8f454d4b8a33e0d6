import { type FuelEvents, fuelEventSections, type FuelEventsLayout } from "../../figures/fuel-events";
import type { ReportBuilder } from "../../framework/builder";

const layout: FuelEventsLayout = {
  columns: [
    { dataIndex: "start_fuel", title: "Fuel before refill (L)", switch: "Fuel before refill" },
    { dataIndex: "fuel_filled", title: "Fuel Filled (L)", switch: "fuel_filled" },
    { dataIndex: "end_fuel", title: "Fuel after refill (L)", switch: "Fuel after refill" },
  ],
  totals: ["fuel_filled"],
  levelsAfter: ["fuel"],
};

/** A drain has its row too, with the levels alone. */
export const tankFills: ReportBuilder<FuelEvents> = {
  name: "tank fills",
  build: (data, things, context) => fuelEventSections(data, things, context, layout),
};
