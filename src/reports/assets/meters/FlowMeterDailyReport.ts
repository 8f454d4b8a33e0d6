/*
 * Defines the daily report of flow meters from the totalizer's levels alone: `flowDays` works out
 * each day's volume from them, so no sums are asked for.
 */
import { ThingCategoryId } from "@/data/records";
import { reportPage } from "../../framework/ReportPage";
import { flowDays, TOTALIZER } from "./flow-days";
import { dailyTexts } from "./texts";
import { worker } from "./worker";

export const FlowMeterDailyReport = reportPage({
  id: "flow_meter_daily_reports",
  texts: { ...dailyTexts, scheduleType: "Flow Meter Daily Report" },
  categories: [ThingCategoryId.flowMeter],
  namesMakes: true,
  load: (ask) => ask.levels([TOTALIZER]),
  builder: flowDays,
  worker,
  file: { isPortrait: true, infoOnOneLine: true },
});
