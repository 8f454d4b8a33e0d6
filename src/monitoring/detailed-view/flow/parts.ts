import { figureText } from "@/data/generator-figures";
import { listOf } from "@/data/lenient";
import type { Thing } from "@/data/records";
import type { SeriesPoint } from "@/data/series";
import { plainUnit } from "@/kit/text/plain-unit";
import { summaryOf } from "../../pieces/parameters/figures";

/** Something that a station measures. */
export interface Part {
  key: string;
  /** May hold sub and sup markup. */
  name: string;
  unit: string;
}

/** A reading and what belongs to it: a flow and its total, a motor's current and its state. */
export interface Pair {
  main: Part;
  partner: Part;
}

export interface StationParts {
  level?: Part;
  flows: Pair[];
  motors: Pair[];
}

/** The level's readings come under a key of their own. */
export const LEVEL_SENSOR = "level_sensor";

const { compare } = new Intl.Collator(undefined, { numeric: true, sensitivity: "base" });

/** A station's sensor, flow meters and motors, each with the number that its key holds. */
export function partsOf({ parameters }: Thing): StationParts {
  const all = listOf(parameters)
    .map(({ key, name, unit }) => ({ key, name, unit: plainUnit(unit) }))
    .sort((one, other) => compare(one.key, other.key));
  const find = (wanted: string) => all.find(({ key }) => key === wanted);
  const pairsOf = (start: string, partnerStart: string): Pair[] =>
    all
      .filter(({ key }) => key.startsWith(start))
      .flatMap((main) => {
        const partner = find(partnerStart + Number(/\d+/.exec(main.key)?.[0]));
        return partner ? { main, partner } : [];
      });
  return {
    level: find("water_level"),
    flows: pairsOf("flow_rate", "totalized_flow_"),
    motors: pairsOf("motor_current", "motor_status_"),
  };
}

export const graphKeysOf = ({ flows, motors }: StationParts): string[] => [
  LEVEL_SENSOR,
  ...flows.map(({ main }) => main.key),
  ...motors.flatMap(({ main, partner }) => [main.key, partner.key]),
];

/** Motors say in a word or by a number whether they run. */
export const isOn = (value: unknown) => value === "On" || Number(value) === 1;

/** The same values with the states of motors as 1 and 0, as graphs draw them. */
export function withStates<Given extends Record<string, unknown>>(
  values: Given,
  { motors }: StationParts,
): Given {
  const states = motors
    .map(({ partner }) => partner.key)
    .filter((key) => values[key] !== undefined && values[key] !== null && values[key] !== "")
    .map((key) => [key, isOn(values[key]) ? 1 : 0]);
  return { ...values, ...Object.fromEntries(states) };
}

/** Two decimals, a plain 0 for nothing, and a line for what nobody measured. */
export function readingText(value: unknown): string {
  const text = figureText(value, "", { mark: "_" });
  return Number(text) === 0 ? "0" : text;
}

export function maximumText(points: readonly SeriesPoint[] = []): string {
  return readingText(summaryOf(points).maximum.value);
}
