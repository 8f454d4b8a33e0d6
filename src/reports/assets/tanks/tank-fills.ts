import {
  type FuelEventRow,
  type FuelEvents,
  fuelEventSections,
  type FuelEventsLayout,
} from "../../figures/fuel-events";
import { columnsOf, type ReportBuilder } from "../../framework/builder";

const layout: FuelEventsLayout = {
  columns: columnsOf<FuelEventRow>({
    start_fuel: { title: "Fuel before refill (L)", switch: "Fuel before refill" },
    fuel_filled: { title: "Fuel Filled (L)", switch: "fuel_filled" },
    end_fuel: { title: "Fuel after refill (L)", switch: "Fuel after refill" },
  }),
  totals: ["fuel_filled"],
  levelsAfter: ["fuel"],
};

/** A tank's fills. A drain has its row, too, with the levels alone. */
export const tankFills: ReportBuilder<FuelEvents> = {
  name: "tank fills",
  build: (data, things, context) => fuelEventSections(data, things, context, layout),
};
