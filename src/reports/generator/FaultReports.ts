import { ThingCategoryId } from "@/data/records";
import { rangeText, stampedName } from "../framework/file-blocks";
import { reportPage } from "../framework/ReportPage";
import { FaultBody } from "./FaultBody";
import { generatorFaults } from "./faults";
import { worker } from "./worker";

export const FaultReports = reportPage({
  id: "fault_report",
  texts: {
    header: "Fault Report",
    fileTitle: "Fault Report",
    fileName: stampedName("Fault Parameter Report"),
    hostFileName: "Fault Parameter Report",
    scheduleType: "DG Fault Report",
  },
  // A compressor's card leads here, too.
  keeps: ({ id, category }, named) =>
    category === ThingCategoryId.generator || (category === ThingCategoryId.compressor && id === named),
  namesMakes: true,
  order: "asChosen",
  followsClock: true,
  load: (ask) => ask.faults(),
  builder: generatorFaults,
  worker,
  Body: FaultBody,
  file: {
    look: "printed",
    isPortrait: true,
    periodLine: ({ range, time_format }) => `Duration: ${rangeText(range, time_format, "DD-MM-YYYY, HH:mm")}`,
  },
});
