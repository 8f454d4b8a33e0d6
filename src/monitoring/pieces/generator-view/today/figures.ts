import { figureText, fuelFlagsOf, hoursText } from "@/data/generator-figures";
import type { Thing, ThingDataRow } from "@/data/records";
import type { TimeRange } from "@/data/time";
import type { CardFigure } from "../../panel-card/card-data";
import { dailyFiguresOf } from "../../trends/figures";
import type { Units } from "../run-figures";
import type { Span } from "./span";

function textsOf(rows: readonly ThingDataRow[], thing: Thing, range: TimeRange, units: Units) {
  const { runSeconds, fuel, energy } = dailyFiguresOf(rows, [thing.id], [thing], range).totals;
  return {
    rnhr: hoursText(runSeconds, units.hours),
    fuel_consumption: figureText(fuel, units.fuel),
    enrg: figureText(energy, units.energy),
  };
}

/** What the running came to; beside today's figures stand yesterday's. */
export function spanFigures(span: Span, thing: Thing, units: Units): CardFigure[] {
  const { isWithoutFuel, isPanelOnlyFuel, isPanelMechanical } = fuelFlagsOf(thing);
  const { rows, range, yesterday } = span;
  const texts = textsOf(rows, thing, range, units);
  const before = yesterday && textsOf(yesterday.rows, thing, yesterday.range, units);
  const figure = (key: keyof typeof texts, name: string) => ({
    key,
    name,
    value: texts[key],
    note: before && `Yesterday ${before[key]}`,
  });
  return [
    figure("rnhr", "DG's Runhour"),
    ...(isWithoutFuel ? [] : [figure("fuel_consumption", "Fuel Consumed")]),
    ...(isPanelOnlyFuel || isPanelMechanical ? [] : [figure("enrg", "Energy Generated")]),
  ];
}
