import { expect, test } from "vitest";
import { type DrawnWord, EM } from "./drawn-words";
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
