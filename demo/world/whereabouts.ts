import { placeAt } from "../places";
import type { Asset } from "./asset";

const addresses = new Map<number, string>();

export function addressOf({ id, latitude, longitude }: Asset): string {
  let address = addresses.get(id);
  if (address === undefined) addresses.set(id, (address = placeAt(latitude, longitude).address));
  return address;
}

const positionKeys = ["lat", "long"];

/** Vehicles are where they were when they last reported. */
export function positionOf(asset: Asset, time: number) {
  const [latitude, longitude] = asset.behaviour.values(positionKeys, time);
  return typeof latitude === "number" && typeof longitude === "number"
    ? { latitude, longitude }
    : { latitude: asset.latitude, longitude: asset.longitude };
}

export function addressAt(asset: Asset, time: number): string {
  const { latitude, longitude } = positionOf(asset, time);
  const isAtHome = Math.hypot(latitude - asset.latitude, longitude - asset.longitude) < 0.001;
  return isAtHome ? addressOf(asset) : placeAt(latitude, longitude).address;
}
