import { sumBy } from "es-toolkit";
import { listOf, numberOf } from "@/data/lenient";
import type { DeviceErrorSummary } from "@/data/records";
import { ALL, type TagConfig, type TagSelection } from "@/kit/filters/tag-filter";

/** `tint` stands behind text, `colour` fills the pie. The last class takes every other id. */
const errorClasses = [
  { id: 2, name: "Network", key: "Network_errors", tint: "#A9D9F7", colour: "#E20F00" },
  { id: 1, name: "Power", key: "Power_errors", tint: "#FBC7AC", colour: "#D57A00" },
  { id: 3, name: "Sensor", key: "Sensor_errors", tint: "#EECD96", colour: "#0E8B49" },
  { id: undefined, name: "Other", key: "Other_errors", tint: "#A1D7DD", colour: "#148CC6" },
] as const;
type ErrorClass = (typeof errorClasses)[number];

export const classOf = (error_type: unknown): ErrorClass =>
  errorClasses.find(({ id }) => id === Number(error_type)) ?? errorClasses[3];

export const classWord = (error_type: unknown) => `${classOf(error_type).name} Error`;

export type ClassSummary = ErrorClass & { total: number; chart: { name: string; value: number }[] };

const countOf = (value: unknown) => Math.trunc(numberOf(value)) || 0;

/** Always all four classes, in the order in which they are shown. */
export function summaryOf(error_cumulative: DeviceErrorSummary | undefined): ClassSummary[] {
  const entries = Object.entries(error_cumulative ?? {});
  return errorClasses.map((errorClass) => {
    const own = listOf(entries.filter(([id]) => classOf(id) === errorClass).map(([, summary]) => summary));
    return {
      ...errorClass,
      total: sumBy(own, ({ total }) => countOf(total)),
      chart: own
        .flatMap(({ chart }) => listOf(chart))
        .map(({ name, value }) => ({ name, value: countOf(value) })),
    };
  });
}

export const filterConfigOf = (summary: readonly ClassSummary[]): TagConfig =>
  Object.fromEntries(
    summary.map(({ name: className, key, tint, total, chart }) => [
      `${className} Errors (${total})`,
      {
        key,
        type: key,
        color: tint,
        select_arr: chart.map(({ name, value }) => ({ id: name, name: `${name} (${value})` })),
      },
    ]),
  );

const namesIn = (summary: readonly ClassSummary[], classKey: string) =>
  summary.find(({ key }) => key === classKey)?.chart.map(({ name }) => name) ?? [];

/** What another window leaves of a filter. A class with nothing left goes: it would filter without a tag. */
export const reducedFilter = (filter: TagSelection, summary: readonly ClassSummary[]): TagSelection =>
  Object.fromEntries(
    Object.entries(filter).flatMap(([key, names]) => {
      const known = namesIn(summary, key);
      const left = names.filter((name) => name === ALL || known.includes(String(name)));
      return left.length > 0 ? [[key, left]] : [];
    }),
  );

/** The errors that a filter lets through; nothing where it lets through all. */
export function namesOf(filter: TagSelection, summary: readonly ClassSummary[]): string[] | undefined {
  const chosen = Object.entries(filter);
  if (chosen.length === 0) return undefined;
  return chosen.flatMap(([key, own]) =>
    own.length === 1 && own[0] === ALL ? namesIn(summary, key) : own.map(String),
  );
}
