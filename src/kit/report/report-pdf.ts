import type { DrawnWords } from "@/kit/files/drawn-words";
import { newPdf, type Pdf } from "@/kit/files/pdf";
import type { Channels } from "./description";
import { paperOf } from "./pdf-paper";
import { cutTable, printedTable } from "./pdf-tables";
import { type PdfFooter, type PdfHeader, type PdfPicture, ReportPdfDocument } from "./ReportPdfDocument";
import type { ShapedBlock } from "./shape-report";

export interface PdfRequest {
  isLandscape: boolean;
  /** Of the charts, by their ids. */
  pictures: Record<string, PdfPicture | undefined>;
  headingColour: Channels;
  header?: PdfHeader;
  footer?: PdfFooter;
  /** The first and the last line of the printed look. */
  printed?: { clientName?: string; generatedAt: string };
  /** Whose report it is; stands at the foot of every page. */
  owner: string;
  /** Those of the report that have to be drawn. */
  words?: DrawnWords;
}

/** A heading stays with the chart below it, however high that is. */
function roomFor(block: { pdf_keep_room?: number }, next: ShapedBlock | undefined, request: PdfRequest) {
  const picture = next?.type === "graph" && request.pictures[next.block.props.id];
  return block.pdf_keep_room && picture ? picture.height + 25 : (block.pdf_keep_room ?? 0);
}

function drawBlock(
  paper: ReportPdfDocument,
  shaped: ShapedBlock,
  next: ShapedBlock | undefined,
  request: PdfRequest,
) {
  if (shaped.type === "unknown") return;
  if (shaped.type === "kpi") {
    // Other figures are for the screen and for spreadsheets.
    if (shaped.block.pdf_band) paper.addFigures(shaped.data);
    return;
  }
  const { block } = shaped;
  if (block.pdf_force_new_page && shaped.type !== "graph") paper.addPage();
  if (shaped.type === "text") paper.keepRoomFor(roomFor(shaped.block, next, request));
  if (shaped.type === "text" && shaped.block.fill) paper.addBand(shaped.block.fill);
  if (block.pdf_top_line) paper.addRule();
  if (shaped.type === "text") {
    for (const line of shaped.data.textData) paper.addText(line, shaped.block);
  } else if (shaped.type === "table") {
    const pieces = request.printed
      ? [printedTable(shaped.block, shaped.data)]
      : cutTable(shaped.block, shaped.data, request.headingColour);
    for (const piece of pieces) paper.addTable(piece);
  } else {
    const picture = request.pictures[shaped.block.props.id];
    if (picture) paper.addGraph(picture, shaped.block);
  }
  if (block.pdf_bottom_line) paper.addRule();
  if (!request.printed && shaped.type === "table" && next?.type === "graph") paper.addPage();
}

/** Draws a report on A4 pages, its blocks below each other. */
export async function drawReport(report: readonly ShapedBlock[], request: PdfRequest): Promise<Pdf> {
  const { header, footer, owner, isLandscape, printed } = request;
  const edges = [header?.left?.text, header?.right?.text, footer?.left.text, footer?.right.text, owner];
  const pdf = await newPdf(
    { orientation: isLandscape ? "l" : "p", unit: "mm", format: "a4" },
    JSON.stringify([report, edges, printed]),
    request.words,
  );
  const paper = new ReportPdfDocument(pdf, paperOf(isLandscape, Boolean(printed)));
  if (printed?.clientName) paper.addClientName(printed.clientName);
  if (header) paper.addHeader(header);
  if (footer) paper.addFooter(footer);
  report.forEach((shaped, place) => drawBlock(paper, shaped, report[place + 1], request));
  if (printed) paper.addLastBar(printed.generatedAt);
  paper.addPageLabels(owner, printed ? "italic" : "normal");
  return pdf;
}
