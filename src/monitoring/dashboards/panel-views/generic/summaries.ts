import { capitalize } from "es-toolkit";
import type { ClientApplication } from "@/data/requests/endpoint";
import { figureText, NO_VALUE, parameterOf } from "@/data/generator-figures";
import { numberOf } from "@/data/lenient";
import { getThingRows } from "@/data/live";
import {
  AggregationPeriod,
  type AggregateValues,
  type ParameterAttribute,
  type Thing,
  type ThingCategory,
} from "@/data/records";
import { failureIn, settled, type Failure } from "@/data/requests/outcome";
import { endOf, formatRunTime, previous, startOf, today, type TimeRange } from "@/data/time";

/** What a category's things add up in their panels, such as today's run hours. */
export interface SummaryEntry {
  parameter: string;
  attribute: ParameterAttribute;
  duration: "today" | "yesterday" | "month";
  /** Of seconds or of the parameter's own unit. */
  type: "time" | "value";
}

/** Sums by thing and parameter; absent while they are asked for. */
export type Summaries = Partial<Record<number, Partial<Record<string, number>>>>;

export interface Summary {
  key: string;
  title: string;
  value: string;
}

export function summaryEntriesOf(category: ThingCategory): SummaryEntry[] {
  const { panel } = category.pages ?? {};
  return (panel && (panel.summary_value as SummaryEntry[] | undefined)) || [];
}

const ranges: Partial<Record<SummaryEntry["duration"], () => TimeRange>> = {
  today,
  yesterday: () => previous("day"),
};
const thisMonth = (): TimeRange => [startOf("month"), endOf("month")];

/**
 * One request for each figure of a category, whatever the number of its things. One that fails
 * leaves its figure as it was known.
 */
export async function fetchSummaryValues(
  ids: ClientApplication,
  things: readonly Thing[],
  categories: readonly ThingCategory[],
  known: Summaries = {},
): Promise<{ sums: Summaries; failure?: Failure }> {
  const sums: Summaries = {};
  let failure: Failure | undefined;
  const load = async (thing_ids: number[], { parameter, attribute, duration }: SummaryEntry) => {
    const range = (ranges[duration] ?? thisMonth)();
    const request = getThingRows(ids, thing_ids, range, AggregationPeriod.day, [parameter], [attribute]);
    const rows = await settled(request);
    if (rows.kind !== "done") {
      failure = failureIn(failure, rows);
      for (const id of thing_ids) (sums[id] ??= {})[parameter] = known[id]?.[parameter];
      return;
    }
    for (const { thing_id, parameter_values } of rows.reply) {
      const value = numberOf((parameter_values[parameter] as AggregateValues | undefined)?.[attribute]);
      // A counter that was reset, as by another controller, leaves a negative sum, which is no value.
      if (!(value >= 0)) continue;
      const ofThing = (sums[thing_id] ??= {});
      ofThing[parameter] = (ofThing[parameter] ?? 0) + value;
    }
  };
  await Promise.all(
    categories.flatMap((category) => {
      const thing_ids = things.filter((thing) => thing.category === category.id).map(({ id }) => id);
      return thing_ids.length === 0 ? [] : summaryEntriesOf(category).map((entry) => load(thing_ids, entry));
    }),
  );
  return { sums, failure };
}

export const summaryTitle = ({ duration }: SummaryEntry, name: string) => `${capitalize(duration)}'s ${name}`;

/** The figures that a thing can have, by its parameters. */
export const summariesOf = (
  thing: Thing,
  entries: readonly SummaryEntry[],
  sums: Summaries | undefined,
): Summary[] =>
  entries.flatMap((entry) => {
    const parameter = parameterOf(thing, entry.parameter);
    if (!parameter) return [];
    const sum = sums?.[thing.id]?.[entry.parameter];
    const text = entry.type === "value" ? figureText(sum, parameter.unit) : formatRunTime(sum ?? 0, ":", 1);
    return {
      key: entry.parameter,
      title: summaryTitle(entry, parameter.name),
      value: sum === undefined ? NO_VALUE : text,
    };
  });
