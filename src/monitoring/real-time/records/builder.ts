import { identity } from "es-toolkit";
import { figureText, NO_VALUE, parameterOf } from "@/data/generator-figures";
import { numberOf } from "@/data/lenient";
import type { LatestRow } from "@/data/live";
import { getParamDisplayName } from "@/data/parameters";
import type { Thing, ThingParameter } from "@/data/records";
import { plainText } from "@/kit/text/markup";
import { plainUnit } from "@/kit/text/plain-unit";
import type { GaugeValue, PhaseGaugeRecord, PhaseReading } from "../../pieces/gauges/records";
import type { GaugeBand } from "../../pieces/widgets/gauge";

/** One dial or counter of a table. */
export interface DialLine {
  key: string;
  /** Stands in while the key has no value. */
  fallback?: string;
  /** Goes before the parameter's own name. */
  name?: string;
  /** Where no listed thing says them. */
  defaultName?: string;
  defaultUnit?: string;
  min?: number;
  max?: number;
  limit?: readonly GaugeBand[];
  phases?: readonly string[];
  /** Elsewhere a value below 0 is a controller's way to say that it has none. */
  isSigned?: boolean;
  decimals?: number;
}

/** A value without a dial. */
export type MinorLine = Pick<DialLine, "key" | "phases"> & { name: string };

export interface DialTable {
  lines: readonly DialLine[];
  minor?: readonly MinorLine[];
  /** Every line is drawn, whether or not the thing has it, and phases always come in threes. */
  isFixed?: boolean;
  isZeroPhaseMissing?: boolean;
}

export interface Source {
  thing: Thing;
  row: LatestRow;
  /** Of all listed things. */
  param_data: readonly ThingParameter[];
}

export const red = (from: number, upto: number): GaugeBand => ({ color: "#ff0000", ranges: [from, upto] });
export const green = (from: number, upto: number): GaugeBand => ({ color: "#1cd456", ranges: [from, upto] });

export const has = ({ thing }: Source, key: string) => parameterOf(thing, key) !== undefined;

/** Things of one list differ in their units: what the thing says itself comes first. */
export const describe = ({ thing, param_data }: Source, key: string): ThingParameter | undefined =>
  parameterOf(thing, key) ?? param_data.find((parameter) => parameter.key === key);

function readingOf({ row }: Source, key: string | undefined, isSigned = false): number | undefined {
  const value = numberOf(row.data[key ?? ""]);
  return value >= 0 || (isSigned && value < 0) ? value : undefined;
}

/** Temperatures come in the unit that the user has chosen, while the tables have their scales in °C. */
const fromCelsius: Partial<Record<string, (degrees: number) => number>> = {
  "°F": (degrees) => degrees * 1.8 + 32,
  K: (degrees) => degrees + 273,
};

export function gaugeOf(source: Source, line: DialLine): GaugeValue {
  const { key, min = 0, max = 0, limit, decimals } = line;
  const parameter = describe(source, key);
  const name = getParamDisplayName(key, parameter && [parameter]);
  const unit = plainUnit(parameter?.unit || line.defaultUnit);
  const markOf = fromCelsius[unit] ?? identity;
  return {
    name: line.name ?? plainText(name || line.defaultName || key),
    unit,
    value: readingOf(source, key, line.isSigned) ?? readingOf(source, line.fallback) ?? NO_VALUE,
    min: markOf(min),
    max: markOf(max),
    limit: limit?.map(({ color, ranges: [from, upto] }) => ({ color, ranges: [markOf(from), markOf(upto)] })),
    decimals,
  };
}

const phaseNames = [
  ["R", "RY"],
  ["Y", "YB"],
  ["B", "BR"],
] as const;

export function getPhaseArrayMajor(
  source: Source,
  table: DialTable,
  keys: readonly string[] = [],
): PhaseReading[] {
  if (table.isFixed && !keys.some((key) => describe(source, key))) return [];
  return phaseNames.flatMap(([phase, pair], place) => {
    const key = keys[place];
    if (!key || !(table.isFixed || has(source, key))) return [];
    const value = readingOf(source, key);
    const isPair = !table.isFixed && key.includes(pair.toLowerCase());
    const isMissing = value === undefined || (value === 0 && table.isZeroPhaseMissing);
    return { name: `(${isPair ? pair : phase})`, value: isMissing ? NO_VALUE : value };
  });
}

function secondsText(seconds: number): string {
  const counts = {
    hour: Math.floor(seconds / 3600),
    minute: Math.floor((seconds % 3600) / 60),
    second: Math.floor(seconds % 60),
  };
  const parts = Object.entries(counts)
    .filter(([, count]) => count > 0)
    .map(([word, count]) => `${count} ${word}${count === 1 ? "" : "s"}`);
  return parts.join(", ") || "0 seconds";
}

export function minorParamCal(source: Source, table: DialTable): PhaseGaugeRecord["minorParams"] {
  return (table.minor ?? []).flatMap(({ key, name, phases }) => {
    const given = source.row.data[key] ?? "";
    if (given === "") return [];
    const isTime = key === "mrun_hr" && !Number.isNaN(numberOf(given));
    const value = isTime
      ? secondsText(numberOf(given))
      : figureText(given, plainUnit(describe(source, key)?.unit));
    return { main: { name, value }, phase_value: getPhaseArrayMajor(source, table, phases) };
  });
}

/** What the dials of a table show of a thing, in the table's order. */
export function buildGauges(source: Source, table: DialTable): PhaseGaugeRecord {
  const lines = table.lines.filter(({ key }) => table.isFixed || has(source, key));
  return {
    main: Object.fromEntries(lines.map((line) => [line.key, gaugeOf(source, line)])),
    phase: Object.fromEntries(
      lines.map(({ key, phases }) => [key, getPhaseArrayMajor(source, table, phases)]),
    ),
    minorParams: minorParamCal(source, table),
  };
}
