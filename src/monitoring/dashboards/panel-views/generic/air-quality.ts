import { getAqiParameters } from "@/data/air-quality";
import { isPellmoraThing } from "@/data/categories";
import type { ClientApplication } from "@/data/requests/endpoint";
import { numberOf } from "@/data/lenient";
import { getThingRows } from "@/data/live";
import { AggregationPeriod, type AggregateValues, type Thing } from "@/data/records";
import { endOf, startOf } from "@/data/time";

const DAY = 86_400;

/** The index of the newest hour, by thing: for the brand's stations, which show it. */
export async function fetchHourlyAqi(
  ids: ClientApplication,
  things: readonly Thing[],
  vendor_id: number | undefined,
): Promise<Partial<Record<number, number>>> {
  const stations = things.filter(
    (thing) => isPellmoraThing(thing.category, vendor_id) && getAqiParameters(thing).length > 0,
  );
  if (stations.length === 0) return {};
  const rows = await getThingRows(
    ids,
    stations.map(({ id }) => id),
    [startOf("hour") - DAY, endOf("hour")],
    AggregationPeriod.hour,
    ["aqi"],
    ["value"],
  );
  const newest: Partial<Record<number, number>> = {};
  for (const { thing_id, parameter_values } of [...(rows ?? [])].sort(
    (one, other) => one.time - other.time,
  )) {
    const aqi = numberOf((parameter_values["aqi"] as AggregateValues | undefined)?.value);
    newest[thing_id] = aqi >= 0 ? aqi : undefined;
  }
  return newest;
}
