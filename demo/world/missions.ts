import type { AggregateValues, Mission, ParameterAttribute } from "@/data/records";
import type { Asset } from "./asset";
import { DAY, HOUR } from "./calendar";
import { now } from "./clock";
import { round } from "./noise";
import { aggregate, rowsOf } from "./rows";
import type { Run } from "./schedule";

const attributes: ParameterAttribute[] = ["sum", "avg", "min", "max", "initial", "snapshot"];

const isoText = (time: number) => new Date(time * 1000).toISOString();

/** Keys such as "fuel_consumption_p_calculated_runhour": one amount per unit of another. */
const PER = "_p_";

function ratio(asset: Asset, key: string, from: number, upto: number): AggregateValues {
  const [over, under] = key.split(PER).map((part) => {
    const sum = asset.behaviour.sum?.(part, from, upto) ?? 0;
    return part === "calculated_runhour" ? sum / HOUR : sum;
  }) as [number, number];
  return under > 0 ? { snapshot: round(over / under) } : {};
}

/** The top speed of a trip stands beside its curve, which has all its minutes. */
function topSpeed(asset: Asset, from_time: number, upto_time: number) {
  const rows = rowsOf(asset, {
    data_type: "raw",
    aggregation_period: 0,
    parameters: ["speed"],
    parameter_attributes: [],
    from_time,
    upto_time,
  });
  return Math.max(0, ...rows.map(({ parameter_values }) => Number(parameter_values["speed"])));
}

/** What one thing came to in a run. */
export function figureOf(
  asset: Asset,
  key: string,
  from: number,
  upto: number,
  wanted: readonly ParameterAttribute[] = attributes,
): AggregateValues {
  if (key.includes(PER)) return ratio(asset, key, from, upto);
  const figures = aggregate(asset, key, from, upto, wanted);
  if (key !== "speed" || figures.max === undefined) return figures;
  const max = topSpeed(asset, from, upto);
  // The average is that of fewer moments, and may lie above the whole curve.
  return { ...figures, max, avg: figures.avg && Math.min(figures.avg, max) };
}

export function missionOf(asset: Asset, run: Run, withDetails: boolean): Mission {
  const last = asset.connection.lastReport(now());
  const end = Math.min(run.end, last);
  const mission: Mission = {
    Id: asset.id * 1e8 + Math.floor(run.start / 60),
    Name: `${asset.id}-${run.start}`,
    StartDate: isoText(run.start),
    EndDate: run.end > last ? "NA" : isoText(run.end),
    Devices: [String(asset.id)],
  };
  if (!withDetails) return mission;
  const known = (key: string) =>
    key.split(PER).every((part) => asset.behaviour.parameters.some((p) => p.key === part));
  const data = (asset.behaviour.missionKeys ?? [])
    .filter(known)
    .map((key) => [key, figureOf(asset, key, run.start, end)]);
  const notes = asset.behaviour.noteOf?.(run);
  return { ...mission, Details: { aggregate_data: { ...Object.fromEntries(data), ...notes } } };
}

export interface AssetRun {
  asset: Asset;
  run: Run;
}

/** The newest runs of some things that began in a window, as many as are asked for. */
export function newestRuns(assets: readonly Asset[], from: number, upto: number, count: number): AssetRun[] {
  const runs: AssetRun[] = [];
  // Questions about five years want the last fifty runs: go back step by step.
  let end = Math.min(upto, now() + 1);
  for (let days = 7; end > from && runs.length < count; days *= 2) {
    const start = Math.max(from, end - days * DAY);
    runs.push(...runsBegunIn(assets, start, end).toSorted((a, b) => b.run.start - a.run.start));
    end = start;
  }
  return runs.slice(0, count);
}

export function runsBegunIn(assets: readonly Asset[], from: number, upto: number): AssetRun[] {
  return assets.flatMap((asset) => {
    const first = Math.max(from, asset.commissioned);
    const end = Math.min(upto, asset.connection.lastReport(now()) + 1);
    const runs = asset.behaviour.runs?.(first, end) ?? [];
    return runs.filter((run) => run.start >= first && run.start < end).map((run) => ({ asset, run }));
  });
}
