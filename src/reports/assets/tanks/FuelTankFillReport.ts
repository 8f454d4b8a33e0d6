import { ThingCategoryId } from "@/data/records";
import { fuelEventTags } from "../../figures/fuel-events";
import { reportPage } from "../../framework/ReportPage";
import { tankFills } from "./tank-fills";
import { worker } from "./worker";

export const FuelTankFillReport = reportPage({
  id: "fuel_tank_fill_report",
  texts: {
    header: "Fuel Fill Report",
    dialog: "Fuel Fill",
    fileTitle: "Fuel Fill Report",
    fileName: "Fuel Fill Report",
    scheduleType: "Fuel Tank Fuel Fill Report",
  },
  categories: [ThingCategoryId.fuelTank],
  shows: "each",
  followsClock: true,
  configName: "fuel_tank_fill_report",
  async load(ask) {
    const [sums, events] = await Promise.all([ask.sums(["fuel_filled"]), ask.eventsOfThings(fuelEventTags)]);
    return { sums, events };
  },
  builder: tankFills,
  worker,
  file: { withoutRows: "table" },
});
