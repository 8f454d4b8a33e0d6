import { figureText, NO_VALUE, parameterOf } from "@/data/generator-figures";
import { numberOf } from "@/data/lenient";
import type { LatestDataRecord, Thing } from "@/data/records";
import { formatDuration } from "@/data/time";
import { plainText } from "@/kit/text/markup";
import { btsKeysOf } from "../../pieces/generator-view/trends/offered";
import type { CardFigure } from "../../pieces/panel-card/card-data";
import { generatorParamKeys, mainsParamKeys } from "./keys";

type Values = LatestDataRecord["data"];

function valueText(thing: Thing, data: Values, key: string): string {
  if (key === "mrun_hr") {
    const hours = numberOf(data[key]);
    return Number.isNaN(hours) ? NO_VALUE : `${formatDuration(Math.round(hours * 3600))} Hrs`;
  }
  if (key === "mc_st") {
    const state = numberOf(data[key]);
    return Number.isNaN(state) ? NO_VALUE : state === 0 ? "Off" : "Running";
  }
  const parameter = parameterOf(thing, key);
  // Some sites leave it to its name to say that the service is due in so many hours.
  const unit = parameter?.unit || (key === "ser_due_hr" ? "Hrs" : "");
  return parameter ? figureText(data[key], plainText(unit)) : NO_VALUE;
}

/** These stand there whether the site measures them or not. */
const tilesOf = (thing: Thing, data: Values, names: Record<string, string>): CardFigure[] =>
  Object.entries(names).map(([key, name]) => ({ key, name, value: valueText(thing, data, key) }));

/** Those that the site measures, by its own names. */
const rowsOf = (thing: Thing, data: Values, keys: readonly string[]): CardFigure[] =>
  keys.flatMap((key) => {
    const parameter = parameterOf(thing, key);
    return parameter ? [{ key, name: parameter.name || key, value: valueText(thing, data, key) }] : [];
  });

const mainsTiles = {
  mvol: "Voltage",
  mt_power: "Power",
  mt_energy: "Energy",
  mt_pf: "Power Factor",
  mfreq: "Frequency",
  mrun_hr: "Runhour",
};

export const mainsParamFunc = (thing: Thing, data: Values) => ({
  tiles: tilesOf(thing, data, mainsTiles),
  // Without mains the meter sends zeros, which are no measurement.
  rows: rowsOf(thing, data, mainsParamKeys).map((row) =>
    row.key === "mrun_hr" || numberOf(data[row.key]) > 0 ? row : { ...row, value: NO_VALUE },
  ),
});

const generatorTiles = {
  vbat: "Battery Voltage",
  temp: "Coolant",
  press: "Lube Oil Pressure",
  hz: "Frequency",
  volt: "Voltage",
  rpm: "Engine RPM",
};

export const panelDataFunc = (thing: Thing, data: Values) => ({
  tiles: tilesOf(thing, data, generatorTiles),
  rows: rowsOf(thing, data, generatorParamKeys).filter(({ key }) => key !== "calculated_runhour"),
});

export const btsParamFunc = (thing: Thing, data: Values) => rowsOf(thing, data, btsKeysOf(thing));
