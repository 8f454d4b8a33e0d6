import { groupBy, mapValues, sum, uniq } from "es-toolkit";
import { CustomerSpecificIds } from "@/data/access";
import { sumOfKnown } from "@/data/days";
import { getThingRows } from "@/data/live";
import { AggregationPeriod, type ThingDataRow } from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";
import { addTime, daysOf, endOf, formatTime, lastDays, now, startOf, type TimeRange } from "@/data/time";
import { assetKeys, kilowattHoursOf, mainsKeys } from "../meters";

export type Grouping = "daily" | "monthly";

/** What the warehouse took from its generator and from the mains, in kWh; null where nothing is known. */
export interface Consumption {
  labels: string[];
  dg: (number | null)[];
  mains: (number | null)[];
  total: { dg: number; mains: number };
}

const { generator, mainMeter } = CustomerSpecificIds.warehouse;

export const siteSectionFromUptoTime = (grouping: Grouping): TimeRange =>
  grouping === "daily" ? lastDays(30) : [startOf("day", addTime(now(), -12, "month")), endOf("day")];

export function siteDataFunc(
  rows: readonly ThingDataRow[],
  window: TimeRange,
  grouping: Grouping,
): Consumption {
  const labelOf = (time: number) => formatTime(time, grouping === "daily" ? "DD MMM" : "MMM YYYY");
  const labels = uniq(daysOf(window).map(labelOf));
  const sourceOf = (thing_id: number, key: string) => {
    const own = rows.filter((row) => row.thing_id === thing_id);
    const sums = mapValues(
      groupBy(own, ({ time }) => labelOf(time)),
      (group) => sumOfKnown(group.map((row) => kilowattHoursOf(row, key))),
    );
    // A day without energy is a gap among the columns.
    const values = labels.map((label) =>
      grouping === "daily" ? sums[label] || null : (sums[label] ?? null),
    );
    return { values, total: sum(values.map((value) => value ?? 0)) };
  };
  const dg = sourceOf(generator, assetKeys.energy);
  const mains = sourceOf(mainMeter, mainsKeys.energy);
  return { labels, dg: dg.values, mains: mains.values, total: { dg: dg.total, mains: mains.total } };
}

export async function loadConsumption(ids: ClientApplication, grouping: Grouping) {
  const window = siteSectionFromUptoTime(grouping);
  const keys = [assetKeys.energy, mainsKeys.energy];
  const rows = await getThingRows(ids, [mainMeter, generator], window, AggregationPeriod.day, keys, ["sum"]);
  return siteDataFunc(rows, window, grouping);
}
