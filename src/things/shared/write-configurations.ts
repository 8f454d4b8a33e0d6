import { difference, isEqual, mapValues, omit, omitBy, pick, sortBy, uniq } from "es-toolkit";
import { laidOver } from "@/data/laid-over";
import { listOf } from "@/data/lenient";
import type { Fields, ParameterEntry, SystemConfiguration, SystemRecord, ThingInfo } from "@/data/records";
import {
  byGroup,
  type Catalogue,
  derivedFrom,
  entryOf,
  keysOf,
  listCheckedParams,
  type Parameter,
} from "./catalogue";
import {
  configurationsOf,
  type DeviceSetup,
  type DeviceSystem,
  isActive,
  readSetup,
  readSystems,
  systemRecordsOf,
  settingFields,
  valueFields,
} from "./configurations";
import { isFigure } from "./descriptions";
import { newSystem } from "./systems";

interface Writing {
  catalogue: Catalogue;
  /** As it was read, and as it is now. */
  before: DeviceSetup;
  after: DeviceSetup;
  /** The device's stored entries, whichever system held them. */
  former: Map<string, ParameterEntry>;
}

/** Fields give texts: where a number was stored, a number goes back. */
const typedOver = <Stored extends object>(stored: Stored, before: object, after: Fields) =>
  laidOver(
    stored,
    before,
    mapValues(after, (value, key) =>
      typeof stored[key as keyof Stored] === "number" && String(Number(value)) === String(value).trim()
        ? Number(value)
        : value,
    ),
  );

const flatRecord = (system: DeviceSystem): SystemRecord => ({
  ...system.system_config,
  ...system.hardware_interface,
  ...system.protocol_config,
  priority: system.priority,
});

type Reading = Pick<DeviceSystem, "assigned" | "param_values">;

/** An emptied factor or limit is none. */
const settingsOf = ({ settings }: DeviceSetup, key: string) =>
  omitBy({ ...settings[key] }, (value) => value === "");

const valuesOf = (system: Reading | undefined, key: string) =>
  omitBy(
    { ...(system?.param_values.general[key] ?? system?.param_values.fault[key]) },
    (value, name) => value === "" && isFigure(name),
  );

/** The parameters that several systems read, as one system would. */
const together = (systems: DeviceSystem[]): Reading => ({
  assigned: byGroup((group) => systems.flatMap(({ assigned }) => assigned[group])),
  param_values: byGroup((group) =>
    Object.assign({}, ...systems.map((one) => pick(one.param_values[group], one.assigned[group]))),
  ),
});

function recordOf(system: DeviceSystem, read: DeviceSystem): SystemRecord {
  const changed = typedOver(read.record ?? {}, flatRecord(read), flatRecord(system));
  return "template_id" in changed ? omit(changed, ["template"]) : changed;
}

/** The records of one configuration keep its shape and, in their order, its numbers. */
function systemDetailsOf(systems: DeviceSystem[], read: DeviceSystem[]) {
  const [{ stored }] = systems as [DeviceSystem];
  if (!stored) return typedOver(flatRecord(newSystem(undefined)), {}, flatRecord(systems[0]!));
  const former = systemRecordsOf(stored);
  const isUntouched = (system: DeviceSystem, at: number) =>
    system.record === read[at]?.record && isEqual(flatRecord(system), flatRecord(read[at]!));
  if (systems.length === read.length && systems.every(isUntouched)) return stored.system_details;
  const records = systems.map((system, at) => {
    const record = recordOf(
      system,
      read.find((one) => one.record === system.record)!,
    );
    return "system_id" in record ? { ...record, system_id: former[at]!.system_id } : record;
  });
  return Array.isArray(stored.system_details) ? records : records[0];
}

