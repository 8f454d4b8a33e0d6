import { compact, uniq } from "es-toolkit";
import { energyKeyOf, parameterOf } from "@/data/generator-figures";
import { listOf } from "@/data/lenient";
import { phaseParameterTable } from "@/data/parameters";
import type { Thing, ThingParameter } from "@/data/records";
import { plainText } from "@/kit/text/markup";
import type { TrendParameter } from "../../parameters/trend";

/** A parameter, or the same quantity of all phases, that a machine shows graphs of. */
export interface GeneratorTrend extends TrendParameter {
  /** What it is drawn from; each with the colour that its phase has. */
  lines: { key: string; name: string; color?: string; tooltip?: { valueSuffix: string } }[];
  /** What stands above its graphs, where that is more than its name. */
  title?: string;
  /** The parameter that its days are those of, where that is another. */
  dailyKey?: string;
  /** Its days are added up. */
  isSummed?: boolean;
  isColumns?: boolean;
  /** It is a time of running, told in this unit. */
  runTime?: "seconds" | "hours";
  /** Its day is told by whether the machine was on or off. */
  showsState?: boolean;
  /** A live fuel level is the sensor's own reading, where there is one. */
  isSensorFirst?: boolean;
}

/** How the days of a page's trends are made and drawn, by key. */
export interface DayRules extends Pick<GeneratorTrend, "isSensorFirst"> {
  /** Those whose days are added up; of all others the average counts. */
  summed: readonly string[];
  columns: readonly string[];
}

export interface TrendRules extends DayRules {
  /** Other places tell of these. */
  without: readonly string[];
  /** Only what the platform allows to be drawn. */
  needsVisualization?: boolean;
  /** "enrg" is a meter's reading: the days are those of the energy that the platform adds up. */
  hasMeter?: boolean;
}

/** States, service counters and what happens to the tank. */
export const neverTrends = [
  "mc_st",
  "rnhr",
  "rnmin",
  "data_availability",
  "mrun_hr",
  "ser_due_hr",
  "calculated_energy",
  "dg_lock_status",
  "au_m_stat",
  "fuel_theft",
  "fuel_filled",
];

export const energyCounters = ["enrg", "ga_energy", "gr_energy", "ma_energy", "mr_energy", "mt_energy"];

export const generatorTrendRules: TrendRules = {
  without: [...neverTrends, "calculated_runhour", "fuel_consume"],
  needsVisualization: true,
  hasMeter: true,
  isSensorFirst: true,
  summed: ["enrg", "mt_energy", "fuel_consumption"],
  columns: [...energyCounters, "fuel", "fuel_consumption"],
};

/** The batteries of a cell tower's cabin, then its room and its fan. */
export const btsKeysOf = ({ parameters }: Thing) => [
  ...listOf(parameters)
    .map(({ key }) => key)
    .filter((key) => key.includes("bts")),
  "rm_temp",
  "fan_cur",
];

const hasTrend = ({ key, type, allowed_visualizations }: ThingParameter, rules: TrendRules) =>
  Boolean(key && (!rules.needsVisualization || allowed_visualizations?.length)) &&
  type !== "fault" &&
  !rules.without.includes(key);

const nameOf = ({ key, name }: ThingParameter) => plainText(name || key);

const runTimes: Record<string, GeneratorTrend["runTime"]> = {
  calculated_runhour: "seconds",
  mrun_hr: "hours",
};

export function trendOf(
  parameter: ThingParameter,
  { summed, columns, isSensorFirst }: DayRules,
): GeneratorTrend {
  const { key, unit = "" } = parameter;
  const name = nameOf(parameter);
  return {
    key,
    name,
    unit: runTimes[key] ? "Hr" : plainText(unit),
    lines: [{ key, name }],
    isSummed: summed.includes(key),
    isColumns: columns.includes(key),
    runTime: runTimes[key],
    isSensorFirst,
  };
}

/** The trends of a machine: first its phases, then all else that it measures. */
export function generatorTrends(thing: Thing, rules = generatorTrendRules): GeneratorTrend[] {
  const parameters = listOf(thing.parameters);
  const { paramArray, phaseColor } = phaseParameterTable;
  const phases = paramArray.flatMap(({ key, name, phase }) => {
    const measured = parameters.filter((parameter) => phase.includes(parameter.key));
    if (measured.length === 0) return [];
    const unit = plainText(measured[0]!.unit ?? "");
    const lines = phase.flatMap((member, place) => {
      const parameter = measured.find((one) => one.key === member);
      if (!parameter) return [];
      const tooltip = { valueSuffix: ` ${plainText(parameter.unit || unit)}` };
      return [{ key: member, name: nameOf(parameter), color: phaseColor[place], tooltip }];
    });
    return [{ key, name, unit, lines }];
  });
  const drawn = new Set(paramArray.flatMap(({ phase }) => phase));
  const allowed = parameters.filter((parameter) => !drawn.has(parameter.key) && hasTrend(parameter, rules));
  // A cabin's are drawn whatever the platform allows.
  const ofCabin = compact(btsKeysOf(thing).map((key) => parameterOf(thing, key)));
  const others = uniq([...allowed, ...ofCabin]).map((parameter) => {
    const trend = trendOf(parameter, rules);
    if (!rules.hasMeter || trend.key !== "enrg") return trend;
    return { ...trend, title: `${trend.name} (Meter)`, dailyKey: energyKeyOf(thing) };
  });
  return [...phases, ...others];
}
