import {
  type FuelEventRow,
  type FuelEvents,
  fuelEventSections,
  type FuelEventsLayout,
} from "../figures/fuel-events";
import { columnsOf, type ReportBuilder } from "../framework/builder";

const layout: FuelEventsLayout = {
  columns: columnsOf<FuelEventRow>({
    start_fuel: { title: "Fuel before refill/drain (L)", switch: "Fuel before refill/drain" },
    fuel_filled: { title: "Fuel Filled (L)", switch: "fuel_filled" },
    fuel_drained: { title: "Fuel Drained (L)", switch: "fuel_drained" },
    end_fuel: { title: "Fuel after refill/drain (L)", switch: "Fuel after refill/drain" },
  }),
  totals: ["fuel_filled", "fuel_theft"],
  levelsAfter: ["fuel_filling_end_detection_value", "fuel"],
};

export const generatorFuelFills: ReportBuilder<FuelEvents> = {
  name: "generator fuel fills",
  build: (data, things, context) => fuelEventSections(data, things, context, layout),
};
