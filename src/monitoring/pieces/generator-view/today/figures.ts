import { figureText, hoursText } from "@/data/generator-figures";
import type { CardFigure } from "../../panel-card/card-data";
import { dailyFiguresOf } from "../../trends/figures";
import type { Days } from "../days";
import type { SpanSubject } from "./graphs";

function textsOf({ rows, range }: Days, { thing, units }: SpanSubject) {
  const { seconds, fuel, energy } = dailyFiguresOf(rows, [thing.id], [thing], range).totals;
  return {
    rnhr: hoursText(seconds, units.hours),
    fuel_consumption: figureText(fuel, units.fuel),
    enrg: figureText(energy, units.energy),
  };
}

/** What the running came to; beside today's figures stand yesterday's. */
export function spanFigures(subject: SpanSubject): CardFigure[] {
  const { span, options } = subject;
  const texts = textsOf(span, subject);
  const before = span.yesterday?.kind === "done" ? textsOf(span.yesterday.reply, subject) : undefined;
  const names = {
    rnhr: options.machine ? `${options.machine}'s Runhour` : "Runhour",
    fuel_consumption: "Fuel Consumed",
    enrg: "Energy Generated",
  };
  return options.figures.map((key) => ({
    key,
    name: names[key],
    value: texts[key],
    note: before && `Yesterday ${before[key]}`,
  }));
}
