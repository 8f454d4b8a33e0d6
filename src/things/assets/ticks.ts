import { difference, sum } from "es-toolkit";
import { listOf } from "@/data/lenient";
import type { ParameterEntry, SystemConfiguration, ThingInfo } from "@/data/records";
import {
  type ByGroup,
  byGroup,
  type Catalogue,
  derivedFrom,
  type Group,
  keysOf,
  knownKeys,
  listCheckedParams,
  plainEntryOf,
} from "../shared/catalogue";
import { configurationsOf, deviceIdsOf, isActive } from "../shared/configurations";

/** Which device provides which parameters, by device id. A device has an entry from its first tick on. */
export type Ticks = Record<number, ByGroup<string[]>>;

type Configured = Pick<ThingInfo, "configurations">;

const ticksOf = (thing: Configured, catalogue: Catalogue): Ticks =>
  Object.fromEntries(
    deviceIdsOf(thing).map((device) => {
      const entries = configurationsOf(thing, device).flatMap(({ parameters }) => listOf(parameters));
      return [device, knownKeys(catalogue, () => keysOf(entries.filter(isActive)))];
    }),
  );

export const tickedElsewhere = (ticks: Ticks, device: number, group: Group) =>
  Object.entries(ticks).flatMap(([id, own]) => (Number(id) === device ? [] : own[group]));

const withKeys = (ticks: Ticks, device: number, group: Group, keys: string[]): Ticks => ({
  ...ticks,
  [device]: { ...(ticks[device] ?? byGroup(() => [])), [group]: keys },
});

export function handleCheckParams(ticks: Ticks, device: number, group: Group, keys: string[]) {
  const own = ticks[device]?.[group] ?? [];
  const missing = difference(keys, own);
  return withKeys(ticks, device, group, missing.length > 0 ? [...own, ...missing] : difference(own, keys));
}

export function checkSelectAllCheckBox(ticks: Ticks, group: Group, catalogue: Catalogue) {
  const count = sum(Object.values(ticks).map((own) => own[group].length));
  return count > 0 && count >= catalogue[group].length;
}

/** Takes what is free; when nothing is, gives this device's back. */
export function handleSelectAll(ticks: Ticks, device: number, group: Group, catalogue: Catalogue) {
  const free = difference(keysOf(catalogue[group]), tickedElsewhere(ticks, device, group));
  return withKeys(ticks, device, group, checkSelectAllCheckBox(ticks, group, catalogue) ? [] : free);
}

/** The derived parameters whose inputs are all ticked, each with the device that provides its first. */
export function checkAllDerviredParams(ticks: Ticks, catalogue: Catalogue) {
  const devices = Object.keys(ticks)
    .map(Number)
    .sort((one, other) => one - other);
  const general = Object.values(ticks).flatMap((own) => own.general);
  if (devices.length === 0 || catalogue.general.length === 0) return [];
  // One without inputs qualifies even where nothing is ticked.
  return derivedFrom(catalogue, [...general, ""]).map(({ destination_key: key, derived_from }) => {
    const [first] = [derived_from ?? []].flat();
    return { key, device: devices.find((id) => !first || ticks[id]!.general.includes(first))! };
  });
}

export interface DeviceChoice {
  /** In the order of picking. */
  devices: number[];
  ticks: Ticks;
  catalogue: Catalogue;
}

/** A device that is picked again has its stored ticks again, but for those that another one has by now. */
export function withDevice(choice: DeviceChoice, device: number, stored?: DeviceChoice) {
  const { devices, ticks, catalogue } = choice;
  const former = stored?.ticks[device];
  const own = knownKeys(catalogue, (group) =>
    difference(former?.[group] ?? [], tickedElsewhere(ticks, device, group)),
  );
  return { devices: [...devices, device], ticks: former ? { ...ticks, [device]: own } : ticks };
}

export const choiceOf = (thing: Configured, catalogue: Catalogue): DeviceChoice => ({
  devices: deviceIdsOf(thing),
  ticks: ticksOf(thing, catalogue),
  catalogue,
});

export const tickedOn = ({ ticks }: DeviceChoice, device: number) =>
  ticks[device] ? listCheckedParams(ticks[device]) : [];

/**
 * The stored configurations with only what was ticked or unticked since `before` changed, then those
 * of new devices. An unticked entry stays, switched off: it knows where the device finds its value.
 */
export function configurationsFor(
  stored: Configured,
  before: DeviceChoice,
  after: DeviceChoice,
): SystemConfiguration[] {
  const derived = checkAllDerviredParams(after.ticks, after.catalogue);
  const wasDerived = checkAllDerviredParams(before.ticks, before.catalogue).map(({ key }) => key);
  const underived = difference(
    wasDerived,
    derived.map(({ key }) => key),
  );
  // What the thing could have had calculated all the time, and never had, no other change brings.
  const recorded = listOf(stored.configurations).flatMap(({ parameters }) =>
    keysOf(listOf(parameters).filter(isActive)),
  );
  const unwanted = difference(wasDerived, recorded);
  const kept = listOf(stored.configurations)
    .filter(
      ({ source_id }) =>
        !before.devices.includes(Number(source_id)) || after.devices.includes(Number(source_id)),
    )
    .map((configuration) => {
      const [was, is] = [before, after].map((choice) => tickedOn(choice, Number(configuration.source_id)));
      const parameters = listOf(configuration.parameters)
        .filter(({ destination_key }) => !underived.includes(destination_key))
        .map((entry) => {
          const [wasTicked, isTicked] = [was!, is!].map((keys) => keys.includes(entry.destination_key));
          return wasTicked === isTicked ? entry : { ...entry, is_active: Number(isTicked) };
        });
      return { ...configuration, parameters };
    });
  const fresh = difference(after.devices, before.devices)
    .filter((device) => after.ticks[device])
    .sort((one, other) => one - other)
    .map((source_id) => ({ source_id, parameters: [], source_type: "device" }));

  const all: (SystemConfiguration & { parameters: ParameterEntry[] })[] = [...kept, ...fresh];
  const present = all.flatMap(({ parameters }) => keysOf(parameters));
  return all.map((configuration) => {
    const device = Number(configuration.source_id);
    const own = all.filter(({ source_id }) => Number(source_id) === device);
    if (own[0] !== configuration) return configuration;
    const added = [
      ...difference(
        tickedOn(after, device),
        own.flatMap(({ parameters }) => keysOf(parameters)),
      ),
      ...derived
        .filter((one) => one.device === device && !present.includes(one.key) && !unwanted.includes(one.key))
        .map(({ key }) => key),
    ].flatMap((key) => after.catalogue.byKey.get(key) ?? []);
    return { ...configuration, parameters: [...configuration.parameters, ...added.map(plainEntryOf)] };
  });
}
