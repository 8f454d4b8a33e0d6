import type { TimeFormat } from "@/data/records/codes";
import { formatTime, now, userZone } from "@/data/time";
import { graphOptions } from "@/kit/charts/graph-data";
import type { Options } from "@/kit/charts/library";
import { redrawPicture, svgString2Image } from "@/kit/charts/pictures";
import type { ChartData, GraphBlock, ReportDescriptor } from "./description";
import { GAP, type Paper, paperOf } from "./pdf-paper";
import type { PdfRequest } from "./report-pdf";
import type { PdfFooterSide, PdfPicture } from "./ReportPdfDocument";
import { shapeBlock } from "./shape-report";

export const MAKER = "Tarnwell Pvt. Ltd.";

interface Side {
  text?: string;
}

interface FooterSide extends Side {
  /** Address of a picture. */
  img_url?: string;
  /** In millimetres. */
  width: number;
  height: number;
}

/** What stands above and below the first page. */
export interface PdfEdges {
  /** `svg_img` is the address of a picture. */
  header?: { left?: Side & { svg_img?: string }; right?: Side; fontSize?: number };
  footer?: { left: FooterSide; right: FooterSide };
}

export interface PdfLook extends PdfEdges {
  isPortrait?: boolean;
  /** The printed look: wide margins, orange table heads, and a last bar that says when it was made. */
  printed?: {
    /** Above the title band. */
    clientName?: string;
    /** With it the bar has the date first, and the time on this clock. */
    clock?: TimeFormat;
  };
  /** Either of these puts `vendor_name` at the foot of every page. */
  is_white_label?: boolean;
  isPellmora?: boolean;
  vendor_name?: string;
  /** Size of the charts that have none of their own, in millimetres. */
  graph_download_width?: number;
  graph_download_height?: number;
}

/** Pictures are sharp on paper with so many pixels to a millimetre. */
const DENSITY = 8;
/** Texts of a chart that is drawn at this many pixels to a millimetre are as big as those around it. */
const SCALE = 4.5;

const pictureOf = (address: string | undefined, width: number, height: number) =>
  address ? redrawPicture(address, width * DENSITY, height * DENSITY) : undefined;

async function footerSide({ img_url, ...side }: FooterSide): Promise<PdfFooterSide> {
  return { ...side, picture: await pictureOf(img_url, side.width, side.height) };
}

function sizeOf({ pdf_picture: own = {} }: GraphBlock, paper: Paper, look: PdfLook) {
  const room = paper.width - 2 * paper.margin;
  const usual = (look.graph_download_width ?? (look.isPortrait ? 180 : 270)) + 8;
  return {
    width: own.width === "half" ? (room - GAP) / 2 : Math.min(own.width ?? usual, room),
    height: own.height ?? look.graph_download_height ?? (look.isPortrait ? 37 : 67.5),
  };
}

async function chartPicture(options: Options, { width, height }: Omit<PdfPicture, "address">) {
  const { drawOffScreen } = await import("@/kit/charts/off-screen");
  const svg = drawOffScreen(options, Math.round(width * SCALE), Math.round(height * SCALE));
  return { address: await svgString2Image(svg, "jpeg", width * DENSITY, height * DENSITY), width, height };
}

/** One chart at a time, so that the screen answers between them. */
async function chartPictures({ conf, data, zone = userZone() }: ReportDescriptor, look: PdfLook) {
  const paper = paperOf(!look.isPortrait, Boolean(look.printed));
  const pictures: PdfRequest["pictures"] = {};
  for (const [row, { child }] of conf.entries()) {
    for (const [place, block] of child.entries()) {
      if (block.compo.trim().toLowerCase() !== "graph") continue;
      const shaped = shapeBlock(block, data[row]?.[place], zone);
      if (shaped.type !== "graph" || !shaped.data.series?.length) continue;
      const chart: ChartData = { timezone: zone, ...shaped.data, ...shaped.block.props };
      const options = { ...graphOptions(chart), series: chart.series as Options["series"] };
      pictures[shaped.block.props.id] = await chartPicture(options, sizeOf(shaped.block, paper, look));
    }
  }
  return pictures;
}

function generatedAt({ printed, is_white_label }: PdfLook) {
  const patterns = { "12_hr": "DD MMM YYYY, hh:mm A", "24_hr": "DD MMM YYYY, HH:mm" };
  const pattern = printed?.clock ? (patterns[printed.clock] ?? patterns["24_hr"]) : "HH:mm DD MMM YYYY";
  const time = formatTime(now(), pattern, "Asia/Kolkata");
  return `Report generated ${is_white_label ? "" : "by Kelvra "}at ${time} IST`;
}

/** What the worker that draws the PDF needs beside the report: it has no page, so all pictures are made here. */
export async function pdfRequest(description: ReportDescriptor, look: PdfLook): Promise<PdfRequest> {
  const { header, footer, printed, is_white_label, isPellmora, vendor_name = "" } = look;
  return {
    isLandscape: !look.isPortrait,
    pictures: await chartPictures(description, look),
    headingColour: isPellmora ? [36, 151, 170] : [241, 238, 235],
    header: header && {
      ...header,
      left: header.left && { ...header.left, picture: await pictureOf(header.left.svg_img, 30, 8) },
    },
    footer: footer && { left: await footerSide(footer.left), right: await footerSide(footer.right) },
    printed: printed && { clientName: printed.clientName, generatedAt: generatedAt(look) },
    owner: is_white_label || isPellmora ? vendor_name : printed ? "KELVRA" : `Kelvra - ${MAKER}`,
  };
}
