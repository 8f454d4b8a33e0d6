import { uniq } from "es-toolkit";
import { parameterOf } from "@/data/generator-figures";
import { listOf, wholeOf } from "@/data/lenient";
import type { AnalyserPart, ServiceTicket, StationAttributes, Thing, ThingCategory } from "@/data/records";
import { formatTime, type TimeRange } from "@/data/time";
import { readFilter } from "@/kit/filters/address";
import type { GenericFilterItem } from "@/kit/filters/GenericFilter";
import { asFilterOption, fits } from "@/kit/filters/items";
import { plainText } from "@/kit/text/markup";
import type { Tone } from "@/kit/text/StateTag";

/** By code. */
export const CalibrationStatus: readonly { label: string; tone: Tone }[] = [
  { label: "Pending", tone: "warning" },
  { label: "Successful", tone: "good" },
  { label: "Failed", tone: "bad" },
  { label: "Cancelled", tone: "neutral" },
  { label: "Ongoing", tone: "information" },
];

export const setupOf = (thing: Thing | undefined) => (thing?.thing_details ?? {}) as StationAttributes;

export const analysersOf = (thing: Thing | undefined): AnalyserPart[] => listOf(setupOf(thing).parts);

export const parameterNames = (thing: Thing | undefined, keys: readonly string[] | undefined): string[] =>
  listOf(keys)
    .flatMap((key) => parameterOf(thing, key)?.name ?? [])
    .map(plainText);

/** Dust is not calibrated with a gas. */
const particulates = ["pm", "pm2.5", "pm10"];

export const gasesOf = (part: AnalyserPart | undefined) =>
  listOf(part?.parameters_measured).filter((key) => !particulates.includes(key));

export const minutesText = (seconds: number) =>
  [Math.floor(seconds / 60), Math.floor(seconds % 60)].map((part) => String(part).padStart(2, "0")).join(":");

const filterNames = ["category", "thing_id", "status"] as const;

export type CalibrationFilter = Partial<Record<(typeof filterNames)[number], number>>;

export const filterIn = (search: string): CalibrationFilter =>
  Object.fromEntries(
    filterNames
      .map((name) => [name, wholeOf(readFilter(search, name))])
      .filter(([, value]) => !Number.isNaN(value)),
  );

export interface CalibrationRow {
  id: number;
  time: string;
  duration: string;
  calibration: string;
  thing: string;
  parameter: string;
  status?: (typeof CalibrationStatus)[number];
}

export function tableData(
  calibrations: readonly ServiceTicket[],
  things: readonly Thing[],
  { category, thing_id, status }: CalibrationFilter,
  [from, upto]: TimeRange,
): CalibrationRow[] {
  const thingsById = new Map(things.map((thing) => [thing.id, thing]));
  return calibrations.flatMap(({ id, entity_id, generated_at = 0, ticket_data, status: code }) => {
    const thing = thingsById.get(Number(entity_id));
    const isKept = fits(category, thing?.category) && fits(thing_id, entity_id) && fits(status, code);
    if (!isKept || generated_at < from || generated_at > upto) return [];
    const { type, duration = 0, param } = ticket_data ?? {};
    return {
      id,
      time: formatTime(generated_at, "DD MMM YYYY, HH:mm:ss"),
      duration: type !== "schedule" && duration > 0 ? minutesText(duration) : "-",
      calibration: type || "-",
      thing: thing?.name ?? "",
      parameter: parameterNames(thing, param).join(", "),
      status: CalibrationStatus[wholeOf(code)],
    };
  });
}

export function filterOption(
  things: readonly Thing[],
  categories: readonly ThingCategory[],
  filter: CalibrationFilter,
): GenericFilterItem[] {
  const item = (
    url_name: keyof CalibrationFilter,
    placeholder: string,
    optionData: GenericFilterItem["optionData"],
  ) => ({
    url_name,
    placeholder,
    optionData,
    selectValue: filter[url_name],
    clears: filterNames.slice(filterNames.indexOf(url_name) + 1),
    allowClear: true,
    is_outside_filter_drawer: true,
  });
  const categoryOptions = uniq(things.map(({ category }) => category)).map((value) => ({
    value,
    title: categories.find(({ id }) => id === value)?.name ?? "",
  }));
  const ofCategory = things.filter(({ category }) => fits(filter.category, category));
  return [
    item("category", "Select Thing Category", categoryOptions),
    item("thing_id", "Select Thing", ofCategory.map(asFilterOption)),
    item(
      "status",
      "Select Status",
      CalibrationStatus.map(({ label }, value) => ({ value, title: label })),
    ),
  ];
}
