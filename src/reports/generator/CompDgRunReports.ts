import { ThingCategoryId } from "@/data/records";
import { CustomReportChooser } from "../framework/CustomReportForm";
import { stampedName } from "../framework/file-blocks";
import { reportPage } from "../framework/ReportPage";
import { compressorRuns } from "./compressors";
import { worker } from "./worker";

export const CompDgRunReports = reportPage({
  id: "trip_reports",
  texts: {
    header: "Run Report",
    fileTitle: "Run Report",
    fileName: stampedName("Run Report"),
    summary: "Summary Table",
    details: "Detailed Table",
    noRows: "No Data",
  },
  categories: [ThingCategoryId.compressor],
  namesMakes: true,
  selects: "named-or-all",
  order: "asChosen",
  period: { monthsWithoutPlan: Infinity },
  chooser: CustomReportChooser,
  host: false,
  load: (ask) => ask.runs(),
  builder: compressorRuns,
  worker,
  file: { look: "printed", isPortrait: true },
});
