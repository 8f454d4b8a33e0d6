import { ThingCategoryId } from "@/data/records";
import { reportPage } from "../../framework/ReportPage";
import { chamberKeysOf } from "./chambers";
import { tankerFlows } from "./tanker-flows";
import { worker } from "./worker";

export const TankerTruckFuelFilledDispenseReports = reportPage({
  id: "fuel_fill_dispense_daily_reports",
  texts: {
    header: "Fuel Fill & Dispense Report",
    dialog: "Fuel Fill & Dispense",
    fileTitle: "Fuel Fill & Dispense Report",
    fileName: "Fuel Fill & Dispense Report",
    scheduleType: "Tanker Truck Fuel Fill & Dispense Report",
    charts: "Fuel Fill & Dispense",
  },
  categories: [ThingCategoryId.tankerTruck],
  hasRunSwitch: true,
  load: (ask, trucks, { onlyRunDays }) => ask.sums(chamberKeysOf(trucks, onlyRunDays).sums),
  builder: tankerFlows,
  worker,
});