function entriesOf(
  system: Reading,
  read: Reading | undefined,
  stored: SystemConfiguration | undefined,
  also: Parameter[],
  writing: Writing,
) {
  const { catalogue, before, after, former } = writing;
  const [wasTicked, isTicked] = [before, after].map(({ selection }) => new Set(listCheckedParams(selection)));
  const [wasDerived, isDerived] = [before, after].map(({ selection }) =>
    keysOf(derivedFrom(catalogue, selection.general)),
  );
  const assigned = listCheckedParams(system.assigned);
  const gone = new Set([
    ...difference(read ? listCheckedParams(read.assigned) : [], assigned),
    ...difference(wasDerived!, isDerived!),
  ]);
  const kept = listOf(stored?.parameters)
    .filter(({ destination_key }) => !gone.has(destination_key))
    .map((entry) => {
      const key = entry.destination_key;
      return typedOver(
        entry,
        { ...settingsOf(before, key), ...valuesOf(read, key), is_active: Number(wasTicked!.has(key)) },
        { ...settingsOf(after, key), ...valuesOf(system, key), is_active: Number(isTicked!.has(key)) },
      );
    });
  const added = difference([...assigned, ...keysOf(also)], keysOf(kept)).flatMap((key): ParameterEntry[] => {
    const parameter = catalogue.byKey.get(key);
    if (!parameter) return [];
    const stored = former.get(key);
    // The position and what is calculated have no tick: once stored, they keep their state.
    const isActiveNow = stored && !assigned.includes(key) ? isActive(stored) : isTicked!.has(key);
    // A parameter that moves here takes along all but the way its former system read it.
    const moved = omit({ ...stored } as Fields, [...valueFields, ...settingFields, "is_active"]);
    const fresh = entryOf(parameter, isActiveNow);
    return [typedOver({ ...fresh, ...moved }, {}, { ...settingsOf(after, key), ...valuesOf(system, key) })];
  });
  if (added.length === 0) return kept;
  const orderOf = ({ destination_key }: ParameterEntry) => catalogue.byKey.get(destination_key)?.order ?? 0;
  return sortBy([...kept, ...added], [orderOf]);
}

interface Edited {
  stored?: Pick<ThingInfo, "configurations">;
  /** The device whose configurations were read, and the one that gets them; none removes them. */
  from?: number;
  to?: number;
  setup: DeviceSetup;
  catalogue: Catalogue;
  withPosition: boolean;
}

/** Systems that were read from one configuration go back into it; each new one gets its own. */
function byConfiguration(systems: DeviceSystem[]) {
  const all: DeviceSystem[][] = [];
  for (const system of systems) {
    const together = system.stored && all.find(([first]) => first!.stored === system.stored);
    if (together) together.push(system);
    else all.push([system]);
  }
  return all;
}

/** All configurations of a thing: those of the edited device's systems, and those of its other devices as stored. */
export function writeConfigurations({ stored = {}, from, to, setup, catalogue, withPosition }: Edited) {
  const all = listOf(stored.configurations);
  const before = readSetup(stored, from, catalogue);
  // What the device could have told all the time, no other change brings.
  if (from === to && isEqual(pick(setup, ["systems", "selection", "settings"]), before)) return all;
  const replaced = configurationsOf(stored, from);
  const entries = replaced.flatMap(({ parameters }) => listOf(parameters));
  const former = new Map(entries.map((entry) => [entry.destination_key, entry]));
  const writing = { catalogue, before, after: setup, former };
  const systems = to ? Object.values(setup.systems) : [];
  const staying = [...difference(all, replaced), ...uniq(systems.flatMap((system) => system.stored ?? []))];
  const present = new Set(staying.flatMap(({ parameters }) => keysOf(listOf(parameters))));
  const hadPosition = former.has("lat");
  const missing = [
    ...derivedFrom(catalogue, setup.selection.general),
    ...(withPosition || (hadPosition && from === to) ? catalogue.position : []),
  ].filter(({ destination_key }) => !present.has(destination_key));

  const written = byConfiguration(systems).map((own, index): SystemConfiguration => {
    const [{ stored: configuration }] = own as [DeviceSystem];
    const read = configuration && readSystems(configuration, catalogue);
    const source =
      configuration && from === to
        ? configuration
        : { source_type: "device", ...configuration, source_id: to! };
    return {
      ...source,
      parameters: entriesOf(
        together(own),
        read && together(read),
        configuration,
        index === 0 ? missing : [],
        writing,
      ),
      system_details: systemDetailsOf(own, read ?? []),
    };
  });
  if (replaced.length === 0) return [...written, ...all];
  // The systems take the places of the former ones: the first device stays the first.
  return all.flatMap((one) => {
    const place = replaced.indexOf(one);
    if (place < 0) return [one];
    return written.slice(place, one === replaced.at(-1) ? undefined : place + 1);
  });
}
