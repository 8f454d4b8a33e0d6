import { answerWith } from "@/data/backyard/answer-with";
import { type PackedReport, unpack } from "./packing";
import { drawReport, type PdfRequest } from "./report-pdf";

export const pdfJob = async ({ packed, paper }: { packed: PackedReport; paper: PdfRequest }): Promise<Blob> =>
  (await drawReport(unpack(packed), paper)).output("blob");

answerWith(pdfJob);
