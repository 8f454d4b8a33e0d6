import {
  type FuelEventRow,
  type FuelEvents,
  fuelEventSections,
  type FuelEventsLayout,
} from "../../figures/fuel-events";
import { columnsOf, type ReportBuilder } from "../../framework/builder";

/** Other programs read the files by their older titles. */
const layout: FuelEventsLayout = {
  columns: columnsOf<FuelEventRow>({
    start_fuel: {
      title: "Fuel before refill/drain (L)",
      sheetTitle: "Fuel before refill (L)",
      switch: "Fuel before refill",
    },
    fuel_filled: { title: "Fuel Filled (L)", switch: "fuel_filled" },
    // A loss must not be read as a fill: no switch hides it.
    fuel_drained: "Fuel Drained (L)",
    end_fuel: {
      title: "Fuel after refill/drain (L)",
      sheetTitle: "Fuel after refill (L)",
      switch: "Fuel after refill",
    },
  }),
  totals: ["fuel_filled"],
  levelsAfter: ["fuel"],
};

/** A tank's fills, and its drains among them. */
export const tankFills: ReportBuilder<FuelEvents> = {
  name: "tank fills",
  build: (data, things, context) => fuelEventSections(data, things, context, layout),
};
