import { mapAsync } from "es-toolkit";
import type { TimeFormat } from "@/data/records/codes";
import { formatTime, now, userZone } from "@/data/time";
import { graphOptions } from "@/kit/charts/graph-data";
import type { Options } from "@/kit/charts/library";
import { redrawPicture, svgString2Image } from "@/kit/charts/pictures";
import type { ChartData, GraphBlock, ReportBlock, ReportDescriptor } from "./description";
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

/** Says in words how far a long work has come. */
export type OnProgress = (step: string) => void;

export const ENDED = "Nobody waits for the file any more.";

/** Who waits for a file. */
export interface Watcher {
  onProgress?: OnProgress;
  /** Says that nobody does any more: the work ends, and nothing is saved. */
  signal?: AbortSignal;
}

const isGraph = ({ compo }: ReportBlock) => compo.trim().toLowerCase() === "graph";

/** While the browser reads one drawing the next is made; between them the screen answers. */
const AT_ONCE = { concurrency: 3 };

async function chartPictures(
  { conf, data, zone = userZone() }: ReportDescriptor,
  look: PdfLook,
  { onProgress, signal }: Watcher,
): Promise<PdfRequest["pictures"]> {
  const paper = paperOf(!look.isPortrait, Boolean(look.printed));
  const graphs = conf.flatMap(({ child }, row) =>
    child.flatMap((block, place) => {
      const shaped = isGraph(block) && shapeBlock(block, data[row]?.[place], zone);
      return shaped && shaped.type === "graph" && shaped.data.series?.length ? [shaped] : [];
    }),
  );
  const draw = async ({ block, data: shown }: (typeof graphs)[number], place: number) => {
    if (signal?.aborted) throw new Error(ENDED);
    onProgress?.(`Drawing chart ${place + 1} of ${graphs.length}`);
    const chart: ChartData = { timezone: zone, ...shown, ...block.props };
    const options = { ...graphOptions(chart), series: chart.series as Options["series"] };
    return [block.props.id, await chartPicture(options, sizeOf(block, paper, look))] as const;
  };
  return Object.fromEntries(await mapAsync(graphs, draw, AT_ONCE));
}

function generatedAt({ printed, is_white_label }: PdfLook) {
  const patterns = { "12_hr": "DD MMM YYYY, hh:mm A", "24_hr": "DD MMM YYYY, HH:mm" };
  const pattern = printed?.clock ? (patterns[printed.clock] ?? patterns["24_hr"]) : "HH:mm DD MMM YYYY";
  const time = formatTime(now(), pattern, "Asia/Kolkata");
  return `Report generated ${is_white_label ? "" : "by Kelvra "}at ${time} IST`;
}

/** What the worker that draws the PDF needs beside the report: it has no page, so all pictures are made here. */
export async function pdfRequest(
  description: ReportDescriptor,
  look: PdfLook,
  watcher: Watcher,
): Promise<PdfRequest> {
  const { header, footer, printed, is_white_label, isPellmora, vendor_name = "" } = look;
  return {
    isLandscape: !look.isPortrait,
    pictures: await chartPictures(description, look, watcher),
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
