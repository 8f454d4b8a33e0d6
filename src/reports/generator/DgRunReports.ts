import { ThingCategoryId } from "@/data/records";
import { NO_TRIPS, runFileLayout } from "../figures/runs";
import { reportPage } from "../framework/ReportPage";
import { generatorRuns } from "./runs";
import { worker } from "./worker";

export const DgRunReports = reportPage({
  id: "fleet_trip_reports",
  texts: {
    header: "Trip Report",
    dialog: "Trip",
    fileTitle: "Run Report",
    fileName: "Run Report",
    scheduleType: "DG Run Report",
    noSummary: NO_TRIPS,
  },
  categories: [ThingCategoryId.generator],
  namesMakes: true,
  followsClock: true,
  configName: "dg_run_report",
  load: (ask) => ask.runs(),
  builder: generatorRuns,
  worker,
  // With 12, the load would stand alone on pages without dates.
  file: { ...runFileLayout, columnsPerPage: 13 },
});
