import { difference, omit, sortBy } from "es-toolkit";
import { listOf } from "@/data/lenient";
import type { Fields, ParameterEntry, SystemConfiguration, SystemRecord, ThingInfo } from "@/data/records";
import { type Catalogue, derivedFrom, entryOf, keysOf, listCheckedParams, type Parameter } from "./catalogue";
import {
  configurationsOf,
  type DeviceSetup,
  type DeviceSystem,
  isActive,
  readSetup,
  readSystem,
  settingFields,
  valueFields,
} from "./configurations";
import { typedOver } from "./laid-over";
import { newSystem } from "./systems";

interface Writing {
  catalogue: Catalogue;
  /** As it was read, and as it is now. */
  before: DeviceSetup;
  after: DeviceSetup;
  /** The device's stored entries, whichever system held them. */
  former: Map<string, ParameterEntry>;
}

const flatRecord = (system: DeviceSystem): SystemRecord => ({
  ...system.system_config,
  ...system.hardware_interface,
  ...system.protocol_config,
  priority: system.priority,
});

const valuesOf = (system: DeviceSystem | undefined, key: string) =>
  system?.param_values.general[key] ?? system?.param_values.fault[key];

/** Of a list only the first record is edited; the others stay, and so does the shape. */
function systemDetailsOf(system: DeviceSystem, read?: DeviceSystem) {
  if (!read) return typedOver(flatRecord(newSystem(undefined)), {}, flatRecord(system));
  const stored = read.stored?.system_details;
  const [first, ...further] = [stored].flat();
  const changed = typedOver(first ?? {}, flatRecord(read), flatRecord(system));
  if (!first && Object.keys(changed).length === 0) return stored;
  const record = "template_id" in changed ? omit(changed, ["template"]) : changed;
  return Array.isArray(stored) ? [record, ...listOf(further)] : record;
}

function entriesOf(
  system: DeviceSystem,
  read: DeviceSystem | undefined,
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
  const kept = listOf(read?.stored?.parameters)
    .filter(({ destination_key }) => !gone.has(destination_key))
    .map((entry) => {
      const key = entry.destination_key;
      return typedOver(
        entry,
        { ...before.settings[key], ...valuesOf(read, key), is_active: Number(wasTicked!.has(key)) },
        { ...after.settings[key], ...valuesOf(system, key), is_active: Number(isTicked!.has(key)) },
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
    return [{ ...fresh, ...moved, ...after.settings[key], ...valuesOf(system, key) }];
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

/** All configurations of a thing: one for each system of the edited device, and those of its other devices as stored. */
export function writeConfigurations({ stored = {}, from, to, setup, catalogue, withPosition }: Edited) {
  const all = listOf(stored.configurations);
  const replaced = configurationsOf(stored, from);
  const entries = replaced.flatMap(({ parameters }) => listOf(parameters));
  const former = new Map(entries.map((entry) => [entry.destination_key, entry]));
  const writing = { catalogue, before: readSetup(stored, from, catalogue), after: setup, former };
  const systems = to ? Object.values(setup.systems) : [];
  const staying = [...difference(all, replaced), ...systems.flatMap((system) => system.stored ?? [])];
  const present = new Set(staying.flatMap(({ parameters }) => keysOf(listOf(parameters))));
  const hadPosition = former.has("lat");
  const missing = [
    ...derivedFrom(catalogue, setup.selection.general),
    ...(withPosition || (hadPosition && from === to) ? catalogue.position : []),
  ].filter(({ destination_key }) => !present.has(destination_key));

  const written = systems.map((system, index): SystemConfiguration => {
    const read = system.stored && readSystem(system.stored, catalogue);
    const source =
      system.stored && from === to
        ? system.stored
        : { source_type: "device", ...system.stored, source_id: to! };
    return {
      ...source,
      parameters: entriesOf(system, read, index === 0 ? missing : [], writing),
      system_details: systemDetailsOf(system, read),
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
