import { newPdf, type Pdf } from "@/kit/files/pdf";
import { type PdfFooter, type PdfHeader, ReportPdfDocument } from "./ReportPdfDocument";
import type { ShapedBlock } from "./shape-report";

export interface PdfRequest {
  report: readonly ShapedBlock[];
  isLandscape: boolean;
  /** For each block that is a chart its picture, as a data address. */
  pictures: readonly (string | undefined)[];
  /** Of each picture, in millimetres. */
  pictureWidth: number;
  pictureHeight: number;
  headingColour: [red: number, green: number, blue: number];
  header?: PdfHeader;
  footer?: PdfFooter;
  /** Whose report it is; stands at the foot of every page. */
  owner: string;
}

function drawBlock(paper: ReportPdfDocument, shaped: ShapedBlock, place: number, request: PdfRequest) {
  // Figures are for the screen and for spreadsheets.
  if (shaped.type === "kpi" || shaped.type === "unknown") return;
  const { block } = shaped;
  if (block.pdf_force_new_page && shaped.type !== "graph") paper.addPage();
  if (shaped.type === "text" && shaped.block.fill) paper.addBand(shaped.block.fill);
  if (block.pdf_top_line) paper.addRule();
  if (shaped.type === "text") {
    for (const line of shaped.data.textData) paper.addText(line, shaped.block);
  } else if (shaped.type === "table") {
    paper.addTable(shaped.block, shaped.data, request.headingColour);
  } else {
    const picture = request.pictures[place];
    if (picture) paper.addGraph(picture, request.pictureWidth, request.pictureHeight);
  }
  if (block.pdf_bottom_line) paper.addRule();
  if (shaped.type === "table" && request.report[place + 1]?.type === "graph") paper.addPage();
}

/** Draws a report on A4 pages, its blocks below each other. */
export async function drawReport(request: PdfRequest): Promise<Pdf> {
  const { report, header, footer, owner, isLandscape } = request;
  const edges = [header?.left?.text, header?.right?.text, footer?.left.text, footer?.right.text, owner];
  const pdf = await newPdf(
    { orientation: isLandscape ? "l" : "p", unit: "mm", format: "a4" },
    JSON.stringify([report, edges]),
  );
  const paper = new ReportPdfDocument(pdf);
  if (header) paper.addHeader(header);
  if (footer) paper.addFooter(footer);
  report.forEach((shaped, place) => drawBlock(paper, shaped, place, request));
  paper.addPageLabels(owner);
  return pdf;
}

export const reportPdf = async (request: PdfRequest): Promise<Blob> =>
  (await drawReport(request)).output("blob");
