import { ThingCategoryId } from "@/data/records";
import { stampedName } from "../framework/file-blocks";
import { reportPage } from "../framework/ReportPage";
import { criticalKeys, generatorTrends } from "./critical";
import { CriticalBody } from "./CriticalBody";
import { worker } from "./worker";

export const CriticalReports = reportPage({
  id: "critical_reports",
  texts: {
    header: "Critical Trends Report",
    fileTitle: "Critical Trends Report",
    fileName: stampedName("Critical Trends Template Report"),
    hostFileName: "Critical Trends Template Report",
    scheduleType: "DG Critical Trends Report",
  },
  categories: [ThingCategoryId.generator],
  namesMakes: true,
  order: "asChosen",
  followsClock: true,
  load: (ask) => ask.sums(criticalKeys),
  builder: generatorTrends,
  worker,
  Body: CriticalBody,
  file: { look: "printed" },
});
