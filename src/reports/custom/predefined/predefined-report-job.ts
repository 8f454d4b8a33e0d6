/*
 * Builds the blocks of a parameter report for each thing from rows already fetched. Each reply is
 * split by thing; then every item gets its sources, one for each of its request groups, and its
 * views turn these into tables or texts. The group key is the only link between a source and its
 * reply, so the replies have to be stored under the keys that requestGroups gives.
 */
import { mapValues, maxBy, minBy, sumBy } from "es-toolkit";
import { DASH } from "@/data/days/texts";
import type { Thing, ThingDataRow, ThingParameter } from "@/data/records";
import { groupByThing } from "@/data/series/points";
import { formatTime } from "@/data/time";
import { type Block, heading, lines, summaryTable, table } from "@/kit/report/blocks";
import type { ReportRecord } from "@/kit/report/description";
import { columnsOf } from "../../framework/builder";
import { displayName } from "../catalogue";
import {
  meanOf,
  oldestFirst,
  parametersOf,
  type Reading,
  readingOf,
  readingsOf,
  readingText,
  sumsOf,
  totalOf,
} from "../readings";
import { type ReportItem, type RequestGroup, requestGroups, type TableView, type TextView } from "./options";

export interface PredefinedReportInput {
  items: ReportItem[];
  things: Thing[];
  /** By the keys of the request groups. */
  replies: Record<string, ThingDataRow[]>;
}

export interface PredefinedThingReport {
  id: number;
  name: string;
  screen: Block[];
  /** The tables alone. */
  file: Block[];
}

/** One request of an item, with its answer for one thing. */
interface Source extends RequestGroup {
  thing: Thing;
  parameters: ThingParameter[];
  rows: ThingDataRow[];
}

const SECONDS = "DD MMM YYYY, HH:mm:ss";
const pages = { rowsPerPage: 25, columnsPerPage: 10 };

const labelOf = (parameter: ThingParameter) =>
  displayName(parameter) + (parameter.unit ? ` (${parameter.unit})` : "");

/**
 * Raw rows have no attribute, so the one `undefined` makes a single pass over their plain
 * readings. Aggregates are totalled once for each attribute and the results added up, where "sum"
 * takes its readings from sumsOf.
 */
function totalsOf({ thing, parameters, rows, isRaw, attributes }: Source) {
  const total = (key: string) =>
    sumBy(isRaw ? [undefined] : attributes, (attribute) =>
      totalOf(attribute === "sum" ? sumsOf(thing, rows, key) : readingsOf(rows, key, attribute)),
    );
  return parameters.map((parameter) => ({
    name: labelOf(parameter),
    value: readingText(parameter.key, total(parameter.key)),
  }));
}

/**
 * Where a request names several attributes, the last one counts: with "avg" and "max" it is "max".
 * Raw requests without attributes read the plain value.
 */
function extremesOf({ parameters, rows, attributes }: Source) {
  const timeOf = (reading?: Reading) => (reading ? formatTime(reading.time, SECONDS) : DASH);
  return parameters.map((parameter) => {
    const readings = readingsOf(rows, parameter.key, attributes[attributes.length - 1]);
    const write = (value?: number) => readingText(parameter.key, value);
    // Of equal values the first reading gives the time. Without readings there is none, and the
    // time becomes a dash.
    const lowest = minBy(readings, ({ value }) => value);
    const highest = maxBy(readings, ({ value }) => value);
    return {
      parameters: labelOf(parameter),
      avg: write(readings.length > 0 ? meanOf(readings) : undefined),
      min: write(lowest?.value),
      min_at: timeOf(lowest),
      max: write(highest?.value),
      max_at: timeOf(highest),
    };
  });
}

