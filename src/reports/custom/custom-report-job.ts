import { maxBy, minBy } from "es-toolkit";
import {
  AggregationPeriod,
  type Thing,
  ThingCategoryId,
  type ThingDataRow,
  type ThingParameter,
  type TimeFormat,
} from "@/data/records";
import { groupByThing } from "@/data/series/points";
import { formatTimeByPreference, now } from "@/data/time";
import type { ChartData, ReportRecord } from "@/kit/report/description";
import { plainUnit } from "@/kit/text/plain-unit";
import { categoryInfoItemsOf, machineInfoOf } from "../figures/machine-info";
import { columnsOf, type Section } from "../framework/builder";
import { displayName } from "./catalogue";
import { type ChartSource, chartsOf, slotPoints } from "./charts";
import { type CustomReportOptions, keysOfThing, type TableType, tableTitles } from "./options";
import {
  attributeOf,
  meanOf,
  oldestFirst,
  parametersOf,
  type Reading,
  readingOf,
  readingsOf,
  readingText,
  RUN_TIME,
  sumsOf,
  totalOf,
} from "./readings";

export interface CustomReportInput {
  things: Thing[];
  options: CustomReportOptions;
  rows: ThingDataRow[];
  time_format: TimeFormat;
  makeNames: Record<string, string>;
  /** "Hrs" or "SMU". */
  hoursUnit: string;
}

/** What the report says of one thing, on screen and in files. */
export interface ThingReport {
  id: number;
  name: string;
  info: string[];
  /** Totals have one table, without a title. */
  tables: (Pick<Section, "columns" | "rows"> & { title?: string })[];
  charts: ChartData[];
}

function infoOf(thing: Thing, { makeNames, hoursUnit }: CustomReportInput): string[] {
  const own = categoryInfoItemsOf(thing);
  const usual = [
    { key: "make", label: "Make" },
    { key: "model", label: "Model" },
  ];
  const hours = { key: "lifetime_runhour", label: "Lifetime Runhour" };
  const items = own.length > 0 ? own : usual;
  const make = makeNames[thing.thing_details?.make ?? ""];
  return machineInfoOf(
    make ? { ...thing, thing_details: { ...thing.thing_details, make } } : thing,
    thing.category === ThingCategoryId.generator
      ? [...items.filter(({ key }) => key !== hours.key), hours]
      : items,
    hoursUnit,
  );
}

const unitText = ({ unit }: ThingParameter) => (unit ? ` (${plainUnit(unit)})` : "");
/** The same, but for a run time how to read it. */
const formText = (parameter: ThingParameter) =>
  parameter.key === RUN_TIME && parameter.unit ? " (HH:mm:ss)" : unitText(parameter);

function totalsTable({ thing, parameters, rows }: ChartSource) {
  const totals = parameters.map(({ key }) => {
    const total = totalOf(sumsOf(thing, rows, key));
    return [key, total ? readingText(key, total) : "NA"] as const;
  });
  return {
    columns: parameters.map((parameter) => ({
      dataIndex: parameter.key,
      title: displayName(parameter) + unitText(parameter),
    })),
    rows: [Object.fromEntries(totals)],
  };
}

/** How much of the data came, in percent. */
const AVAILABILITY = "data_availability";

/** An interval without a row: none of its data came, once it is over and there was a subscription. */
const isSilent = ({ thing, options }: ChartSource, began: number) =>
  began >= (thing.subscription_start_time ?? 0) && began + options.tinterval <= now();

const availabilityOf = (source: ChartSource, attribute: "avg" | "min" | "max"): Reading[] =>
  slotPoints(source, AVAILABILITY, attribute)
    .filter(([time, value]) => value !== null || isSilent(source, time / 1000))
    .map(([time, value]) => ({ time: time / 1000, value: value ?? 0 }));

function averageOf(key: string, readings: Reading[], isRaw: boolean) {
  // A mean of degrees is no direction of the wind, and one of raw availability would leave out every silence.
  if (readings.length === 0 || key === "wdir" || (isRaw && key === AVAILABILITY)) return undefined;
  // The hours in which a machine stands would hide how it runs.
  return meanOf(key === AVAILABILITY ? readings : readings.filter(({ value }) => value !== 0));
}

