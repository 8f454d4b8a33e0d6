import font from "dejavu-fonts-ttf/ttf/DejaVuSans.ttf?url";
import boldFont from "dejavu-fonts-ttf/ttf/DejaVuSans-Bold.ttf?url";
import { jsPDF, type jsPDFOptions } from "jspdf";
import { autoTable, type UserOptions } from "jspdf-autotable";

export type Pdf = jsPDF;
export type PdfTable = UserOptions;

/** The format's own fonts have the letters of Western Europe, but no "₂", "Ω" or "Ж". */
const builtInLetters = /^[\n\r\t\u0020-\u007e\u00a0-\u00ff€‚ƒ„…†‡ˆ‰Š‹ŒŽ‘’“”•–—˜™š›œžŸ]*$/;

const ALL_LETTERS = "letters";

async function bytesOf(address: string): Promise<string> {
  const bytes = new Uint8Array(await (await fetch(address)).arrayBuffer());
  let text = "";
  // More arguments than this are too many for some web views.
  for (let at = 0; at < bytes.length; at += 32_768) {
    text += String.fromCharCode(...bytes.subarray(at, at + 32_768));
  }
  return text;
}

/** An empty document in which all letters of `text` can be written. Needs no page. */
export async function newPdf(options: jsPDFOptions, text: string): Promise<Pdf> {
  const pdf = new jsPDF({ compress: true, ...options });
  if (builtInLetters.test(text)) return pdf;
  const [normal, bold] = await Promise.all([bytesOf(font), bytesOf(boldFont)]);
  pdf.addFileToVFS("normal.ttf", normal).addFileToVFS("bold.ttf", bold);
  pdf.addFont("normal.ttf", ALL_LETTERS, "normal");
  pdf.addFont("bold.ttf", ALL_LETTERS, "bold");
  return pdf.setFont(ALL_LETTERS);
}

export function setFontStyle(pdf: Pdf, style: "normal" | "bold" | "italic" | "bolditalic") {
  const { fontName } = pdf.getFont();
  // Each style of the big font costs a phone a second, and slanted letters are not worth it.
  const upright = style.startsWith("bold") ? "bold" : "normal";
  pdf.setFont(fontName, fontName === ALL_LETTERS ? upright : style);
}

/** Lays out a table over as many pages as it needs and tells where on the last one it ends. */
export function addTable(pdf: Pdf, { styles, ...options }: PdfTable): number {
  autoTable(pdf, { ...options, styles: { font: pdf.getFont().fontName, ...styles } });
  return (pdf as Pdf & { lastAutoTable: { finalY: number } }).lastAutoTable.finalY;
}
