import type { SeriesPoint } from "@/data/series";
import { formatDuration } from "@/data/time";
import { themeValue } from "@/kit/theme/brand";
import { onOffLabel, onOffText, seriesOfStates } from "../on-off";
import { momentsGraph, type MomentsLook } from "./clock";

const HOUR = 3600;
/** When a machine ran. */
export const runGraph = (data: SeriesPoint[], look: MomentsLook, machine?: string) =>
  momentsGraph(
    look,
    [
      {
        name: "Current Runhour",
        type: "area",
        color: themeValue("--running"),
        ...seriesOfStates(data),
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
