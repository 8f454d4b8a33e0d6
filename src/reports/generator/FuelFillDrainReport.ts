import { ThingCategoryId } from "@/data/records";
import { fuelEventTags } from "../figures/fuel-events";
import { reportPage } from "../framework/ReportPage";
import { generatorFuelFills } from "./fuel-fills";
import { worker } from "./worker";

export const FuelFillDrainReport = reportPage({
  id: "fuel_fill_drain_report",
  texts: {
    header: "Fuel Fill & Drain Report",
    dialog: "Fuel Fill & Drain",
    fileTitle: "Fuel Fill & Drain Report",
    fileName: "Fuel Fill & Drain Report",
    scheduleType: "DG Fuel Fill Drain Report",
  },
  categories: [ThingCategoryId.generator],
  followsClock: true,
  configName: "fuel_fill_drain_report",
  async load(ask) {
    const [sums, events] = await Promise.all([
      ask.sums(["fuel_filled", "fuel_theft"]),
      ask.eventsOfThings(fuelEventTags),
    ]);
    return { sums, events };
  },
  builder: generatorFuelFills,
  worker,
  file: { withoutRows: "table" },
});
