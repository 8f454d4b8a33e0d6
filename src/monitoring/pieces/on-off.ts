import type { SeriesPoint } from "@/data/series";

/** What a chart calls a state: 1 is on. */
export const onOffText = (value: unknown) => (value === 1 ? "On" : "Off");

/** The label of a tick on an axis of states. */
export function onOffLabel(this: { value: number | string }) {
  return onOffText(this.value);
}

/** More points than this are slow to draw on a phone. */
const MANY = 4000;

/** Without the readings that only repeat their neighbours, where they stand closer than anybody can see. */
function withoutRepeated(data: readonly SeriesPoint[]): SeriesPoint[] {
  const span = (data.at(-1)?.[0] ?? 0) - (data[0]?.[0] ?? 0);
  let last = Number.NEGATIVE_INFINITY;
  return data.filter(([at, value], place) => {
    const isRepeated = value === data[place - 1]?.[1] && value === data[place + 1]?.[1];
    if (isRepeated && at - last < span / MANY) return false;
    last = at;
    return true;
  });
}

/** States over time, as charts draw them. */
export const seriesOfStates = (data: readonly SeriesPoint[]) => ({
  // Each reading counts: one for several would say "Off" for minutes of which it ran most.
  boostThreshold: 0,
  // A set is on or off, and nothing in between.
  step: "left",
  data: withoutRepeated(data),
});
