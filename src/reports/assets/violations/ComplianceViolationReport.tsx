import { ThingCategoryId } from "@/data/records";
import type { BodyProps } from "../../framework/definition";
import { reportPage } from "../../framework/ReportPage";
import { ReportCard, ReportNote } from "../../framework/SectionBody";
import { SectionTable } from "../../framework/SectionTable";
import { firstChoice, hostChoice, levelTags } from "./choice";
import { ViolationReportFilterModal } from "./ViolationReportFilterModal";
import { violations } from "./violations";
import { worker } from "./worker";

const Body = ({ section, page }: BodyProps) => (
  <ReportCard>
    <SectionTable section={section} page={page} isWhole={!section.thing} />
    <ReportNote>{section.note}</ReportNote>
  </ReportCard>
);

export const ComplianceViolationReport = reportPage({
  id: "pollution_violation_report",
  texts: {
    header: "Violation Summary",
    fileTitle: "Violation Summary",
    fileName: "Violation Summary",
    scheduleType: "Compliance Violation Report",
  },
  keeps: ({ category }) => category !== ThingCategoryId.ipCamera && category !== ThingCategoryId.displayBoard,
  order: "asChosen",
  shows: "each",
  beginsWithSummary: true,
  period: { monthsBack: 60 },
  chooser: ViolationReportFilterModal,
  firstChoice,
  host: { choice: hostChoice },
  load: (ask, _things, { choice: { violation_type } }) =>
    ask.eventsOfMostThings(violation_type.map((type) => levelTags[type])),
  builder: violations,
  worker,
  Body,
});
