import { nextTurn } from "@/data/backyard/next-turn";

/** A word as the browser writes it. Lengths are in its pixels, of which `EM` are the size of the letters. */
export interface DrawnWord {
  /** How far on the next word begins. */
  advance: number;
  /** The picture begins so far before the word, and ends so far below its line. */
  before: number;
  below: number;
  width: number;
  height: number;
  /** One bit for each pixel, and each row in bytes of its own. */
  ink: Uint8Array;
}

export type DrawnWords = ReadonlyMap<string, DrawnWord>;

export const EM = 72;

/** Latin, Greek and Cyrillic, and the usual signs. The big font has these, and they stand side by side. */
const WRITABLE = String.raw`\0-\u0525\u1e00-\u20ba\u2100-\u22ff\u2500-\u269c\u26a0-\u26b8\u270c-\u2727`;
/** Thai, Lao, Chinese, Japanese and Korean: a line may end after each letter. */
const SINGLE = String.raw`\u0e00-\u0eff\u2e80-\u9fff\uac00-\ud7a3\uf900-\ufaff\uff00-\uffef\u{20000}-\u{3ffff}`;

/** In all other scripts a letter looks as its neighbours want it, so a word is drawn as a whole. */
export const foreignWord = new RegExp(
  String.raw`([${SINGLE}]\p{M}*|[^${WRITABLE}${SINGLE}](?:[^${WRITABLE}${SINGLE}]|[\u200c\u200d])*)`,
  "gu",
);

/** To the right of a word, for its bold letters. */
const BOLD_ROOM = 4;
/** Canvases have an end. */
const WIDEST = 8000;

function draw(word: string, brush: CanvasRenderingContext2D): DrawnWord {
  const font = `${EM}px sans-serif`;
  brush.font = font;
  const size = brush.measureText(word);
  const before = Math.ceil(size.actualBoundingBoxLeft) + 1;
  const above = Math.ceil(size.actualBoundingBoxAscent) + 1;
  const below = Math.ceil(size.actualBoundingBoxDescent) + 1;
  const width = Math.min(before + Math.ceil(size.actualBoundingBoxRight) + BOLD_ROOM, WIDEST);
  const height = above + below;
  // This also empties the canvas, and forgets the font.
  Object.assign(brush.canvas, { width, height });
  brush.font = font;
  brush.fillText(word, before, above);
  const { data } = brush.getImageData(0, 0, width, height);
  const rowLength = Math.ceil(width / 8);
  const ink = new Uint8Array(rowLength * height);
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      const opacity = data[4 * (y * width + x) + 3]!;
      if (opacity > 127) ink[y * rowLength + (x >> 3)]! |= 128 >> (x & 7);
    }
  }
  return { advance: size.width, before, below, width, height, ink };
}

/** Milliseconds of work after which the screen gets its turn. */
const TURN = 8;

/** Draws all words of the texts that no font of ours can write. Needs a page, unlike the writer of the file. */
export async function drawWords(texts: readonly string[]): Promise<DrawnWords> {
  let began = performance.now();
  const takeTurns = async () => {
    if (performance.now() - began < TURN) return;
    await nextTurn();
    began = performance.now();
  };
  const found = new Set<string>();
  for (const text of texts) {
    for (const word of text.match(foreignWord) ?? []) found.add(word);
    await takeTurns();
  }
  const words = new Map<string, DrawnWord>();
  if (found.size === 0) return words;
  const brush = document.createElement("canvas").getContext("2d", { willReadFrequently: true })!;
  for (const word of found) {
    words.set(word, draw(word, brush));
    await takeTurns();
  }
  return words;
}
