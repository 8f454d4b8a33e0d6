/*
 * Defines the daily report of electrical machines: `load` asks for day values and runs at once,
 * and `machineDays` takes the pair apart in that same order.
 */
import { ThingCategoryId } from "@/data/records";
import { reportPage } from "../../framework/ReportPage";
import { machineDayKeys, machineDays } from "./energy-days";
import { dailyTexts } from "./texts";
import { worker } from "./worker";

export const ElectricalMachinesDailyReport = reportPage({
  id: "electrical_machines_daily_report",
  texts: dailyTexts,
  categories: [ThingCategoryId.electricalMachine],
  host: false,
  load: (ask) => Promise.all([ask.days(machineDayKeys), ask.runsOfDays()]),
  builder: machineDays,
  worker,
});
