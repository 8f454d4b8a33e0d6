import type { DrawnChart } from "@/kit/charts/library";
import { getSVG, redrawPicture, svgString2Image } from "@/kit/charts/pictures";
import type { PdfRequest } from "./report-pdf";
import type { PdfFooterSide } from "./ReportPdfDocument";
import type { ShapedBlock } from "./shape-report";

const MAKER = "Tarnwell Pvt. Ltd.";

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

export interface PdfOptions {
  /** `svg_img` is the address of a picture. */
  header?: { left?: Side & { svg_img?: string }; right?: Side; fontSize?: number };
  footer?: { left: FooterSide; right: FooterSide };
  /** In place of the description's, with its ending. */
  fileName?: string;
}

export interface PdfLook {
  /** More than three need a page that lies on its side. */
  parameters?: readonly unknown[];
  /** Either of these puts `vendor_name` at the foot of every page. */
  is_white_label?: boolean;
  isPellmora?: boolean;
  vendor_name?: string;
  /** Size of the charts, in millimetres. */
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

/** A chart as wide and high as its place on the page, whatever its size on screen. */
function chartPicture(chart: DrawnChart, width: number, height: number) {
  const size = { sourceWidth: Math.round(width * SCALE), sourceHeight: Math.round(height * SCALE) };
  const svg = getSVG([chart], { chart: { backgroundColor: "#ffffff" }, exporting: size });
  return svgString2Image(svg, "jpeg", width * DENSITY, height * DENSITY);
}

/** What the worker that draws the PDF needs: it has no page, so all pictures are made here. */
export async function pdfRequest(
  report: readonly ShapedBlock[],
  chartOf: (id: string) => DrawnChart | null,
  look: PdfLook,
  options: PdfOptions = {
    header: { left: { text: look.is_white_label || look.isPellmora ? look.vendor_name : MAKER } },
  },
): Promise<PdfRequest> {
  const { header, footer } = options;
  const isLandscape = (look.parameters?.length ?? 0) > 3;
  const pictureWidth = (look.graph_download_width ?? (isLandscape ? 270 : 180)) + 8;
  const pictureHeight = look.graph_download_height ?? (isLandscape ? 67.5 : 37);
  const pictures = report.map(async (shaped) => {
    const chart = shaped.type === "graph" && chartOf(shaped.block.props.id);
    return chart ? chartPicture(chart, pictureWidth, pictureHeight) : undefined;
  });
  return {
    report,
    isLandscape,
    pictures: await Promise.all(pictures),
    pictureWidth,
    pictureHeight,
    headingColour: look.isPellmora ? [36, 151, 170] : [241, 238, 235],
    header: header && {
      ...header,
      left: header.left && { ...header.left, picture: await pictureOf(header.left.svg_img, 30, 8) },
    },
    footer: footer && { left: await footerSide(footer.left), right: await footerSide(footer.right) },
    owner: (look.is_white_label || look.isPellmora ? look.vendor_name : `Kelvra - ${MAKER}`) ?? "",
  };
}
