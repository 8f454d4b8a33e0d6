/*
 * Defines the daily report of energy meters, DC ones included: the values named by `meterDayKeys`
 * go to `meterDays`, which makes a section for each meter.
 */
import { ThingCategoryId } from "@/data/records";
import { reportPage } from "../../framework/ReportPage";
import { meterDayKeys, meterDays } from "./energy-days";
import { dailyTexts } from "./texts";
import { worker } from "./worker";

export const EnergyMeterDailyReport = reportPage({
  id: "engine_meter_daily_reports",
  texts: { ...dailyTexts, scheduleType: "Energy Meter Daily Report" },
  categories: [ThingCategoryId.dcEnergyMeter, ThingCategoryId.energyMeter],
  load: (ask) => ask.days(meterDayKeys),
  builder: meterDays,
  worker,
});
