import { energyKeyOf } from "@/data/generator-figures";
import { buildAggregatedGraphSeries, inHours, type SeriesPoint } from "@/data/series";
import { timeGraph } from "@/kit/charts/time-graph";
import type { Days } from "../days";
import type { CriticalOptions } from "../options";
import { runHoursTooltip } from "../run-graphs";
import type { SectionProps } from "../section-props";

export interface CriticalSubject extends Pick<SectionProps, "thing" | "units" | "clock"> {
  options: CriticalOptions;
}

const DAY = 86_400;
const DATE = "%d %b %Y";
const TWO_DECIMALS = "{value:.2f}";

/** How much of one there was for each of the other; a day that lacks either says nothing. */
const ratiosOf = (amounts: readonly SeriesPoint[], others: readonly SeriesPoint[]): SeriesPoint[] =>
  amounts.map(([at, amount], day) => {
    const other = others[day]?.[1];
    return [at, amount !== null && other ? amount / other : null];
  });

/** Run hours, fuel and energy of each day, and what one gave for the other. */
export function criticalGraphs({ rows, range }: Days, { thing, units, clock, options }: CriticalSubject) {
  const { figures: shown, title = "Date" } = options;
  const keys = ["calculated_runhour", "fuel_consumption", energyKeyOf(thing)];
  const series = buildAggregatedGraphSeries(rows, [thing.id], keys, ...range, DAY, "sum")[thing.id]!;
  const [seconds, fuel, energy] = keys.map((key) => series[key]!) as [
    SeriesPoint[],
    SeriesPoint[],
    SeriesPoint[],
  ];
  const look = { title, timezone: clock.timezone, xDateFormat: DATE };

  const lines = [
    {
      key: "rnhr",
      unit: units.hours === "Hrs" ? "Hr" : units.hours,
      name: "Runhour",
      type: "column",
      data: inHours(seconds).map(([at, hours]): SeriesPoint => [at, hours ?? 0]),
      tooltip: runHoursTooltip(units.hours),
    },
    { key: "fuel_consumption", unit: units.fuel, name: "Fuel Consumption", type: "column", data: fuel },
    { key: "enrg", unit: units.energy, name: "Energy", type: "line", data: energy },
  ].filter(({ key }) => shown.some((figure) => figure === key));

  const ratio = (name: string, unit: string, data: SeriesPoint[]) =>
    timeGraph({ ...look, unit, height: 150, valueLabel: TWO_DECIMALS }, [{ name, type: "column", data }]);

  return {
    composite: timeGraph(
      { ...look, height: 220 },
      lines.map(({ key: _, unit, tooltip, ...line }, yAxis) => ({
        ...line,
        yAxis,
        tooltip: tooltip ?? { valueSuffix: ` ${unit}` },
      })),
      {
        legend: { enabled: true },
        // Hours, litres and kilowatt hours of a day are too far apart for one scale.
        // Each begins at nothing, so that a short day doesn't look like none.
        yAxis: lines.map(({ key, unit }, place) => ({
          title: { text: unit },
          opposite: place > 0,
          min: 0,
          labels: { format: key === "rnhr" ? undefined : TWO_DECIMALS },
        })),
        // On a phone decimals would take the room of the days.
        responsive: {
          rules: [
            {
              condition: { maxWidth: 500 },
              chartOptions: { yAxis: lines.map(() => ({ labels: { format: "{value}" } })) },
            },
          ],
        },
      },
    ),
    ...(shown.includes("fuel_consumption_per_enrg") && {
      fuelPerEnergy: ratio(
        "Fuel Consumption Per unit kWh",
        `${units.fuel}/${units.energy}`,
        ratiosOf(fuel, energy),
      ),
      energyPerFuel: ratio(
        "Energy Generated per unit Litre Fuel Consumed",
        `${units.energy}/${units.fuel}`,
        ratiosOf(energy, fuel),
      ),
    }),
  };
}
