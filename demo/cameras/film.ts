import type { Gaze } from "./gaze";
import { shapesAt, sight } from "./yard";

/** Pictures are made of squares of 16 by 16 points. */
const SQUARE = 16;
export const columns = 30;
export const rows = 17;
export const film = { width: columns * SQUARE, height: rows * SQUARE };

const POINTS = film.width * film.height;

/** Brightness of each point, then both colours of each four. */
type Picture = Uint8Array;

function brightnessAndColours(colour: string): [y: number, cb: number, cr: number] {
  const [red, green, blue] = [1, 3, 5].map((at) => Number.parseInt(colour.slice(at, at + 2), 16) / 255);
  return [
    Math.round(16 + 65.5 * red! + 128.6 * green! + 25 * blue!),
    Math.round(128 - 37.8 * red! - 74.2 * green! + 112 * blue!),
    Math.round(128 + 112 * red! - 93.8 * green! - 18.2 * blue!),
  ];
}

/** What a camera sees at a moment. */
export function takePicture({ pan, tilt, zoom }: Gaze, time: number): Picture {
  const scale = film.width / sight.width;
  const picture = new Uint8Array(POINTS * 1.5);
  const half = film.width / 2;
  for (const { x, y, width, height, colour, isRound } of shapesAt(time)) {
    const [brightness, cb, cr] = brightnessAndColours(colour);
    const left = film.width / 2 + (x - sight.width / 2 - pan) * zoom * scale;
    const top = film.height / 2 + (y - sight.height / 2 - tilt) * zoom * scale;
    const [across, down] = [width * zoom * scale, height * zoom * scale];
    for (let line = Math.max(0, Math.round(top)); line < Math.min(film.height, top + down); line++) {
      const rise = (2 * (line - top)) / down - 1;
      const inset = isRound ? (across / 2) * (1 - Math.sqrt(Math.max(0, 1 - rise * rise))) : 0;
      const from = Math.min(film.width, Math.max(0, Math.round(left + inset)));
      const upto = Math.min(film.width, Math.max(from, Math.round(left + across - inset)));
      picture.fill(brightness, line * film.width + from, line * film.width + upto);
      if (line % 2) continue;
      const [first, last] = [(line / 2) * half + (from >> 1), (line / 2) * half + (upto >> 1)];
      picture.fill(cb, POINTS + first, POINTS + last);
      picture.fill(cr, POINTS * 1.25 + first, POINTS * 1.25 + last);
    }
  }
  return picture;
}

/** The same points square by square, as films hold them. */
export function squaresOf(picture: Picture): Uint8Array[] {
  return Array.from({ length: columns * rows }, (_, index) => {
    const [column, row] = [index % columns, Math.floor(index / columns)];
    const square = new Uint8Array(SQUARE * SQUARE * 1.5);
    let at = 0;
    const copy = (start: number, width: number, size: number) => {
      for (let line = row * size; line < (row + 1) * size; line++) {
        const from = start + line * width + column * size;
        square.set(picture.subarray(from, from + size), at);
        at += size;
      }
    };
    copy(0, film.width, SQUARE);
    copy(POINTS, film.width / 2, SQUARE / 2);
    copy(POINTS * 1.25, film.width / 2, SQUARE / 2);
    return square;
  });
}
