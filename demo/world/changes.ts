import { isEqual, pickBy } from "es-toolkit";
import type { Thing, ThingAttributes, ThingInfo } from "@/data/records";
import { analysersOf } from "./analysers";
import type { Asset } from "./asset";

/** What people changed of things, until the platform stops. Each field replaces the former one as a whole. */
const changes = new Map<number, Partial<ThingInfo>>();
const removed = new Set<number>();

/** What a machine said of itself when its attributes were replaced. */
const saidThen = new Map<number, ThingAttributes>();

export function changeThing(asset: Asset, change: Partial<ThingInfo>) {
  changes.set(asset.id, { ...changes.get(asset.id), ...change });
  if (change.thing_details) saidThen.set(asset.id, { ...analysersOf(asset), ...asset.details() });
}

export const changesOf = (id: number) => changes.get(id);

export const removeThing = (id: number) => removed.add(id);
export const isRemoved = ({ id }: { id: number }) => removed.has(id);

/** The name that somebody gave a thing, if anybody did. */
export const changedNameOf = (id: number) => changes.get(id)?.name;

/** A thing as the lists have it. */
export function withChanges(thing: Thing): Thing {
  const change = changes.get(thing.id);
  if (!change) return thing;
  const { configurations, parameter_details: _catalogue, thing_details, ...own } = change;
  const changed: Thing = { ...thing, ...own };
  if (thing.thing_details && thing_details) {
    // Remote commands go on changing single attributes.
    const then = saidThen.get(thing.id);
    const since = pickBy(thing.thing_details, (value, key) => !isEqual(value, then?.[key]));
    changed.thing_details = { ...thing_details, ...since };
  }
  if (thing.parameters && configurations) {
    const recorded = configurations
      .flatMap(({ parameters = [] }) => parameters)
      .filter(({ is_active, source, destination_key }) => {
        return is_active !== 0 || source === "derived_optional" || ["lat", "long"].includes(destination_key);
      });
    const keys = new Set(recorded.map(({ destination_key }) => destination_key));
    changed.parameters = thing.parameters.filter(({ key }) => keys.has(key));
  }
  return changed;
}
