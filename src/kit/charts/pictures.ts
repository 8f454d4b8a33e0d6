import type { DrawnChart } from "./library";

const opening = /^<svg([^>]*?) width="(\d+)"([^>]*?) height="(\d+)"/;

/** The drawings of several charts, one below the other, as one drawing. */
export function getSVG(charts: readonly DrawnChart[]): string {
  let top = 0;
  let widest = 0;
  const groups = charts.map((chart) => {
    const svg = (chart as DrawnChart & { getSVG(): string }).getSVG();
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

/** A drawing as a picture of so many pixels, in the form of a data address. */
export async function svgString2Image(
  svg: string,
  type = "png",
  width = 1100,
  height = 350,
): Promise<string> {
  const picture = new Image();
  picture.src = `data:image/svg+xml;charset=utf-8,${encodeURIComponent(svg)}`;
  await picture.decode();
  const canvas = document.createElement("canvas");
  canvas.width = width;
  canvas.height = height;
  canvas.getContext("2d")!.drawImage(picture, 0, 0, width, height);
  return canvas.toDataURL(`image/${type}`);
}
