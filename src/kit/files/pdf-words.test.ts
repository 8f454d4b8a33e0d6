import { expect, test, vi } from "vitest";
import { drawWords, type DrawnWord, EM } from "./drawn-words";
import { newPdf } from "./pdf";

const wordOf = (ems: number): DrawnWord => ({
  advance: ems * EM,
  before: 0,
  below: 0,
  width: 8,
  height: 1,
  ink: new Uint8Array([255]),
});
const words = new Map(["ख", "ग", "发", "电", "من", "ن"].map((letter, place) => [letter, wordOf(place + 1)]));

test("a document measures, breaks and writes words that have no letters in its font", async () => {
  const pdf = await newPdf({ unit: "pt" }, "ख ग", words);
  pdf.setFontSize(10);
  expect(pdf.getFont().fontName).toBe("helvetica");
  const blank = pdf.getTextWidth(" ");
  expect(pdf.getTextWidth("ख ग")).toBeCloseTo(10 + blank + 20);
  expect(pdf.splitTextToSize("ख ग ख\nDG", 35)).toEqual(["ख ग", "ख", "DG"]);
  expect(pdf.splitTextToSize("发电发电 DG", 95)).toEqual(["发电", "发电 DG"]);
  // Each word begins where the one before it ends.
  pdf.text("ख ग ख", 0, 20);
  const page = String(pdf.internal.pages[1]);
  const lefts = [...page.matchAll(/(\S+) \S+ cm/g)].map(([, left]) => Number(left));
  expect(lefts).toEqual([0, 10 + blank, 30 + 2 * blank].map((left) => expect.closeTo(left, 2)));
});

test.each([
  ["DG ख1", ["DG ", "/Word0", "1"]],
  ["DG من 4 ن من", ["DG ", "/Word4", " ", "/Word5", " 4 ", "/Word4"]],
])("%j is written from left to right, Arabic words the other way round", async (text, shown) => {
  const pdf = await newPdf({ unit: "pt" }, text, words);
  pdf.text(text, 0, 20);
  const page = String(pdf.internal.pages[1]);
  const written = [...page.matchAll(/\((.*?)\) Tj|(\/Word\d+) Do/g)].map(
    ([, letters, word]) => letters ?? word,
  );
  expect(written).toEqual(shown);
  expect(pdf.output()).toContain("/ImageMask true");
});

test("a word without letters in the font is drawn by the browser, and its strokes are the ink", async () => {
  const canvas = { width: 0, height: 0 };
  const strokes = [0, 9];
  const brush = {
    canvas,
    measureText: () => ({
      width: 7,
      actualBoundingBoxLeft: 0,
      actualBoundingBoxRight: 7,
      actualBoundingBoxAscent: 0,
      actualBoundingBoxDescent: 0,
    }),
    fillText() {},
    getImageData: () => ({
      data: Array.from({ length: 4 * canvas.width * canvas.height }, (_, at) =>
        strokes.includes(Math.floor(at / 4)) ? 255 : 0,
      ),
    }),
  };
  vi.spyOn(HTMLCanvasElement.prototype, "getContext").mockReturnValue(brush as never);
  const words = await drawWords(["DG ख 1", "ख"]);
  vi.restoreAllMocks();
  expect([...words.keys()]).toEqual(["ख"]);
  // Two rows of twelve pixels, as there is some room around it: each row has two bytes.
  expect([...words.get("ख")!.ink]).toEqual([0b1000_0000, 0b0100_0000, 0, 0]);
});
