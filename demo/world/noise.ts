const TURN = 2 * Math.PI;

/** A number from 0 to below 1 that is always the same for the same three integers. */
export function random(a: number, b = 0, c = 0): number {
  let mixed =
    Math.imul(a ^ 0x9e3779b9, 0x85ebca6b) ^
    Math.imul(b + 0x7f4a7c15, 0xc2b2ae35) ^
    Math.imul(c + 0x165667b1, 0x27d4eb2f);
  mixed = Math.imul(mixed ^ (mixed >>> 15), 0x2c1b3c6d);
  mixed = Math.imul(mixed ^ (mixed >>> 12), 0x297a2d39);
  return ((mixed ^ (mixed >>> 15)) >>> 0) / 2 ** 32;
}

/** An integer that stands for a text among the seeds. */
export function seedOf(text: string): number {
  let seed = 7;
  for (let index = 0; index < text.length; index++) seed = Math.imul(seed, 31) + text.charCodeAt(index);
  return seed;
}

export const between = (low: number, high: number, a: number, b = 0, c = 0) =>
  low + (high - low) * random(a, b, c);

export const choose = <Choice>(choices: readonly Choice[], a: number, b = 0, c = 0): Choice =>
  choices[Math.floor(random(a, b, c) * choices.length)]!;

/** Period in seconds, weight and how far the seed turns the phase. */
const swings = [
  [5400, 0.5, 1],
  [1260, 0.3, 7],
  [170, 0.2, 31],
] as const;

/** Wanders between -1 and 1, by the hour, the quarter hour and the minute. */
export function wave(time: number, seed: number): number {
  let height = 0;
  for (const [period, weight, turns] of swings)
    height += weight * Math.sin(TURN * (time / period + turns * seed));
  return height;
}

/** The exact sum of `wave` over a span, so that meters agree with what they measure. */
export function waveArea(from: number, upto: number, seed: number): number {
  let area = 0;
  for (const [period, weight, turns] of swings) {
    const phase = turns * seed;
    area +=
      ((weight * period) / TURN) *
      (Math.cos(TURN * (from / period + phase)) - Math.cos(TURN * (upto / period + phase)));
  }
  return area;
}

export const round = (value: number, digits = 2) => {
  const scale = 10 ** digits;
  return Math.round(value * scale) / scale;
};
