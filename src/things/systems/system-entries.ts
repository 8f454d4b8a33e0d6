import { omit, pick } from "es-toolkit";
import { listOf } from "@/data/lenient";
import type { Fields, SystemConfiguration, SystemRecord } from "@/data/records";
import { byGroup, type Catalogue } from "../shared/catalogue";
import {
  type DeviceSetup,
  type DeviceSystem,
  formsOfSystem,
  readSystems,
  settingsIn,
  systemFields,
  systemRecordsOf,
  withStoredNames,
} from "../shared/configurations";
import { newSystem, templateIdOf } from "../shared/systems";
import { formsOfTemplate } from "./edits";
import type { LoadedTemplate } from "./SystemSource";

/** The pages that work by device store of each system only its template and its fuel sensor. */

export const templateIdsOf = (own: SystemConfiguration[]) =>
  own
    .flatMap(systemRecordsOf)
    .map((record) => String(formsOfSystem(record).system_config["template_id"]))
    .filter((id) => id !== "custom");

/**
 * All systems of one device's configurations, in order. What a record doesn't say, its template does.
 * Nothing tells which system of a list reads a parameter: those of the `catalogue` stand with the first.
 */
export function setupOfEntries(
  own: SystemConfiguration[],
  templates: LoadedTemplate[] = [],
  catalogue?: Catalogue,
): DeviceSetup {
  const systems = own.flatMap((configuration) =>
    systemRecordsOf(configuration).map((record, at): DeviceSystem => {
      const forms = formsOfSystem(record);
      const template = templates.find(({ id }) => id === forms.system_config["template_id"]);
      const given = template && formsOfTemplate(template);
      return {
        ...newSystem(undefined),
        ...(catalogue &&
          at === 0 &&
          pick(readSystems(configuration, catalogue)[0]!, ["assigned", "param_values"])),
        stored: configuration,
        record,
        system_config: { ...given?.system_config, ...forms.system_config },
        hardware_interface: { ...given?.hardware_interface, ...forms.hardware_interface },
        protocol_config: { ...given?.protocol_config, ...forms.protocol_config },
      };
    }),
  );
  return {
    systems: Object.fromEntries(systems.map((system, index) => [index + 1, system])),
    selection: byGroup(() => []),
    settings: settingsIn(own.flatMap(({ parameters }) => listOf(parameters))),
  };
}

/** A parameter's settings, and how the systems read it. */
export const parameterFieldsOf = ({ systems, settings }: DeviceSetup, key: string): Fields =>
  Object.assign(
    { ...settings[key] },
    ...Object.values(systems).map(({ param_values }) => param_values.general[key] ?? param_values.fault[key]),
  );

export interface EntryStyle {
  withFuelSensor: boolean;
  systemId(position: number): string | number;
}

function entryOf(system: DeviceSystem, { withFuelSensor }: EntryStyle): SystemRecord {
  const stored = system.record;
  const was = stored && formsOfSystem(stored).system_config;
  const sensor = String(system.system_config["fuel_sensor_name"] || "0");
  const template_id = templateIdOf(system);
  if (stored && was?.["template_id"] === template_id) {
    const isSame = !withFuelSensor || String(was["fuel_sensor_name"] || "0") === sensor;
    return isSame ? stored : { ...stored, fuel_sensor_name: sensor };
  }
  // Ports and addresses that were stored for the former template would overrule the new one's.
  const kept =
    template_id === "custom"
      ? withStoredNames(stored)
      : omit(withStoredNames(stored), Object.values(systemFields).flat());
  return { ...kept, template_id, ...(withFuelSensor && { fuel_sensor_name: sensor }) };
}

/** A system that was only added has no entry yet: nothing was chosen for it. */
const hasEntry = (system: DeviceSystem) =>
  system.stored !== undefined ||
  templateIdOf(system) !== "custom" ||
  String(system.system_config["fuel_sensor_name"] || "0") !== "0";

/** Each system stays in the configuration that it came from; new ones join the device's last. */
export function withEntries(
  all: SystemConfiguration[],
  device: number,
  { systems }: DeviceSetup,
  style: EntryStyle,
) {
  const last = all.filter(({ source_id }) => Number(source_id) === device).at(-1);
  return all.map((configuration) => {
    if (Number(configuration.source_id) !== device) return configuration;
    const before = systemRecordsOf(configuration);
    const entries = Object.values(systems)
      .filter(hasEntry)
      .filter(({ record }) => (record ? before.includes(record) : configuration === last))
      .map((system) => entryOf(system, style));
    if (entries.length === before.length && entries.every((entry, at) => entry === before[at]))
      return configuration;
    const staysSingle =
      !Array.isArray(configuration.system_details) && before.length === 1 && entries.length === 1;
    return {
      ...configuration,
      system_details: staysSingle
        ? entries[0]
        : entries.map((entry, at) => ({ ...entry, system_id: style.systemId(at) })),
    };
  });
}
