import { type FuelEvents, fuelEventSections, type FuelEventsLayout } from "../figures/fuel-events";
import type { ReportBuilder } from "../framework/builder";

const layout: FuelEventsLayout = {
  columns: [
    { dataIndex: "start_fuel", title: "Fuel before refill/drain (L)", switch: "Fuel before refill/drain" },
    { dataIndex: "fuel_filled", title: "Fuel Filled (L)", switch: "fuel_filled" },
    { dataIndex: "fuel_drained", title: "Fuel Drained (L)", switch: "fuel_drained" },
    { dataIndex: "end_fuel", title: "Fuel after refill/drain (L)", switch: "Fuel after refill/drain" },
  ],
  totals: ["fuel_filled", "fuel_theft"],
  levelsAfter: ["fuel_filling_end_detection_value", "fuel"],
};

export const generatorFuelFills: ReportBuilder<FuelEvents> = {
  name: "generator fuel fills",
  build: (data, things, context) => fuelEventSections(data, things, context, layout),
};
