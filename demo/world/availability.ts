import type { DataAvailability } from "@/data/records";
import type { Asset } from "./asset";
import { periodStarts } from "./calendar";
import { now } from "./clock";
import { random, round } from "./noise";

/** Percent of a period's data that arrived: nearly all, less around an outage, none in silence. */
function availabilityOf(asset: Asset, from: number, upto: number): number {
  const end = Math.min(upto, now());
  if (end <= from) return 0;
  const missing = asset.connection
    .outages(from, end)
    .reduce((total, outage) => total + Math.min(outage.end, end) - Math.max(outage.start, from), 0);
  const usual = 97 + 3 * random(asset.id, Math.floor(from / 3600), 81);
  return round(usual * (1 - missing / (end - from)), 1);
}

export const availabilityRows = (
  asset: Asset,
  period: number,
  from: number,
  upto: number,
): DataAvailability[] =>
  periodStarts(asset.customer.timezone, period, from, Math.min(upto, now())).map((timestamp) => {
    const data_availability = availabilityOf(asset, timestamp, timestamp + period);
    return { timestamp, data_availability, online_percentage: data_availability };
  });
