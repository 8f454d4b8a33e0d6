import { ThingCategoryId as Category, type MissionsReply } from "@/data/records";
import { startOf } from "@/data/time";
import type { Asset } from "../world/asset";
import { DAY, dayOf, startOfDay } from "../world/calendar";
import { runsBegunIn } from "../world/missions";
import { aggregate } from "../world/rows";

const deliverers: number[] = [Category.fuelDispenser, Category.beacon];

type Deliveries = Pick<NonNullable<MissionsReply["response"]>, "summary" | "trend">;

/** What the platform adds to the missions of dispensers and beacons. */
export function deliveriesOf(assets: Asset[], from: number, upto: number, now: number): Deliveries {
  if (assets.length === 0 || !assets.every(({ category }) => deliverers.includes(category))) return {};
  const zone = assets[0]!.customer.timezone;
  const today = startOfDay(zone, dayOf(zone, now));
  const month = startOf("month", now, zone);
  const dispensed = (start: number, end = now) =>
    assets.reduce((total, asset) => total + (aggregate(asset, "volm", start, end, ["sum"]).sum ?? 0), 0);
  const transactions = (start: number, end = now) => runsBegunIn(assets, start, end).length;

  const trend = [];
  for (let time = startOfDay(zone, dayOf(zone, from)); time < Math.min(upto, now); time += DAY) {
    const end = Math.min(time + DAY, now);
    trend.push({
      time,
      parameter_values: { volm: { sum: dispensed(time, end) }, task_count: transactions(time, end) },
    });
  }
  return {
    summary: {
      today_dispensed_volume: dispensed(today),
      this_month_dispensed_volume: dispensed(month),
      total_dispensed_volume: dispensed(Math.min(...assets.map(({ commissioned }) => commissioned))),
      today_transaction: transactions(today),
      this_month_transaction: transactions(month),
    },
    trend,
  };
}
