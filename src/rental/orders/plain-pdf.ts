import { addTable, newPdf } from "@/kit/files/pdf";

export interface PlainTable {
  title?: string;
  head: readonly string[];
  rows: readonly (readonly (string | number)[])[];
}

export interface PlainDocument {
  title: string;
  /** A small grey line below the title. */
  subtitle?: string;
  tables: readonly PlainTable[];
}

const LEFT = 13;
const TOP = 14;
/** A table's title is followed by its head and a row at least. */
const LEAST_ROOM = 40;

/** The files of orders: a title over orange-headed tables, on upright A4. */
export async function plainPdf(content: PlainDocument): Promise<Blob> {
  const pdf = await newPdf({ unit: "mm", format: "a4" }, JSON.stringify(content));
  const { pageSize } = pdf.internal;
  let y = TOP;
  const write = (text: string, size: number, grey: number, gap: number) => {
    pdf.setFontSize(size).setTextColor(grey, grey, grey);
    const lines: string[] = pdf.splitTextToSize(text, pageSize.getWidth() - 2 * LEFT);
    pdf.text(lines, LEFT, y);
    y += gap + ((lines.length - 1) * pdf.getLineHeight()) / pdf.internal.scaleFactor;
  };
  write(content.title, 13, 35, content.subtitle ? 6 : 12);
  if (content.subtitle) write(content.subtitle, 9, 128, 12);
  for (const { title, head, rows } of content.tables) {
    if (y > pageSize.getHeight() - LEAST_ROOM) {
      pdf.addPage();
      y = TOP;
    }
    if (title) write(title, 11, 35, 6);
    const end = addTable(pdf, {
      startY: y,
      margin: { left: LEFT, right: LEFT },
      head: [[...head]],
      body: rows.map((row) => [...row]),
      rowPageBreak: "avoid",
      styles: { fontSize: 9 },
      headStyles: { fillColor: [245, 135, 65], lineColor: 255, lineWidth: 0.2 },
    });
    y = end + 12;
  }
  return pdf.output("blob");
}
