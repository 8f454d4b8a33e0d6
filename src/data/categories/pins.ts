import { mdiPlay, mdiRecord, mdiStop } from "@mdi/js";
import type { MapIcons } from "../records";
import { signOfKind } from "./kind-signs";

const marks = { dot: mdiRecord, start: mdiPlay, end: mdiStop };

/** What a pin stands for: things of a category, by its id, or a place. */
export type PinMark = number | keyof typeof marks;

const signOf = (mark: PinMark) => (typeof mark === "number" ? signOfKind(mark) : marks[mark]) ?? marks.dot;

/** Outlines of 34 × 42 with their tip at the bottom; some vendors have one of their own. */
const outlines = {
  drop: "M17 40.5C17 40.5 32 26 32 16A15 15 0 0 0 2 16C2 26 17 40.5 17 40.5Z",
  badge:
    "M8 1.5H26A6 6 0 0 1 32 7.5V25A6 6 0 0 1 26 31H22L17 40.5 12 31H8A6 6 0 0 1 2 25V7.5A6 6 0 0 1 8 1.5Z",
  shield: "M17 1 32 7V20C32 29 25 34 17 40.5 9 34 2 29 2 20V7Z",
};

export type PinOutline = keyof typeof outlines;

/** The place of a marker's tip in its picture. */
export const PIN_SIZE: [width: number, height: number] = [34, 42];
export const PIN_TIP: [left: number, top: number] = [17, 41];

const brightness = [0.299, 0.587, 0.114];

const isLight = (colour: string) =>
  brightness.reduce(
    (sum, weight, index) => sum + weight * Number.parseInt(colour.slice(1 + 2 * index, 3 + 2 * index), 16),
    0,
  ) > 165;

const ink = "#1b2733";

/** Beside the sign, not across it. */
const crossedOut =
  `<circle cx="26.5" cy="27" r="6.5" fill="#fff"/>` +
  `<path d="m23.8 24.3 5.4 5.4m0-5.4-5.4 5.4" stroke="${ink}" stroke-width="1.8" stroke-linecap="round"/>`;

export type PinState = "running" | "moving" | "stopped" | "notConnected";

/** A state shows without its colour, too: what stands still is hollow, what is silent is crossed out. */
function headOf(mark: PinMark, colour: string, state?: PinState): string {
  const hollow = state === "stopped";
  const disc = hollow ? `<circle cx="17" cy="16" r="12.3" fill="#fff"/>` : "";
  const fill = hollow ? colour : isLight(colour) ? ink : "#fff";
  const sign = `<path transform="translate(7.2 6.2) scale(.82)" fill="${fill}" d="${signOf(mark)}"/>`;
  return `${disc}${sign}${state === "notConnected" ? crossedOut : ""}`;
}

const drawn = new Map<string, string>();

/** The address of a marker's picture; its colour has six hexadecimal digits. */
export function drawPin(
  mark: PinMark,
  colour: string,
  state?: PinState,
  outline: PinOutline = "drop",
): string {
  const key = `${mark} ${colour} ${state} ${outline}`;
  let picture = drawn.get(key);
  if (!picture) {
    const [width, height] = PIN_SIZE;
    picture = `data:image/svg+xml,${encodeURIComponent(
      `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">` +
        `<path d="${outlines[outline]}" fill="${colour}" stroke="#fff" stroke-width="1.5"/>` +
        `${headOf(mark, colour, state)}</svg>`,
    )}`;
    drawn.set(key, picture);
  }
  return picture;
}

/** Of the pins on the map of all things, for its legend, too. */
export const mapColours = { online: "#1CB89E", switch_off: "#FF0000", offline: "#858787" };

/** What can't be stopped, such as a beacon, is online whatever else it reports. */
export function mapIconsOf(category: number, canStop = true) {
  const online = drawPin(category, mapColours.online, "running");
  return {
    online,
    switch_off: canStop ? drawPin(category, mapColours.switch_off, "stopped") : online,
    offline: drawPin(category, mapColours.offline, "notConnected"),
  } satisfies MapIcons;
}
