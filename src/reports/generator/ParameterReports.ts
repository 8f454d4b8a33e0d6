import { generatorSumKeys } from "@/data/days/totals";
import { ThingCategoryId } from "@/data/records";
import { isDesk } from "@/data/screen";
import { anyMakeAndKva } from "../framework/make-and-kva";
import { reportRangePresetsSixMonths } from "../framework/period";
import { ReportCustomizeDrawer } from "../framework/ReportCustomizeDrawer";
import { reportPage } from "../framework/ReportPage";
import { TabbedBody } from "../framework/SectionBody";
import { generatorParameters } from "./parameters";
import { worker } from "./worker";

export const ParameterReports = reportPage({
  id: "parameter_summary_report",
  texts: {
    header: (width) => (isDesk(width) ? "Parameters Report for" : "Parameters Report"),
    dialog: "Parameter",
    fileTitle: "Parameters Report",
    fileName: "Parameters report",
    scheduleType: "Summary Parameter report",
    summary: "Fuel Consumption",
    details: "Detailed data",
  },
  categories: [ThingCategoryId.generator],
  namesMakes: true,
  selects: "all",
  shows: "all",
  isFileOfScreen: true,
  period: { presets: reportRangePresetsSixMonths },
  followsClock: true,
  chooser: ReportCustomizeDrawer,
  firstChoice: anyMakeAndKva,
  load: (ask) => ask.sums(generatorSumKeys),
  builder: generatorParameters,
  worker,
  Body: TabbedBody,
  file: { isPortrait: true, hasClockNote: false },
});
