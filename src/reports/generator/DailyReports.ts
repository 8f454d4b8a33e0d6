import { ThingCategoryId } from "@/data/records";
import { reportPage } from "../framework/ReportPage";
import { generatorDays } from "./daily";
import { generatorDayKeys } from "./day-row";
import { worker } from "./worker";

export const DailyReports = reportPage({
  id: "dg_daily_daily_reports",
  texts: {
    header: "Daily Report",
    dialog: "Daily",
    fileTitle: "Daily Report",
    fileName: "Daily Report",
    scheduleType: "DG Daily Report",
  },
  categories: [ThingCategoryId.generator],
  namesMakes: true,
  followsClock: true,
  configName: "daily_report",
  async load(ask) {
    const [days, missions] = await Promise.all([ask.days(generatorDayKeys), ask.runsOfDays()]);
    return { days, missions };
  },
  builder: generatorDays,
  worker,
});
