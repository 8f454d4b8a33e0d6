import { chunk } from "es-toolkit";
import { addTable, type Pdf, setFontStyle } from "@/kit/files/pdf";
import type { ReportRecord, TableBlock, TextBlock } from "./description";
import { pdfHeading } from "./pdf-heading";
import { cellsOf, leavesOf } from "./tables";

/** Millimetres, as all lengths here. */
const MARGIN = 5;
/** Kept free at the foot of a page, for its labels. */
const FOOT = 15;
const LINE = 5;
const BLACK: [number, number, number] = [0, 0, 0];

interface Side {
  text?: string;
  /** A PNG picture as a data address. */
  picture?: string;
}

export interface PdfHeader {
  left?: Side;
  right?: { text?: string };
  fontSize?: number;
}

export interface PdfFooterSide extends Side {
  width: number;
  height: number;
}

export interface PdfFooter {
  left: PdfFooterSide;
  right: PdfFooterSide;
}

type TextLook = Pick<
  TextBlock,
  "type" | "pdf_size" | "pdf_text_align" | "textColor" | "subtract_text_start_y"
>;

/** A4 pages that are filled from top to bottom: each step draws below the one before. */
export class ReportPdfDocument {
  private readonly width: number;
  private readonly height: number;
  private y = MARGIN;
  private foot = FOOT;

  constructor(private readonly pdf: Pdf) {
    this.width = pdf.internal.pageSize.getWidth();
    this.height = pdf.internal.pageSize.getHeight();
  }

  /** Begins a page, unless nothing stands on the current one. */
  addPage() {
    if (this.y === MARGIN) return;
    this.pdf.addPage();
    this.y = MARGIN;
    this.foot = FOOT;
  }

  private keepRoomFor(height: number) {
    if (this.y + height > this.height - this.foot) this.addPage();
  }

  addHeader({ left, right, fontSize = 8 }: PdfHeader) {
    this.pdf.setFontSize(fontSize).setTextColor(...BLACK);
    if (left?.picture) this.pdf.addImage(left.picture, "PNG", MARGIN, MARGIN, 30, 8);
    if (left?.text) this.pdf.text(left.text, MARGIN, this.y);
    if (right?.text) this.pdf.text(right.text, this.width - MARGIN, this.y, { align: "right" });
    if (left?.picture) this.y += 13;
    else if (left?.text || right?.text) this.y += LINE;
  }

  /** Above the label of the first page. */
  addFooter({ left, right }: PdfFooter) {
    const { pdf, width, height } = this;
    const line = height - 20 + left.height;
    this.foot = 32;
    pdf.setFontSize(8).setTextColor(...BLACK);
    if (left.picture) pdf.addImage(left.picture, "PNG", 12, height - 30, left.width, left.height);
    if (left.text) pdf.text(left.text, MARGIN, line);
    if (right.picture) {
      const [x, y] = [width - right.width - MARGIN, height - right.height - 20];
      pdf.addImage(right.picture, "PNG", x, y, right.width, right.height);
    }
    if (right.text) pdf.text(right.text, width - 20, line, { align: "right" });
  }

  addText(text: string, look: TextLook) {
    const { type = "normal", pdf_size = 13, pdf_text_align = "left", textColor = BLACK } = look;
    setFontStyle(this.pdf, type);
    this.pdf.setFontSize(pdf_size).setTextColor(...textColor);
    const x = { left: MARGIN, center: this.width / 2, right: this.width - MARGIN }[pdf_text_align];
    // The writer doesn't break lines: what is too long would run off the page.
    for (const line of this.pdf.splitTextToSize(text, this.width - 2 * MARGIN) as string[]) {
      this.keepRoomFor(1);
      this.y += 1;
      this.pdf.text(line, x, this.y - (look.subtract_text_start_y ?? 0), { align: pdf_text_align });
      this.y += LINE;
    }
  }

  /** A band behind the lines that follow. */
  addBand({ fill_color, y_value, top }: NonNullable<TextBlock["fill"]>) {
    this.keepRoomFor(y_value);
    this.pdf.setFillColor(...fill_color).rect(MARGIN, this.y, this.width - 2 * MARGIN, y_value, "F");
    this.y += top || LINE;
  }

  addRule() {
    this.keepRoomFor(LINE);
    this.pdf
      .setDrawColor(0)
      .setLineWidth(1.5)
      .line(MARGIN, this.y, this.width - MARGIN, this.y);
    this.y += LINE;
  }

  /** Cuts the table into pieces that fit a page: first all columns of the first rows, then those of the next. */
  addTable(block: TableBlock, rows: readonly ReportRecord[], headingColour: [number, number, number]) {
    const leaves = leavesOf(block.props.columns);
    const { row_no, col_no } = block.pdf_table_break ?? {};
    const bands = chunk(rows, row_no || rows.length || 1);
    const groups = chunk(leaves, (row_no && col_no) || leaves.length || 1);
    const pieces = bands.flatMap((band) => groups.map((group) => ({ band, group })));
    pieces.forEach(({ band, group }, index) => {
      const staysTogether = index === 0 && block.table_new_page;
      if (!staysTogether) this.addPage();
      const end = addTable(this.pdf, {
        startY: this.y,
        margin: { top: MARGIN, left: MARGIN, right: MARGIN, bottom: this.foot },
        pageBreak: staysTogether ? "avoid" : "auto",
        rowPageBreak: "avoid",
        head: [group.map(({ title }) => pdfHeading(title, leaves.length, block.hellipRow))],
        body: band.map((row) => cellsOf(row, group).map((cell) => String(cell ?? ""))),
        styles: { fontSize: 10 },
        headStyles: { fillColor: headingColour, textColor: 0, fontStyle: "bold" },
      });
      this.y = end + LINE;
    });
  }

  addGraph(picture: string, width: number, height: number) {
    this.keepRoomFor(height);
    this.y += LINE;
    this.pdf.addImage(picture, "JPEG", MARGIN, this.y, width, height);
    this.y += height + LINE;
  }

  /** On every page its number and whose report it is. Comes last. */
  addPageLabels(owner: string) {
    const { pdf, width, height } = this;
    const pages = pdf.getNumberOfPages();
    setFontStyle(pdf, "normal");
    pdf.setFontSize(10).setTextColor(...BLACK);
    for (let page = 1; page <= pages; page++) {
      pdf.setPage(page);
      const label = `Page ${page} of ${pages}`;
      const left = Math.min(width - 25, width - MARGIN - pdf.getTextWidth(label));
      pdf.text(label, left, height - MARGIN);
      pdf.text(owner, MARGIN, height - MARGIN);
    }
  }
}
