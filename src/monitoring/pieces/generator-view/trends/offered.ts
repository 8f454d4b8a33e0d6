import { listOf } from "@/data/lenient";
import { phaseParameterTable } from "@/data/parameters";
import type { Thing, ThingParameter } from "@/data/records";
import { plainText } from "@/kit/text/markup";
import type { TrendParameter } from "../../parameters/trend";

/** A parameter, or the same quantity of all phases, that a generator shows graphs of. */
export interface GeneratorTrend extends TrendParameter {
  /** What it is drawn from; each with the colour that its phase has. */
  lines: { key: string; name: string; color?: string }[];
}

/** States, sums and service counters: other places tell of them. */
const withoutTrend = [
  "mc_st",
  "rnhr",
  "rnmin",
  "calculated_runhour",
  "data_availability",
  "mrun_hr",
  "ser_due_hr",
  "calculated_energy",
  "dg_lock_status",
  "au_m_stat",
  "fuel_consume",
  "fuel_theft",
  "fuel_filled",
];

/** Batteries, room and fan of a cell tower's cabin, whatever the platform allows. */
const isOfCabin = ({ key }: ThingParameter) => key.includes("bts") || key === "rm_temp" || key === "fan_cur";

const hasTrend = ({ key, type, allowed_visualizations }: ThingParameter) =>
  Boolean(allowed_visualizations?.length) && type !== "fault" && !withoutTrend.includes(key);

const nameOf = ({ key, name = key }: ThingParameter) => plainText(name);

/** The trends of a generator: first its phases, then all else that it measures. */
export function generatorTrends(thing: Thing): GeneratorTrend[] {
  const parameters = listOf(thing.parameters);
  const { paramArray, phaseColor } = phaseParameterTable;
  const phases = paramArray.flatMap(({ key, name, phase }) => {
    const measured = parameters.filter((parameter) => phase.includes(parameter.key));
    if (measured.length === 0) return [];
    const lines = phase.flatMap((member, place) => {
      const parameter = measured.find((one) => one.key === member);
      return parameter ? [{ key: member, name: nameOf(parameter), color: phaseColor[place] }] : [];
    });
    return [{ key, name, unit: plainText(measured[0]!.unit ?? ""), lines }];
  });
  const drawn = new Set(paramArray.flatMap(({ phase }) => phase));
  const others = parameters
    .filter((parameter) => !drawn.has(parameter.key) && (hasTrend(parameter) || isOfCabin(parameter)))
    .map((parameter) => {
      const { key, unit = "" } = parameter;
      const name = nameOf(parameter);
      return { key, name, unit: plainText(unit), lines: [{ key, name }] };
    });
  return [...phases, ...others];
}
