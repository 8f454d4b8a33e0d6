import { ThingCategoryId } from "@/data/records";
import { reportPage } from "../../framework/ReportPage";
import { chamberKeysOf, columnsPerPage } from "./chambers";
import { tankerDays } from "./tanker-days";
import { worker } from "./worker";

export const TankerTruckFuelTankerDailyReports = reportPage({
  id: "fuel_tanker_daily_reports",
  texts: {
    header: "Fuel Tanker Daily Report",
    dialog: "Fuel Tanker Daily",
    fileTitle: "Fuel Tanker Daily Report",
    fileName: "Fuel Tanker Daily Report",
    scheduleType: "Tanker Truck Fuel Tanker Daily Report",
  },
  categories: [ThingCategoryId.tankerTruck],
  hasRunSwitch: true,
  load: (ask, trucks, { onlyRunDays }) => ask.days(chamberKeysOf(trucks, onlyRunDays)),
  builder: tankerDays,
  worker,
  file: { breaksPages: false, rowsPerPage: 12, columnsPerPage },
});
