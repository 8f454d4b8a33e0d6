import { ThingCategoryId } from "@/data/records";
import { vehicleDayKeys } from "@/data/trips";
import { reportPage } from "../../framework/ReportPage";
import { vehicleDays } from "./vehicle-days";
import { worker } from "./worker";

export const TankerTruckVehicleDailyReports = reportPage({
  id: "vehicle_daily_reports",
  texts: {
    header: "Vehicle Daily Report",
    dialog: "Vehicle Daily",
    fileTitle: "Vehicle Daily Report",
    fileName: "Vehicle Daily Report",
    scheduleType: "Tanker Truck Vehicle Daily Report",
  },
  categories: [ThingCategoryId.tankerTruck],
  hasRunSwitch: true,
  load: (ask) => ask.days(vehicleDayKeys),
  builder: vehicleDays,
  worker,
  file: { withoutRows: "table" },
});
