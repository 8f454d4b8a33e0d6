import { ThingCategoryId } from "@/data/records";
import { runFileLayout } from "../../figures/runs";
import { reportPage } from "../../framework/ReportPage";
import { tripTexts } from "./trip-list";
import { machineTrips } from "./machine-trips";
import { worker } from "./worker";

export const ElectricalMachinesTripReports = reportPage({
  id: "electrical_machines_trip_reports",
  texts: tripTexts,
  categories: [ThingCategoryId.electricalMachine],
  host: false,
  load: (ask) => ask.runs(),
  builder: machineTrips,
  worker,
  file: runFileLayout,
});
