import { ThingCategoryId } from "@/data/records";
import { reportPage } from "../../framework/ReportPage";
import { tankDayKeys, tankDays } from "./tank-days";
import { worker } from "./worker";

export const FuelTankDailyReports = reportPage({
  id: "fuel-tank-daily_reports",
  texts: {
    header: "Fuel Tank Daily report for",
    dialog: "Fuel Tank Daily",
    fileTitle: "Daily Report",
    fileName: "Daily Report For Fuel Tank",
    scheduleType: "Fuel Tank Daily Report",
    details: "",
  },
  categories: [ThingCategoryId.fuelTank],
  load: (ask) => ask.days(tankDayKeys),
  builder: tankDays,
  worker,
  file: { isPortrait: true, assetSize: 11, detailHeading: false, withoutRows: "table" },
});
