import { addTable, type Pdf, setFontStyle } from "@/kit/files/pdf";
import { plainText } from "@/kit/text/markup";
import type { Channels, GraphBlock, KpiData, TextBlock } from "./description";
import { fitted } from "./pdf-columns";
import { GAP, type Paper } from "./pdf-paper";
import type { TablePiece } from "./pdf-tables";

/** Millimetres, as all lengths here. Kept free at the foot of a page, for its labels. */
const FOOT = 15;
const LINE = 5;
const BLACK: Channels = [0, 0, 0];
const VALUE: Channels = [3, 52, 133];
const NAME: Channels = [110, 111, 113];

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

export interface PdfPicture {
  /** A JPEG picture as a data address. */
  address: string;
  width: number;
  height: number;
}

type TextLook = Pick<
  TextBlock,
  "type" | "pdf_size" | "pdf_text_align" | "textColor" | "fill" | "subtract_text_start_y"
>;

/** A4 pages that are filled from top to bottom: each step draws below the one before. */
export class ReportPdfDocument {
  private y: number;
  private foot = FOOT;
  /** Where a half-wide chart has left room beside it, as long as nothing else has been drawn. */
  private beside?: { top: number; end: number };

  constructor(
    private readonly pdf: Pdf,
    private readonly paper: Paper,
  ) {
    this.y = paper.top;
  }

  /** The width between the margins. */
  private get room() {
    return this.paper.width - 2 * this.paper.margin;
  }

  private pen(size: number, colour = BLACK, style: TextBlock["type"] = "normal") {
    setFontStyle(this.pdf, style);
    return this.pdf.setFontSize(size).setTextColor(...colour);
  }

  /** Begins a page, unless nothing stands on the current one. */
  addPage() {
    if (this.y === this.paper.top) return;
    this.pdf.addPage();
    this.y = this.paper.top;
    this.foot = FOOT;
    this.beside = undefined;
  }

  keepRoomFor(height: number) {
    if (this.y + height > this.paper.height - this.foot) this.addPage();
  }

  addClientName(name: string) {
    this.pen(10).text(name, this.paper.width - this.paper.margin, 10, { align: "right" });
  }

  addHeader({ left, right, fontSize = 8 }: PdfHeader) {
    const { width, margin, top } = this.paper;
    const pdf = this.pen(fontSize);
    if (left?.picture) pdf.addImage(left.picture, "PNG", margin, top, 30, 8);
    if (left?.text) pdf.text(left.text, margin, this.y);
    if (right?.text) pdf.text(right.text, width - margin, this.y, { align: "right" });
    if (left?.picture) this.y += 13;
    else if (left?.text || right?.text) this.y += LINE;
  }

  /** Above the label of the first page. */
  addFooter({ left, right }: PdfFooter) {
    const { width, height, margin } = this.paper;
    const line = height - 20 + left.height;
    this.foot = 32;
    const pdf = this.pen(8);
    if (left.picture) pdf.addImage(left.picture, "PNG", 12, height - 30, left.width, left.height);
    if (left.text) pdf.text(left.text, margin, line);
    if (right.picture) {
      const [x, y] = [width - right.width - margin, height - right.height - 20];
      pdf.addImage(right.picture, "PNG", x, y, right.width, right.height);
    }
    if (right.text) pdf.text(right.text, width - 20, line, { align: "right" });
  }

  addText(text: string, look: TextLook) {
    const { type, pdf_size = 13, pdf_text_align = "left", textColor } = look;
    const { width, margin } = this.paper;
    const pdf = this.pen(pdf_size, textColor, type);
    const x = { left: margin, center: width / 2, right: width - margin }[pdf_text_align];
    // The writer doesn't break lines: what is too long would run off the page.
    const lines = pdf.splitTextToSize(text, this.room) as string[];
    lines.forEach((line, place) => {
      this.keepRoomFor(1);
      // A band is as high as its text on one line.
      if (look.fill && place > 0) this.fill(look.fill.fill_color, this.y - 3, LINE + 4);
      this.y += 1;
      pdf.text(line, x, this.y - (look.subtract_text_start_y ?? 0), { align: pdf_text_align });
      this.y += LINE;
    });
  }

  private fill(colour: Channels, top: number, height: number) {
    this.pdf.setFillColor(...colour).rect(this.paper.margin, top, this.room, height, "F");
  }

