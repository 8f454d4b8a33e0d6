import { answerWith } from "@/data/backyard/answer-with";
import { type PackedReport, unpack } from "./packing";
import { reportWorkbook, type XlsxConfig } from "./report-workbook";

export const xlsxJob = ({ packed, config }: { packed: PackedReport; config: XlsxConfig }) =>
  reportWorkbook({ report: unpack(packed), config });

answerWith(xlsxJob);
