import { ThingCategoryId } from "@/data/records";
import { lastDays, now } from "@/data/time";
import { reportPage } from "../../framework/ReportPage";
import { AVAILABLE, supplyAvailability } from "./availability";
import { worker } from "./worker";

export const EnergyMeterAvailabilityReport = reportPage({
  id: "dc_availability_report",
  texts: {
    header: "DC Availability Report",
    dialog: "DC Availability",
    fileTitle: "Dc Energy Meter Availability Report",
    fileName: "Dc Energy Meter Availability Report",
    details: "",
  },
  categories: [ThingCategoryId.dcEnergyMeter],
  shows: "all",
  period: { start: () => lastDays(6) },
  followsClock: true,
  load: async (ask) => ({ at: now(), sums: await ask.sums([AVAILABLE]) }),
  builder: supplyAvailability,
  worker,
  file: { detailHeading: false },
});
