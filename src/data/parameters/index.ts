import { numberOf, listOf } from "../lenient";
import type { ThingParameter } from "../records";

export * from "./phases";

const displayUnits = new Map([
  ["m3", "m³"],
  ["m3/hr", "m³/hr"],
  // The same to the eye: some things send the micro sign, some the Greek letter.
  ["\u00b5g/m3", "\u00b5g/m³"],
  ["μg/m3", "μg/m³"],
  ["mg/m3", "mg/m³"],
  ["mg/nm3", "mg/nm³"],
  ["mg/Nm3", "mg/Nm³"],
]);

const displayNames = new Map([
  ["pm0.3", "PM₀.₃"],
  ["pm0.5", "PM₀.₅"],
  ["pm1.0", "PM₁.₀"],
  ["pm2.5", "PM₂.₅"],
  ["pm4.0", "PM₄.₀"],
  ["pm5.0", "PM₅.₀"],
  ["pm10", "PM₁₀"],
  ["pc0.3", "PC₀.₃"],
  ["pc0.5", "PC₀.₅"],
  ["pc1.0", "PC₁.₀"],
  ["pc2.5", "PC₂.₅"],
  ["pc4.0", "PC₄.₀"],
  ["pc5.0", "PC₅.₀"],
  ["so2", "SO₂"],
  ["no2", "NO₂"],
  ["co2", "CO₂"],
  ["o2", "O₂"],
  ["o3", "O₃"],
  ["nh3", "NH₃"],
  ["cl2", "Cl₂"],
  ["h2s", "H₂S"],
  ["ch4", "CH₄"],
  ["cr6", "CR₆"],
]);

/** How the platform's plain names and units of parameters are written for people. */
export const parameterNameUnitTable = { units: displayUnits, names: displayNames } as const;

export const getParamDisplayUnit = <Unit extends string | null | undefined>(unit: Unit): Unit | string =>
  displayUnits.get(unit ?? "") ?? unit;

/** The name for a key; parameters outside of the table keep the name that the thing gives them. */
export const getParamDisplayName = (
  key: string,
  parameters: readonly ThingParameter[] | null | undefined,
): string | undefined =>
  displayNames.get(key) ?? listOf(parameters).find((parameter) => parameter.key === key)?.name;

/** This one's fuel quantities arrive as text. */
const THING_WITH_TEXT_VALUES = 11_569;

export function parseClientNumericValue<Value>(thing_id: number | string, value: Value): Value | number {
  if (Number(thing_id) !== THING_WITH_TEXT_VALUES) return value;
  const number = numberOf(value);
  return Number.isNaN(number) ? value : number;
}
