/** What may shape a text. Tags that are none of these vanish, and their text stays. */
const shaping = ["sub", "sup", "b", "strong", "i", "em", "u", "s", "small", "br"] as const;

export type Shape = (typeof shaping)[number];
export type Piece = string | { shape: Shape; pieces: Piece[] };

const named = new Map(
  Object.entries({
    amp: "&",
    lt: "<",
    gt: ">",
    quot: '"',
    apos: "'",
    nbsp: "\u00a0",
    deg: "°",
    micro: "µ",
    middot: "·",
    sup2: "²",
    sup3: "³",
    Omega: "Ω",
    ohm: "Ω",
    mu: "μ",
    plusmn: "±",
    le: "≤",
    ge: "≥",
  }),
);

function characterOf(reference: string, name: string): string {
  const code = name.startsWith("#x") || name.startsWith("#X") ? `0x${name.slice(2)}` : name.slice(1);
  if (!name.startsWith("#")) return named.get(name) ?? reference;
  const point = Number(code);
  return point > 0 && point <= 0x10ffff ? String.fromCodePoint(point) : reference;
}

const decode = (text: string) => text.replace(/&(#?\w+);/g, characterOf);

/** Comments, and elements whose content is no text for people. */
const unseen =
  /<!--[\s\S]*?(?:-->|$)|<(script|style|template|iframe|object|svg|math)\b[\s\S]*?(?:<\/\1\s*>|$)/gi;
/** Part of a name, such as "Pump <A>" or "Depot <west>": markup is written small, and closed. */
const bracketed = /<(?!(?:su[bp]|b|strong|i|em|u|s|small|[bh]r|p|li)>)(\w+)>(?![\s\S]*<\/\1>)/g;
const tag = /<(\/?)([a-z][a-z0-9]*)\b[^<>]*>/gi;

/**
 * A text with markup, such as "PM<sub>2.5</sub>", in pieces that are safe to draw whatever
 * the text holds. It needs no page, so that report workers can use it, too.
 */
export function readMarkup(text: string): Piece[] {
  const top: Piece[] = [];
  const open: { shape: Shape; pieces: Piece[] }[] = [];
  const seen = text.replace(bracketed, "&lt;$1&gt;").replace(unseen, "");
  let here = top;
  let from = 0;
  const addText = (upto: number) => {
    if (upto > from) here.push(decode(seen.slice(from, upto)));
  };
  for (const match of seen.matchAll(tag)) {
    addText(match.index);
    from = match.index + match[0].length;
    const shape = shaping.find((known) => known === match[2]!.toLowerCase());
    if (!shape) continue;
    if (match[1]) {
      const opened = open.map((element) => element.shape).lastIndexOf(shape);
      if (opened >= 0) open.length = opened;
    } else {
      const element = { shape, pieces: [] };
      here.push(element);
      if (shape !== "br") open.push(element);
    }
    here = open[open.length - 1]?.pieces ?? top;
  }
  addText(seen.length);
  return top;
}

const textOf = (piece: Piece): string =>
  typeof piece === "string" ? piece : piece.shape === "br" ? " " : piece.pieces.map(textOf).join("");

/** The same text without its markup: for searching, labels, titles and files. */
export const plainText = (text: string) => (/[<&]/.test(text) ? readMarkup(text).map(textOf).join("") : text);
