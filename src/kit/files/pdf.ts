import font from "dejavu-fonts-ttf/ttf/DejaVuSans.ttf?url";
import boldFont from "dejavu-fonts-ttf/ttf/DejaVuSans-Bold.ttf?url";
import { jsPDF, type jsPDFOptions } from "jspdf";
import { autoTable, type UserOptions } from "jspdf-autotable";
import { binaryText } from "./binary-text";
import { type DrawnWords, drawWords, foreignWord } from "./drawn-words";
import { writeWithWords } from "./pdf-words";

export type Pdf = jsPDF;
export type PdfTable = UserOptions;

/** The format's own fonts have the letters of Western Europe, but no "₂", "Ω" or "Ж". */
const builtInLetters = /^[\n\r\t\u0020-\u007e\u00a0-\u00ff€‚ƒ„…†‡ˆ‰Š‹ŒŽ‘’“”•–—˜™š›œžŸ]*$/;

const ALL_LETTERS = "letters";

const bytesOf = async (address: string) =>
  binaryText(new Uint8Array(await (await fetch(address)).arrayBuffer()));

/**
 * An empty document in which all letters of `text` can be written. A worker has no page to draw
 * words on, so it is given those that `drawWords` has found in the text.
 */
export async function newPdf(options: jsPDFOptions, text: string, given?: DrawnWords): Promise<Pdf> {
  const pdf = new jsPDF({ compress: true, ...options });
  if (builtInLetters.test(text)) return pdf;
  const words = given ?? (await drawWords([text]));
  if (words.size > 0) writeWithWords(pdf, words);
  if (builtInLetters.test(text.replace(foreignWord, ""))) return pdf;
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
