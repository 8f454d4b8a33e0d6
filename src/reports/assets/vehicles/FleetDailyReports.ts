import { ThingCategoryId } from "@/data/records";
import { vehicleDayKeys } from "@/data/trips";
import { reportPage } from "../../framework/ReportPage";
import { vehicleDays } from "./vehicle-days";
import { worker } from "./worker";

export const FleetDailyReports = reportPage({
  id: "fleet_daily_reports",
  texts: {
    header: "Daily Report",
    dialog: "Daily",
    fileTitle: "Daily Report",
    fileName: "Daily Report",
    scheduleType: "Car Daily Report",
  },
  categories: [ThingCategoryId.vehicle, ThingCategoryId.electricVehicle],
  hasRunSwitch: true,
  load: (ask) => ask.days(vehicleDayKeys),
  builder: vehicleDays,
  worker,
});
