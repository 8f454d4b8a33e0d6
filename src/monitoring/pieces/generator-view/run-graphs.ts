import type { SeriesPoint } from "@/data/series";
import { formatDuration } from "@/data/time";
import { themeValue } from "@/kit/theme/brand";
import { onOffLabel, onOffText } from "../on-off";
import { momentsGraph, type MomentsLook } from "./clock";

const HOUR = 3600;
/** More points than this are slow to draw on a phone. */
const MANY = 4000;

/** Without the readings that only repeat their neighbours, where they stand closer than anybody can see. */
function drawnStates(data: SeriesPoint[]): SeriesPoint[] {
  const span = (data.at(-1)?.[0] ?? 0) - (data[0]?.[0] ?? 0);
  let last = Number.NEGATIVE_INFINITY;
  return data.filter(([at, value], place) => {
    const isRepeated = value === data[place - 1]?.[1] && value === data[place + 1]?.[1];
    if (isRepeated && at - last < span / MANY) return false;
    last = at;
    return true;
  });
}

/** When a machine ran. */
export const runGraph = (data: SeriesPoint[], look: MomentsLook, machine?: string) =>
  momentsGraph(
    look,
    [
      {
        name: "Current Runhour",
        type: "area",
        // Each reading counts: one for several would say "Off" for minutes of which it ran most.
        boostThreshold: 0,
        // A set is on or off, and nothing in between.
        step: "left",
        color: themeValue("--running"),
        data: drawnStates(data),
        tooltip: {
          pointFormatter(this: { y?: number | null }) {
            return `<tr><td>${machine ? `${machine}: ` : ""}<b>${onOffText(this.y)}</b></td></tr>`;
          },
        },
      },
    ],
    {
      yAxis: {
        min: 0,
        max: 1,
        tickPositions: [0, 1],
        labels: { formatter: onOffLabel },
      },
    },
  );

/** For values in hours: nobody reads 1.75 as an hour and three quarters. */
export const runHoursTooltip = (unit: string) => ({
  pointFormatter(this: { y?: number | null }) {
    const time = formatDuration(Math.round((this.y ?? 0) * HOUR));
    return `<tr><td>Runhour: </td><td><b>&nbsp;${time} ${unit}</b></td></tr>`;
  },
});
