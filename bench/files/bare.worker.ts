/*
 * Writes one table as CSV, spreadsheet or PDF with the format's own library, inside a worker that
 * answers with the finished Blob.
 */
import { answerWith } from "@/data/backyard/answer-with";

interface Order {
  format: "csv" | "xlsx" | "pdf";
  titles: string[];
  cells: (string | number)[][];
}

/** The libraries alone, each loaded only for its own format. */
export async function writeBare({ format, titles, cells }: Order): Promise<Blob> {
  if (format === "csv") {
    const { default: Papa } = await import("papaparse");
    return new Blob([Papa.unparse([titles, ...cells])]);
  }
  if (format === "xlsx") {
    const { default: writeSheet } = await import("write-excel-file/universal");
    return writeSheet([titles, ...cells]).toBlob();
  }
  // Reached for pdf alone, as Order allows no fourth format. Both modules load at the same time.
  const [{ jsPDF }, { autoTable }] = await Promise.all([import("jspdf"), import("jspdf-autotable")]);
  const pdf = new jsPDF({ orientation: "l", compress: true });
  autoTable(pdf, { head: [titles], body: cells });
  return pdf.output("blob");
}

answerWith(writeBare);
