import { redrawPicture } from "@/kit/charts/pictures";
import { addTable, newPdf, type Pdf, type PdfTable, setFontStyle } from "@/kit/files/pdf";
import type { QualityTestReport } from "./content";

const WIDTH = 210;
const HEIGHT = 297;
/** Pixels to a millimetre. */
const DENSITY = 12;
/** What the issuer's four lines take, with the margin below them. */
const ISSUER_HEIGHT = 40;

const plain = { textColor: 0, fillColor: 255, lineColor: 0, lineWidth: 0.1, halign: "center" } as const;

const addGrid = (pdf: Pdf, table: PdfTable) =>
  addTable(pdf, { theme: "grid", styles: plain, headStyles: plain, ...table });

/** Tells where the longer of the two ends, and leaves the document on that page. */
function addTests(pdf: Pdf, [left, right]: QualityTestReport["tests"], startY: number): number {
  const firstPage = pdf.getCurrentPageInfo().pageNumber;
  const end = [
    { body: left, margin: { right: 110, left: 15 } },
    { body: right, margin: { left: 110, right: 15 } },
  ]
    .map((table) => {
      pdf.setPage(firstPage);
      const columnStyles = { 1: { cellWidth: 22 } };
      const y = addGrid(pdf, { ...table, startY, head: [["Test", "Result"]], columnStyles });
      return { y, page: pdf.getCurrentPageInfo().pageNumber };
    })
    .sort((one, other) => other.page - one.page || other.y - one.y)[0]!;
  pdf.setPage(end.page);
  return end.y;
}

function addIssuer(pdf: Pdf, { issuer, address, email }: QualityTestReport["line"], y: number) {
  const fits = y + ISSUER_HEIGHT <= HEIGHT;
  if (!fits) pdf.addPage();
  const top = fits ? y : 15;
  const write = (text: string, below: number) => pdf.text(text, WIDTH / 2, top + below, { align: "center" });
  pdf.setFontSize(10).setTextColor(0);
  setFontStyle(pdf, "bold");
  write("Issued By:", 10);
  write(issuer, 20);
  setFontStyle(pdf, "normal");
  write(address, 25);
  write(`Email: ${email}`, 30);
}

export async function printPdf(report: QualityTestReport): Promise<Blob> {
  const pdf = await newPdf({}, JSON.stringify(report));
  const { address, width, height, fromRight } = report.line.logo;
  if (address) {
    const logo = await redrawPicture(address, width * DENSITY, height * DENSITY, "png", true);
    pdf.addImage(logo, "PNG", WIDTH - fromRight, 5, width, height);
  }
  setFontStyle(pdf, "bold");
  pdf.setFontSize(16).text("Quality Test Report", 15, 15);
  setFontStyle(pdf, "normal");
  pdf.setFontSize(10).text(`Report Number: ${report.report_number}`, 15, 40);
  pdf.text(`Date: ${report.date}`, WIDTH - 15, 40, { align: "right" });

  const addFacts = (title: string, body: string[][], startY: number) =>
    addGrid(pdf, {
      startY,
      body,
      head: [[{ content: title, colSpan: 2 }]],
      margin: { left: 50, right: 50 },
      columnStyles: { 0: { cellWidth: 45 } },
      pageBreak: "avoid",
    });
  let y = addFacts("Product Details", report.productFacts, 55);
  y = addTests(pdf, report.tests, y + 10);
  y = addFacts("Authentication", report.authentication, y + 10);
  addIssuer(pdf, report.line, y);
  return pdf.output("blob");
}
