/*
 * Defines the availability report of DC energy meters, whose day sums travel with the moment they
 * were asked for.
 */
import { ThingCategoryId } from "@/data/records";
import { now } from "@/data/time";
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
  period: { start: () => "Last 7 days" },
  followsClock: true,
  // `at` comes first: it is read before the wait for the sums, so a slow answer doesn't move the
  // point up to which today is measured.
  load: async (ask) => ({ at: now(), sums: await ask.sums([AVAILABLE]) }),
  builder: supplyAvailability,
  worker,
  file: { detailHeading: false },
});