function summaryTable(source: ChartSource) {
  const { parameters, rows, time_format } = source;
  const isRaw = source.options.dtype === "raw";
  const timeOf = (reading?: Reading) =>
    reading?.time ? formatTimeByPreference(time_format, reading.time, "DD MMM YYYY, HH:mm") : "NA";
  const entryOf = (parameter: ThingParameter) => {
    const { key } = parameter;
    const read = (attribute: "avg" | "min" | "max") =>
      key === AVAILABILITY && !isRaw
        ? availabilityOf(source, attribute)
        : readingsOf(rows, key, attributeOf(key, attribute));
    const write = (value?: number) => readingText(key, value);
    const lowest = minBy(read("min"), ({ value }) => value);
    const highest = maxBy(read("max"), ({ value }) => value);
    return {
      parameter: displayName(parameter) + formText(parameter),
      avg: write(averageOf(key, read("avg"), isRaw)),
      min: write(lowest?.value),
      minAt: timeOf(lowest),
      max: write(highest?.value),
      maxAt: timeOf(highest),
    };
  };
  const columns = columnsOf<ReturnType<typeof entryOf>>({
    parameter: "Parameter",
    avg: "Avg",
    min: "Min",
    minAt: "Min at.",
    max: "Max",
    maxAt: "Max at.",
  });
  return { title: tableTitles.summary_table, columns, rows: parameters.map(entryOf) };
}

function detailTitle(parameter: ThingParameter) {
  const name = parameter.key === "calculated_energy" ? "Energy" : displayName(parameter);
  return name + formText(parameter);
}

function detailedTable({ parameters, rows, options: { dtype, tinterval }, time_format }: ChartSource) {
  const write = (at: number, pattern: string) => formatTimeByPreference(time_format, at, pattern);
  const timeOf = (at: number) => {
    if (dtype === "raw") return write(at, "DD MMM YYYY, HH:mm:ss");
    if (tinterval >= AggregationPeriod.day) return formatTimeByPreference(undefined, at, "DD MMM YYYY");
    return `${write(at, "DD MMM, HH:mm")} - ${write(at + tinterval, "DD MMM YYYY , HH:mm")}`;
  };
  const recordOf = (row: ThingDataRow) => {
    const record: ReportRecord = { time: timeOf(row.time) };
    for (const { key } of parameters)
      record[key] = readingText(key, readingOf(row, key, attributeOf(key, "avg")));
    return record;
  };
  const pattern = dtype === "raw" ? "DD MMM YYYY, HH:mm:ss" : "DD MMM, HH:mm - DD MMM YYYY, HH:mm";
  return {
    title: tableTitles.detailed_table,
    columns: [
      { dataIndex: "time", title: `Date & time (${pattern})` },
      ...parameters.map((parameter) => ({ dataIndex: parameter.key, title: detailTitle(parameter) })),
    ],
    rows: rows.map(recordOf).reverse(),
  };
}

function tablesOf(source: ChartSource): ThingReport["tables"] {
  const { dtype, table_type } = source.options;
  if (dtype === "cumulative") return [totalsTable(source)];
  const isAsked = (type: TableType) => table_type?.includes(type) ?? true;
  return [
    ...(isAsked("summary_table") ? [summaryTable(source)] : []),
    ...(isAsked("detailed_table") ? [detailedTable(source)] : []),
  ];
}

/** In the order of the things. */
export function customReportJob(input: CustomReportInput): ThingReport[] {
  const { things, options, time_format } = input;
  const rowsOfThings = groupByThing(input.rows);
  return things.map((thing) => {
    const parameters = parametersOf(thing, keysOfThing(options, thing.id));
    const source = { thing, parameters, rows: oldestFirst(rowsOfThings.get(thing.id)), options, time_format };
    return {
      id: thing.id,
      name: thing.name,
      info: infoOf(thing, input),
      tables: tablesOf(source),
      charts: options.dtype !== "cumulative" && options.r_view.includes("graph") ? chartsOf(source) : [],
    };
  });
}
