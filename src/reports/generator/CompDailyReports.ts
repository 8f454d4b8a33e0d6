import { ThingCategoryId } from "@/data/records";
import { CustomReportChooser } from "../framework/CustomReportForm";
import { stampedName } from "../framework/file-blocks";
import { reportPage } from "../framework/ReportPage";
import { compressorDays, compressorSumKeys } from "./compressors";
import { worker } from "./worker";

export const CompDailyReports = reportPage({
  id: "template_reports",
  texts: {
    header: "Daily Report",
    fileTitle: "Daily Report",
    fileName: stampedName("Daily Report"),
    summary: "Summary Report",
    details: "Daily Report",
  },
  categories: [ThingCategoryId.compressor],
  namesMakes: true,
  selects: "named-or-all",
  order: "byId",
  period: { monthsWithoutPlan: Infinity },
  chooser: CustomReportChooser,
  host: false,
  load: async (ask) => ({ sums: await ask.sums(compressorSumKeys) }),
  builder: compressorDays,
  worker,
  file: { look: "printed", isPortrait: true },
});
