import { sumBy } from "es-toolkit";
import { type Day, type DayRows, daysOfThings, litresAt } from "@/data/days";
import { decimals } from "@/data/days/texts";
import type { Thing } from "@/data/records";
import type { Column, ReportBuilder } from "../../framework/builder";
import { type Chamber, chambersOf, flowsOf, flowTotalCells, flowTotalColumns } from "./chambers";

const moments = [
  { key: "start", title: "Start", total: "Total Start Volume (L)", reading: "first" },
  { key: "end", title: "End", total: "Total End Volume (L)", reading: "last" },
] as const;

const columnsFor = (chambers: Chamber[]): Column[] => [
  { dataIndex: "date", title: "Date" },
  ...moments.flatMap(({ key, title, total }) => [
    ...chambers.map(({ level, name }) => ({ dataIndex: `${key}_${level}`, title: `${title} ${name} (L)` })),
    ...(chambers.length > 1 ? [{ dataIndex: `total_${key}_volume`, title: total }] : []),
  ]),
  ...(chambers.length > 0 ? flowTotalColumns : []),
];

function rowOf({ date, values }: Day, truck: Thing, chambers: Chamber[]) {
  const row: Record<string, string> = { date, ...flowTotalCells(flowsOf(values, chambers)) };
  for (const { key, reading } of moments) {
    const volumeOf = ({ level, capacity }: Chamber) =>
      litresAt(values[reading](level) || undefined, truck, capacity);
    for (const chamber of chambers) row[`${key}_${chamber.level}`] = decimals(volumeOf(chamber));
    row[`total_${key}_volume`] = decimals(sumBy(chambers, (chamber) => volumeOf(chamber) ?? 0));
  }
  return row;
}

/** What the chambers of tanker trucks held at the start and at the end of every day. */
export const tankerDays: ReportBuilder<DayRows> = {
  name: "tanker days",
  build(rows, trucks, { range, onlyRunDays }) {
    const daysOf = daysOfThings(rows, range, { onlyRunDays });
    return trucks.map((truck) => {
      const chambers = chambersOf(truck);
      return {
        thing: truck,
        columns: columnsFor(chambers),
        rows: daysOf(truck.id).map((day) => rowOf(day, truck, chambers)),
      };
    });
  },
};
