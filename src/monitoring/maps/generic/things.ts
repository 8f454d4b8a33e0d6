import { isPellmoraThing } from "@/data/categories";
import { getAqiStatus } from "@/data/air-quality";
import { mapColours as colours, mapIconsOf } from "@/data/categories/pins";
import { findByThing, type LatestRow } from "@/data/live";
import { RunStatus, type Thing, type ThingCategory } from "@/data/records";
import type { LegendEntry } from "@/kit/maps/MapLegend";
import { colourPin, legendEntry } from "@/kit/maps/pictures";
import { aqiBands } from "../../pieces/aqi-bands";
import { assetOf, type Asset } from "../../pieces/assets/assets";
import { isRunning } from "../map-things";

/** The air-quality index of the newest hour, by thing. */
export type HourlyAqi = Partial<Record<number, number>>;

/** A thing of a kind that the application doesn't know still is somewhere, and connected or not. */
const unknownCategory: ThingCategory = { id: 0, name: "", status_options: ["Online", "Offline"] };

export function assetsOf(
  things: readonly Thing[],
  categories: readonly ThingCategory[] | undefined,
  rows: readonly LatestRow[],
): Asset[] {
  const known = new Map(categories?.map((category) => [category.id, category]));
  return things.flatMap((thing) => {
    const row = findByThing(rows, thing.id);
    return row ? assetOf(thing, row, known.get(thing.category) ?? unknownCategory) : [];
  });
}

function mapOf({ category }: Asset) {
  const map = category.pages?.map;
  return typeof map === "object" ? map : undefined;
}

export const isMoving = (asset: Asset) =>
  isRunning(asset) && Boolean(mapOf(asset)?.status_options?.includes("Moving"));

export function iconOf(
  asset: Asset,
  vendor_id: number | undefined,
  hourlyAqi: HourlyAqi,
): string | undefined {
  const { thing, on_off_moving_status: status } = asset;
  const state = status === RunStatus.notConnected ? "offline" : isRunning(asset) ? "online" : "switch_off";
  if (isPellmoraThing(thing.category, vendor_id)) {
    const aqi = hourlyAqi[thing.id];
    const colour = state === "offline" || aqi === undefined ? colours.offline : getAqiStatus(aqi).color;
    return colourPin(colour.slice(1), thing.category, state === "offline" ? "notConnected" : undefined);
  }
  const icons =
    mapOf(asset)?.map_icons ?? mapIconsOf(thing.category, asset.status_options.includes("Stopped"));
  return icons[state];
}

/** What the pins mean, of the states that the filter offers. */
export const legendOf = (states: readonly string[]): LegendEntry[] => [
  legendEntry(states.includes("Running") ? "Running/Online" : "Online", "running", colours.online),
  ...(states.includes("Stopped") ? [legendEntry("Stopped", "stopped", colours.switch_off)] : []),
  legendEntry("Offline", "notConnected", colours.offline),
];

export const aqiLegend: LegendEntry[] = aqiBands.map(({ status, color }) => ({ name: status, color }));
