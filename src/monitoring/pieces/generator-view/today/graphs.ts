import { energyKeyOf, fuelFlagsOf } from "@/data/generator-figures";
import type { Thing } from "@/data/records";
import { timeGraph, type TimeGraphLook } from "@/kit/charts/time-graph";
import { themeValue } from "@/kit/theme/brand";
import type { Units } from "../run-figures";
import { fuelPoints, pointsOf, runPoints, type Span } from "./span";

const wordOf = (value: unknown) => (value === 1 ? "On" : "Off");

/** When the generator ran. */
const runGraph = (span: Span, thing: Thing, look: TimeGraphLook) =>
  timeGraph(
    look,
    [
      {
        name: "Current Runhour",
        type: "area",
        // A set is on or off, and nothing in between.
        step: "left",
        color: themeValue("--running"),
        data: runPoints(span, thing),
        tooltip: {
          pointFormatter(this: { y?: number | null }) {
            return `<tr><td>DG: <b>${wordOf(this.y)}</b></td></tr>`;
          },
        },
      },
    ],
    {
      yAxis: {
        min: 0,
        max: 1,
        tickPositions: [0, 1],
        labels: {
          formatter(this: { value: number | string }) {
            return wordOf(this.value);
          },
        },
      },
    },
  );

const HEIGHT = 130;

/** When it ran, and what was in its tank. */
export function spanGraphs(
  span: Span,
  thing: Thing,
  units: Units,
  isToday: boolean,
  timezone: string | undefined,
) {
  const lookOf = (title: string, unit?: string) => ({
    title: isToday ? `Today's ${title}` : title,
    unit,
    height: HEIGHT,
    timezone,
    xDateFormat: isToday ? "%H:%M" : "%d %b %Y, %H:%M",
  });
  return {
    running: runGraph(span, thing, lookOf("Run Trend")),
    fuel: fuelFlagsOf(thing).isWithoutFuel
      ? undefined
      : timeGraph(lookOf("Fuel Level Trend", units.fuel), [
          { name: "Fuel Level", type: "area", data: fuelPoints(span, thing) },
        ]),
  };
}

/** What it generated today, by the hour. */
export function energyGraph(span: Span, thing: Thing, { energy }: Units, timezone: string | undefined) {
  const { isWithoutFuel, isPanelOnlyFuel, isPanelMechanical } = fuelFlagsOf(thing);
  if (isWithoutFuel || isPanelOnlyFuel || isPanelMechanical) return undefined;
  const title = "Today's Hourly Energy Generation Trend";
  return timeGraph({ title, unit: energy, height: HEIGHT, timezone, xDateFormat: "%H:%M" }, [
    { name: "Energy", type: "line", data: pointsOf(span, thing, energyKeyOf(thing), "sum") },
  ]);
}
