import { drawPin, type PinMark, type PinOutline, type PinState } from "@/data/categories/pins";

/** Colours of markers by state, for a page's legend too; pictures can't read the theme's variables. */
export const stateColours: Record<PinState, string> = {
  running: "#00b300",
  moving: "#8EAFE7",
  stopped: "#ff0000",
  notConnected: "#858787",
};

/** The marker of a thing: what it is and how it is. */
export const thingPin = (mark: PinMark, state: PinState, outline?: PinOutline) =>
  drawPin(mark, stateColours[state], state, outline);

/** What a legend says of such markers. */
export const legendEntry = (name: string, state: PinState, color = stateColours[state]) => ({
  name,
  color,
  state,
});

/** A marker in a colour of its own, as six hexadecimal digits. */
export const colourPin = (colour: string, mark: PinMark = "dot", state?: PinState) =>
  drawPin(mark, `#${colour.toUpperCase()}`, state);

/** The ends of a shown trip, and where one of several ended and the next began. */
export const tripPins = {
  start: colourPin("1F66B5", "start"),
  between: colourPin("5B6776"),
  end: colourPin("1B2733", "end"),
};
