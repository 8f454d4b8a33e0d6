import { ThingCategoryId } from "@/data/records";
import { runFileLayout } from "../../figures/runs";
import { reportPage } from "../../framework/ReportPage";
import { tripTexts } from "./trip-list";
import { vehicleTrips } from "./vehicle-trips";
import { worker } from "./worker";

export const TankerTruckTripReports = reportPage({
  id: "fleet_trip_reports",
  texts: { ...tripTexts, scheduleType: "Tanker Truck Trip Report" },
  categories: [ThingCategoryId.tankerTruck],
  load: (ask) => ask.runs(),
  builder: vehicleTrips,
  worker,
  file: runFileLayout,
});
