/** Colours of markers by state, for a page's legend too; pictures can't read the theme's variables. */
export const stateColours = {
  running: "#00b300",
  moving: "#8EAFE7",
  stopped: "#ff0000",
  notConnected: "#858787",
};

export type PinState = keyof typeof stateColours;

/** Marks of 16 × 16, drawn into the head of a pin. */
const marks = {
  dot: `<circle cx="8" cy="8" r="4"/>`,
  generator: `<path d="M9.5 1 3 9.2h4L6.2 15 13 6.6H8.8Z"/>`,
  tank: `<path d="M8 1.2S3 7 3 10.1a5 5 0 0 0 10 0C13 7 8 1.2 8 1.2Z"/>`,
  compressor: `<path d="M8 2a6.5 6.5 0 0 0-5.3 10.2l1.7-1.2a4.4 4.4 0 1 1 7.2 0l1.7 1.2A6.5 6.5 0 0 0 8 2Z"/><path d="m10.9 5.2-4 2.9a1.8 1.8 0 1 0 2.5 2.3Z"/>`,
  car: `<path d="M3.6 4.2A2 2 0 0 1 5.5 3h5a2 2 0 0 1 1.9 1.2l1 2.6 1 .9v4.8h-2.2v-1.2H3.8v1.2H1.6V7.7l1-.9ZM4.3 6.5h7.4l-.8-2H5.1Z"/>`,
  electricVehicle: `<path d="M5 1.5h1.6V5h2.8V1.5H11V5h1.5v3a4.3 4.3 0 0 1-3.6 4.2V15H7.1v-2.8A4.3 4.3 0 0 1 3.5 8V5H5Z"/>`,
  tanker: `<path d="M2.5 3.5h5.6a2.2 2.2 0 0 1 0 7H2.5a2.2 2.2 0 0 1 0-7Zm8.6 1.7h2.2l2 2.7v2.6h-4.2Z"/><circle cx="4" cy="12.3" r="1.6"/><circle cx="12.6" cy="12.3" r="1.6"/>`,
  machine: `<path d="M6.8 3.1 6.9 1.3 9.1 1.3 9.2 3.1 10.6 3.7 12.0 2.5 13.5 4.0 12.3 5.4 12.9 6.8 14.7 6.9 14.7 9.1 12.9 9.2 12.3 10.6 13.5 12.0 12.0 13.5 10.6 12.3 9.2 12.9 9.1 14.7 6.9 14.7 6.8 12.9 5.4 12.3 4.0 13.5 2.5 12.0 3.7 10.6 3.1 9.2 1.3 9.1 1.3 6.9 3.1 6.8 3.7 5.4 2.5 4.0 4.0 2.5 5.4 3.7ZM8 5.8a2.2 2.2 0 1 0 0 4.4 2.2 2.2 0 0 0 0-4.4Z" fill-rule="evenodd"/>`,
  meter: `<path d="M3.5 1.5h9v13h-9ZM5 3v4h6V3Z" fill-rule="evenodd"/>`,
  station: `<path d="M4.3 12.5a3 3 0 0 1-.3-6 4.2 4.2 0 0 1 8-.4 3.2 3.2 0 0 1-.2 6.4Z"/>`,
  start: `<path d="M5 2.5 13 8l-8 5.5Z"/>`,
  end: `<path d="M4 4h8v8H4Z"/>`,
};

export type PinMark = keyof typeof marks;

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

/** A state shows without its colour, too: what stands still is hollow, what is silent is crossed out. */
function headOf(mark: PinMark, colour: string, state?: PinState): string {
  const hollow = state === "stopped";
  const disc = hollow ? `<circle cx="17" cy="16" r="11.5" fill="#fff"/>` : "";
  const fill = hollow ? colour : isLight(colour) ? ink : "#fff";
  const cross =
    state === "notConnected"
      ? `<path d="M7 24.5 25.5 6" stroke="${colour}" stroke-width="3"/><path d="M8.5 26 27 7.5" stroke="#fff" stroke-width="1.8"/>`
      : "";
  return `${disc}<g transform="translate(7.5 6.5) scale(1.19)" fill="${fill}">${marks[mark]}</g>${cross}`;
}

const drawn = new Map<string, string>();

function draw(mark: PinMark, colour: string, state?: PinState, outline: PinOutline = "drop"): string {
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

/** The marker of a thing: what it is and how it is. */
export const thingPin = (mark: PinMark, state: PinState, outline?: PinOutline) =>
  draw(mark, stateColours[state], state, outline);

/** A marker in a colour of its own, as six hexadecimal digits. */
export const colourPin = (colour: string, mark: PinMark = "dot", state?: PinState) =>
  draw(mark, `#${colour.toUpperCase()}`, state);

/** The ends of a shown trip, and where one of several ended and the next began. */
export const tripPins = {
  start: colourPin("1F66B5", "start"),
  between: colourPin("5B6776"),
  end: colourPin("1B2733", "end"),
};
