import { ThingCategoryId } from "@/data/records";
import { anyMakeAndKva } from "../framework/make-and-kva";
import { ReportCustomizeDrawer } from "../framework/ReportCustomizeDrawer";
import { reportPage } from "../framework/ReportPage";
import { TabbedBody } from "../framework/SectionBody";
import { generatorLifetimes } from "./lifetime";
import { worker } from "./worker";

export const LifetimeReports = reportPage({
  id: "lifetime_summary_report",
  texts: {
    header: "Lifetime Report",
    dialog: "Lifetime",
    fileTitle: "Lifetime Report",
    fileName: "Lifetime report",
    scheduleType: "Summary Lifetime report",
    summary: "Insights",
    details: "Detailed data",
  },
  categories: [ThingCategoryId.generator],
  namesMakes: true,
  selects: "all",
  shows: "all",
  isFileOfScreen: true,
  period: { control: "none" },
  followsClock: true,
  chooser: ReportCustomizeDrawer,
  firstChoice: anyMakeAndKva,
  load: async () => undefined,
  builder: generatorLifetimes,
  worker,
  Body: TabbedBody,
  file: { isPortrait: true, periodLine: () => "" },
});
