import type { DrawnChart, Options } from "./library";

const opening = /^<svg([^>]*?) width="(\d+)"([^>]*?) height="(\d+)"/;

/** The drawings of several charts, one below the other, as one drawing. `options` count for the drawing only. */
export function getSVG(charts: readonly DrawnChart[], options?: Options): string {
  let top = 0;
  let widest = 0;
  const groups = charts.map((chart) => {
    const svg = (chart as DrawnChart & { getSVG(options?: Options): string }).getSVG(options);
    const [, before, width, between, height] = opening.exec(svg) ?? [];
    if (!height) throw new Error("A chart without a size can't become a picture.");
    const group = svg
      .replace(opening, `<g transform="translate(0,${top})"${before}${between}`)
      .replace(/<\/svg>\s*$/, "</g>");
    top += Number(height);
    widest = Math.max(widest, Number(width));
    return group;
  });
  return `<svg height="${top}" width="${widest}" version="1.1" xmlns="http://www.w3.org/2000/svg">${groups.join("")}</svg>`;
}

/** A picture from its address, redrawn in so many pixels, in the form of a data address. */
export async function redrawPicture(
  address: string,
  width: number,
  height: number,
  type = "png",
  /** It stands in the middle, as large as fits, instead of being stretched. */
  keepsShape = false,
): Promise<string> {
  const picture = new Image();
  // Decoding would wait for the screen's next frame, and a page that nobody looks at has none.
  await new Promise((resolve, reject) => {
    picture.onload = resolve;
    picture.onerror = () => reject(new Error("Error while loading the image."));
    picture.src = address;
  });
  const canvas = document.createElement("canvas");
  canvas.width = width;
  canvas.height = height;
  const scale = Math.min(width / picture.width, height / picture.height);
  const [wide, high] =
    keepsShape && Number.isFinite(scale) ? [picture.width * scale, picture.height * scale] : [width, height];
  const drawing = canvas.getContext("2d", { willReadFrequently: true })!;
  drawing.drawImage(picture, (width - wide) / 2, (height - high) / 2, wide, high);
  return canvas.toDataURL(`image/${type}`);
}

/** A drawing as a picture of so many pixels. */
export const svgString2Image = (svg: string, type = "png", width = 1100, height = 350) =>
  redrawPicture(`data:image/svg+xml;charset=utf-8,${encodeURIComponent(svg)}`, width, height, type);