/** The rows of several requests share a line where their times are the same. */
function detailedTable(sources: Source[]): Block {
  // The group key in the column's name keeps apart a parameter asked for twice, say raw and by
  // day: raw_0_x and aggregate_86400_x.
  const columns = sources.flatMap((source) =>
    source.parameters.map((parameter) => ({
      dataIndex: `${source.key}_${parameter.key}`,
      title: displayName(parameter),
    })),
  );
  // Each line starts out with dashes, so a column whose source has no row at that time is still
  // filled.
  const empty = Object.fromEntries(columns.map(({ dataIndex }) => [dataIndex, DASH]));
  // Keyed by the time itself, not by its text: two moments of one day stay two lines even if both
  // show only the date.
  const records = new Map<number, ReportRecord>();
  for (const { key: group, parameters, rows, attributes, period } of sources) {
    for (const row of rows) {
      // A period of 3600, or 0 for raw data, shows seconds; 86400 shows the date alone. Where
      // sources share a time, the first one's text stays.
      const time = formatTime(row.time, period < 86_400 ? SECONDS : "DD MMM YYYY");
      const record: ReportRecord = records.get(row.time) ?? { ...empty, time };
      for (const { key } of parameters) {
        record[`${group}_${key}`] = readingText(key, readingOf(row, key, attributes[attributes.length - 1]));
      }
      records.set(row.time, record);
    }
  }
  const newestFirst = [...records].sort(([one], [other]) => other - one).map(([, record]) => record);
  return table([{ dataIndex: "time", title: "Date & Time" }, ...columns], newestFirst, pages);
}

/**
 * A summary without `columns` gets the table of averages and extremes; only "value" asks for
 * totals.
 */
function tableOf({ value, columns }: TableView, sources: Source[]): Block {
  if (value === "detailed_table") return detailedTable(sources);
  if (columns === "value") return summaryTable(sources.flatMap(totalsOf), ["Parameters", "Values"]);
  const titles = columnsOf<ReturnType<typeof extremesOf>[number]>({
    parameters: "Parameters",
    avg: "Avg",
    min: "Min",
    min_at: "Min At",
    max: "Max",
    max_at: "Max At",
  });
  return table(titles, sources.flatMap(extremesOf), pages);
}

/**
 * "thing::name" reads the field `name` of the thing; any other source reads its details. Static
 * and dynamic text make a line each, both with the name in front.
 */
function textOf({ name, weight, value }: TextView, thing: Thing): Block {
  const [source, field = ""] = value.dynamic?.split("::") ?? [];
  const fields = (source === "thing" ? thing : thing.thing_details) as
    | Record<string, string | number>
    | undefined;
  // A missing, empty or zero field shows a dash. Without a dynamic value `source` is undefined,
  // and the filter drops the entry.
  const texts = [value.static, source && (fields?.[field] || DASH)].filter(Boolean);
  const all = texts.map((text) => (name ? `${name}: ${text}` : String(text)));
  return weight === "bold" ? all.flatMap((line) => heading(line)) : lines(all);
}

export function predefinedReportJob({
  items,
  things,
  replies,
}: PredefinedReportInput): PredefinedThingReport[] {
  // Grouped once for all things, so the loop below only looks its rows up.
  const rowsOfThings = mapValues(replies, (rows) => groupByThing(rows));
  return things.map((thing) => {
    const views = items.flatMap((item) => {
      // Groups are made anew for one item. The key depends only on type and period, so it matches
      // the reply, though that may hold parameters of other items; `group.params` narrows them to
      // this item's.
      const sources = requestGroups([item]).map((group) => ({
        ...group,
        thing,
        parameters: parametersOf(thing, group.params),
        rows: oldestFirst(rowsOfThings[group.key]?.get(thing.id)),
      }));
      return item.view.map((view) => ({
        isTable: view.type === "Table",
        block: view.type === "Table" ? tableOf(view, sources) : textOf(view, thing),
      }));
    });
    return {
      id: thing.id,
      name: thing.name,
      screen: views.map(({ block }) => block),
      file: views.filter(({ isTable }) => isTable).map(({ block }) => block),
    };
  });
}