  /** A band behind the lines that follow. */
  addBand({ fill_color, y_value, top }: NonNullable<TextBlock["fill"]>) {
    this.keepRoomFor(y_value);
    // One that continues another reaches behind the tops of its first letters, and leaves no seam.
    const above = top === 1 ? 3 : 0;
    this.fill(fill_color, this.y - above, y_value + above);
    this.y += top || LINE;
  }

  addRule() {
    const { width, margin } = this.paper;
    this.keepRoomFor(LINE);
    this.pdf
      .setDrawColor(0)
      .setLineWidth(1.5)
      .line(margin, this.y, width - margin, this.y);
    this.y += LINE;
  }

  addTable({ beginsPage, ...table }: TablePiece) {
    const { margin, top } = this.paper;
    if (beginsPage) this.addPage();
    const end = addTable(this.pdf, {
      ...fitted(this.pdf, table, this.room),
      // The writer would leave an empty page behind for a table that is higher than any.
      pageBreak: this.y === top ? "auto" : table.pageBreak,
      startY: this.y,
      margin: { top, left: margin, right: margin, bottom: this.foot },
      rowPageBreak: "avoid",
    });
    this.y = end + LINE + 3;
  }

  addGraph({ address, width, height }: PdfPicture, block: GraphBlock) {
    const { pdf_caption: caption, pdf_legend: legend = [] } = block;
    const isHalf = block.pdf_picture?.width === "half";
    const left = isHalf && this.beside?.end === this.y ? this.beside : undefined;
    const whole = height + (caption ? 12 : 0);
    if (!left) this.keepRoomFor(whole);
    const top = left?.top ?? this.y;
    const x = this.paper.margin + (left ? width + GAP : 0);
    this.pdf.addImage(address, "JPEG", x, top, width, height);
    if (caption) this.addFigure(caption.name, caption.value, x + width / 2, top + height + 5, width);
    const page = this.pdf.getNumberOfPages();
    // A figure belongs to the chart above it, not to the one below.
    const end = Math.max(left?.end ?? 0, top + whole + (caption ? 2 * LINE : LINE));
    this.y = top;
    for (const { name, colour } of legend) this.addLegendLine(name, colour, x + width + GAP);
    this.y = page === this.pdf.getNumberOfPages() ? Math.max(end, this.y + LINE) : this.y + LINE;
    this.beside = isHalf && !left ? { top, end: this.y } : undefined;
  }

  private addLegendLine(name: string, colour: string, x: number) {
    const pdf = this.pen(9);
    const lines = pdf.splitTextToSize(plainText(name), this.paper.margin + this.room - x - 7) as string[];
    const height = 2 + 4 * lines.length;
    this.keepRoomFor(height);
    pdf.setFillColor(colour).rect(x, this.y + 2, 4, 3, "F");
    pdf.text(lines, x + 7, this.y + 4.6);
    this.y += height;
  }

  private addFigure(name: string, value: string, middle: number, y: number, maxWidth: number) {
    this.pen(13, VALUE).text(value, middle, y, { align: "center" });
    this.pen(10, NAME).text(plainText(name), middle, y + 6, { align: "center", maxWidth });
  }

  /** Side by side on a grey band. */
  addFigures(figures: readonly KpiData[]) {
    const width = this.room / figures.length;
    this.keepRoomFor(25);
    this.fill([227, 232, 229], this.y, 25);
    figures.forEach(({ name, value }, place) => {
      this.addFigure(
        name,
        String(value ?? ""),
        this.paper.margin + (place + 0.5) * width,
        this.y + 11,
        width,
      );
    });
    this.y += 25 + 2 * LINE;
  }

  addLastBar(text: string) {
    this.keepRoomFor(10);
    this.fill([245, 135, 65], this.y, 10);
    this.pen(10).text(text, this.paper.width / 2, this.y + 6.2, { align: "center" });
    this.y += 10;
  }

  /** On every page its number and whose report it is. Comes last. */
  addPageLabels(owner: string, style: "normal" | "italic") {
    const { width, height, margin } = this.paper;
    const pdf = this.pen(10, BLACK, style);
    const pages = pdf.getNumberOfPages();
    for (let page = 1; page <= pages; page++) {
      pdf.setPage(page);
      pdf.text(`Page ${page} of ${pages}`, width - margin, height - LINE, { align: "right" });
      pdf.text(owner, margin, height - LINE);
    }
  }
}
