import { sumBy } from "es-toolkit";
import type { jsPDF } from "jspdf";
import { binaryText } from "./binary-text";
import { type DrawnWord, type DrawnWords, EM, foreignWord } from "./drawn-words";

/** What the library's own plugins draw with. */
interface Ink {
  write(...parts: (string | number)[]): void;
  newObject(): number;
  putStream(stream: {
    data: string;
    filters: string[];
    additionalKeyValues: { key: string; value: string | number }[];
    objectId: number;
  }): void;
}

/** Each pixel goes on for three more, which drawn words have room for: so browsers make bold letters, too. */
const boldInk = (ink: Uint8Array) =>
  ink.map((byte, at) => {
    const bits = ((ink[at - 1] ?? 0) << 8) | byte;
    return bits | (bits >> 1) | (bits >> 2) | (bits >> 3);
  });

const inPoints = (...numbers: number[]) => numbers.map((number) => number.toFixed(3));

const partsOf = (line: string) => line.split(foreignWord).filter(Boolean);

const isRightToLeft = (part: string) => /^[\u0590-\u08ff\ufb1d-\ufdff\ufe70-\ufefc]/.test(part);
const hasLetters = (part: string) => /\p{L}/u.test(part);

/** From left to right. Arabic words stand the other way round, with the blanks and figures between them. */
function asShown(parts: readonly string[]): string[] {
  const shown: string[] = [];
  let run: { from: number; end: number } | undefined;
  for (const part of parts) {
    if (isRightToLeft(part)) {
      const from = run?.from ?? shown.length;
      const between = run ? shown.splice(run.end) : [];
      shown.splice(from, 0, part, ...between.reverse());
      run = { from, end: shown.length };
    } else {
      shown.push(part);
      if (hasLetters(part)) run = undefined;
    }
  }
  return shown;
}

/** Breaks a line at blanks, and a word only where it is wider than a line. */
function brokenLine(text: string, room: number, widthOf: (text: string) => number): string[] {
  const lines: string[] = [];
  let line: string | undefined;
  for (const word of text.split(" ")) {
    const longer = line === undefined ? word : `${line} ${word}`;
    if (widthOf(longer) <= room) {
      line = longer;
      continue;
    }
    if (line !== undefined) lines.push(line);
    line = "";
    const pieces = partsOf(word).flatMap((part) => (part.match(foreignWord) ? [part] : [...part]));
    for (const piece of widthOf(word) <= room ? [word] : pieces) {
      if (line && widthOf(line + piece) > room) {
        lines.push(line);
        line = "";
      }
      line += piece;
    }
  }
  return [...lines, line ?? ""];
}

/** Lets a document measure, break and write texts with drawn words among the others. */
export function writeWithWords(pdf: jsPDF, words: DrawnWords) {
  const ink = pdf.internal as unknown as Ink;
  const { events, scaleFactor, pageSize } = pdf.internal;
  const widthOfLetters = pdf.getStringUnitWidth.bind(pdf);
  const splitLetters = pdf.splitTextToSize.bind(pdf);
  const writeLetters = pdf.text.bind(pdf);

  /** Those that were written, by their names in the file. */
  const pictures = new Map<string, Pick<DrawnWord, "width" | "height" | "ink">>();
  let objects: string[] = [];
  events.subscribe("putResources", () => {
    objects = [...pictures].map(([name, { width, height, ink: pixels }]) => {
      const objectId = ink.newObject();
      ink.putStream({
        data: binaryText(pixels),
        filters: ["FlateEncode"],
        objectId,
        additionalKeyValues: Object.entries({
          Type: "/XObject",
          Subtype: "/Image",
          Width: width,
          Height: height,
          // It is a stencil: what shows through is the colour of the text.
          ImageMask: "true",
          Decode: "[1 0]",
          BitsPerComponent: 1,
          Interpolate: "true",
        }).map(([key, value]) => ({ key, value })),
      });
      ink.write("endobj");
      return `${name} ${objectId} 0 R`;
    });
  });
  events.subscribe("putXobjectDict", () => objects.forEach((object) => ink.write(object)));

  const hasWords = (text: string | string[]) =>
    [text].flat().some((line) => String(line).search(foreignWord) >= 0);
  const widthOf = (text: string, options?: object) =>
    sumBy(partsOf(text), (part) => {
      const word = words.get(part);
      return word ? word.advance / EM : widthOfLetters(part, options);
    });

  const places = new Map([...words.values()].map((word, place) => [word, place]));

  function draw(word: DrawnWord, x: number, y: number) {
    const isBold = pdf.getFont().fontStyle.startsWith("bold");
    const name = `/${isBold ? "Bold" : "Word"}${places.get(word)}`;
    if (!pictures.has(name)) pictures.set(name, isBold ? { ...word, ink: boldInk(word.ink) } : word);
    const scale = pdf.getFontSize() / EM;
    const [red, green, blue] = [1, 3, 5].map(
      (at) => Number.parseInt(pdf.getTextColor().slice(at, at + 2), 16) / 255,
    );
    const left = x * scaleFactor - word.before * scale;
    const bottom = (pageSize.getHeight() - y) * scaleFactor - word.below * scale;
    ink.write("q", ...inPoints(red!, green!, blue!), "rg");
    ink.write(...inPoints(word.width * scale, 0, 0, word.height * scale, left, bottom), "cm");
    ink.write(name, "Do Q");
  }

  pdf.getStringUnitWidth = (text, options) =>
    hasWords(text) ? widthOf(text, options) : widthOfLetters(text, options);

  pdf.splitTextToSize = (text: string | string[], room: number, options?: { fontSize?: number }) => {
    if (!hasWords(text)) return splitLetters(text as string, room, options);
    const inEms = (room * scaleFactor) / (options?.fontSize ?? pdf.getFontSize());
    return [text]
      .flat()
      .flatMap((part) =>
        part.split(/\r?\n/).flatMap((line) => brokenLine(line, inEms, (piece) => widthOf(piece))),
      );
  };

  pdf.text = (text, x, y, options, transform) => {
    if (!hasWords(text)) return writeLetters(text, x, y, options, transform);
    const { align = "left", maxWidth } = options ?? {};
    const lines: string[] = maxWidth
      ? pdf.splitTextToSize(text as string, maxWidth)
      : [text].flat().flatMap((line) => line.split(/\r?\n/));
    const unit = pdf.getFontSize() / scaleFactor;
    const share = { left: 0, justify: 0, center: 0.5, right: 1 }[align];
    lines.forEach((line, place) => {
      let at = x - share * widthOf(line, { doKerning: false }) * unit;
      const base = y + (place * pdf.getLineHeight()) / scaleFactor;
      for (const part of asShown(partsOf(line))) {
        const word = words.get(part);
        if (word) draw(word, at, base);
        else writeLetters(part, at, base);
        at += widthOf(part, { doKerning: false }) * unit;
      }
    });
    return pdf;
  };
}
