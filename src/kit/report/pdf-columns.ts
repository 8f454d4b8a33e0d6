import { sum, uniq } from "es-toolkit";
import { type Pdf, type PdfTable, setFontStyle } from "@/kit/files/pdf";
import type { TablePiece } from "./pdf-tables";

/** Beside the text of a cell. Millimetres, as all lengths here. */
const PADDING = 1.76;
/** Letters get this much smaller before a value takes a second line. */
const SLIGHTLY = 0.85;

/** What columns need so that no word is broken, so that no value wraps, and so that no title does. */
function needsOf(pdf: Pdf, { head: [titles], texts, styles }: TablePiece, room: number) {
  const widest = (all: string[], between: RegExp) =>
    all
      .flatMap((text) => text.split(between))
      .reduce((most, part) => Math.max(most, pdf.getTextWidth(part)), 0) +
    2 * PADDING;
  setFontStyle(pdf.setFontSize(styles.fontSize), "bold");
  const heads = titles.map((title) => ({ word: widest([title], /[ \n]/), line: widest([title], /\n/) }));
  setFontStyle(pdf, "normal");
  const needs = heads.map((head, place) => {
    // All digits are equally wide, so few values are left to measure.
    const values = uniq(texts.map((row) => row[place]!.replaceAll(/\d/g, "0")));
    // One endless value must not make the whole table unreadable.
    const words = Math.max(head.word, Math.min(widest(values, /[ \n]/), room / 3));
    const value = Math.max(words, widest(values, /\n/));
    return { words, value, title: Math.max(value, head.line) };
  });
  return {
    words: needs.map(({ words }) => words),
    values: needs.map(({ value }) => value),
    titles: needs.map(({ title }) => title),
  };
}

/** Widths that fill the room: at least `least`, and the rest shared by what each lacks of `most`. */
function between(least: number[], most: number[], room: number) {
  const share = (room - sum(least)) / (sum(most) - sum(least) || 1);
  return least.map((width, place) => width + share * (most[place]! - width));
}

/**
 * A table with the widths of its columns. The writer would share the room by the length of the
 * titles, and break words where it is short. Here titles wrap first, then values, both at words;
 * where not even the words fit side by side, the letters get smaller.
 */
export function fitted(pdf: Pdf, piece: TablePiece, room: number): PdfTable {
  const { texts: _texts, styles, ...table } = piece;
  const { words, values, titles } = needsOf(pdf, piece, room);
  const least = sum(values) * SLIGHTLY <= room ? values : words;
  const scale = Math.min(1, room / sum(least));
  const widths =
    sum(titles) <= room
      ? titles.map((width) => (width * room) / sum(titles))
      : between(least, least === values ? titles : values, room / scale);
  return {
    ...table,
    styles: { ...styles, fontSize: styles.fontSize * scale, cellPadding: PADDING * scale },
    columnStyles: Object.fromEntries(widths.map((width, place) => [place, { cellWidth: width * scale }])),
  };
}
