import { groupBy } from "es-toolkit";
import type { Pdf } from "./pdf";

/** What each page of a document says, line by line from its top, for tests. Nobody reads what lies beside the page. */
export function linesOf({ internal }: Pdf): string[][] {
  const [width, height] = [internal.pageSize.getWidth(), internal.pageSize.getHeight()].map(
    (side) => side * internal.scaleFactor,
  );
  return internal.pages.slice(1).map((page) => {
    const written = [...String(page).matchAll(/([-\d.]+) ([-\d.]+) Td(.*?)ET/gs)]
      .map(([, x, y, texts = ""]) => ({
        x: Number(x),
        y: Math.round(Number(y)),
        text: [...texts.matchAll(/\((.*?)\) Tj/g)]
          .map(([, text]) => text)
          .join(" ")
          .replaceAll("\\", ""),
      }))
      .filter(({ x, y }) => x > 0 && x < width! && y > 0 && y < height!)
      .sort((one, other) => other.y - one.y || one.x - other.x);
    return Object.values(groupBy(written, ({ y }) => `at ${y}`)).map((line) =>
      line.map(({ text }) => text).join(" | "),
    );
  });
}
