import { pick, uniq } from "es-toolkit";
import { listOf } from "@/data/lenient";
import type { Fields, ParameterEntry, SystemConfiguration, SystemRecord, ThingInfo } from "@/data/records";
import { type ByGroup, byGroup, type Catalogue, keysOf, knownKeys } from "./catalogue";

/** The one reader of stored configurations, whichever page has written them. */

export const systemFields = {
  system_config: ["template_id", "fuel_sensor_name", "sampling_interval"],
  hardware_interface: [
    "hardware_interface",
    "serial_port",
    "port",
    "baud_rate",
    "data_bits",
    "stop_bits",
    "parity",
    "ip",
  ],
  protocol_config: ["slave_id", "protocol", "address_type", "enable_chunk_reading"],
};

/** How a system reads a parameter. */
export const valueFields = [
  "pin",
  "conc_adr",
  "input_type",
  "res_adr",
  "src_multiplier",
  "src_offset",
  "function_code",
  "address",
  "src_data_type",
  "byte_swap",
  "word_swap",
  "input_min",
  "input_max",
  "output_min",
  "output_max",
];

/** How the thing treats it, whichever system reads it. */
export const settingFields = [
  "multiplier",
  "offset",
  "source_unit",
  "destination_unit",
  "range_min",
  "range_max",
  "range_filter_handling",
  "garbage_data_handling",
  "zero_data_handling",
  "no_data_handling",
  "data_type",
];

/** One system of a device while it is edited. Nothing changes one in place. */
export interface DeviceSystem {
  /** The configuration that it was read from: keep it, for the save lays the changes over it. */
  stored?: SystemConfiguration;
  /** Its own record there. A configuration may hold several. */
  record?: SystemRecord;
  priority: number;
  system_config: Fields;
  hardware_interface: Fields;
  protocol_config: Fields;
  /** Keys of the parameters that it reads. */
  assigned: ByGroup<string[]>;
  /** How it reads them, and those that another system has taken over: it reads them again when that one goes. */
  param_values: ByGroup<Record<string, Fields>>;
  /** Their factors, units and limits as they are stored for it, or come with its template. */
  param_settings: Record<string, Fields>;
}

/** By their numbers, "1", "2" ... */
export type DeviceSystems = Record<string, DeviceSystem>;

/** What is set up for one device. */
export interface DeviceSetup {
  systems: DeviceSystems;
  /** Keys of the parameters that are recorded. */
  selection: ByGroup<string[]>;
  settings: Record<string, Fields>;
  /** What a form of something stored began with: whoever goes back to that gets it. */
  first?: DeviceSetup;
}

type Configured = Pick<ThingInfo, "configurations">;

/** The ids of a thing's devices, each once, in the stored order. */
export const deviceIdsOf = ({ configurations }: Configured) =>
  uniq(listOf(configurations).map(({ source_id }) => Number(source_id))).filter((id) => id > 0);

export const configurationsOf = ({ configurations }: Configured, device: number | undefined) =>
  listOf(configurations).filter(({ source_id }) => Number(source_id) === device);

/** The system records of a configuration or a thing template, stored as one, a list or nothing. */
export const systemRecordsOf = ({ system_details }: Pick<SystemConfiguration, "system_details">) =>
  listOf([system_details].flat()).filter((record) => Object.keys(record).length > 0);

export const isActive = ({ is_active }: ParameterEntry) => Number(is_active ?? 1) !== 0;

const formerNames = {
  template: "template_id",
  samplingTime: "sampling_interval",
  fuelSensorName: "fuel_sensor_name",
  protocolType: "protocol",
  hardwareType: "hardware_interface",
};

/** Templates and older records call five fields otherwise. */
export function withStoredNames(fields: Fields = {}): Fields {
  const renamed = { ...fields };
  for (const [former, name] of Object.entries(formerNames)) {
    if (!(former in renamed)) continue;
    renamed[name] ??= renamed[former];
    delete renamed[former];
  }
  return renamed;
}

/** The three forms of a system, from its flat record. */
export function formsOfSystem(record: SystemRecord = {}) {
  const fields = withStoredNames(record);
  const system_config: Fields = pick(fields, systemFields.system_config);
  system_config["template_id"] = String(fields["template_id"] || "custom");
  return {
    priority: Number(record.priority) || 0,
    system_config,
    hardware_interface: pick(fields, systemFields.hardware_interface) as Fields,
    protocol_config: pick(fields, systemFields.protocol_config) as Fields,
  };
}

export const settingsIn = (entries: readonly ParameterEntry[]): Record<string, Fields> =>
  Object.fromEntries(entries.map((entry) => [entry.destination_key, pick(entry, settingFields)]));

/**
 * The systems of one configuration. Nothing tells which one of several reads a parameter: all stand
 * with the first, and the others take them over when it goes.
 */
export function readSystems(stored: SystemConfiguration, catalogue: Catalogue): DeviceSystem[] {
  const entries = listOf(stored.parameters);
  const param_settings = settingsIn(entries);
  const assigned = knownKeys(catalogue, () => keysOf(entries));
  const param_values = byGroup((group) =>
    Object.fromEntries(
      entries
        .filter(({ destination_key }) => assigned[group].includes(destination_key))
        .map((entry) => [entry.destination_key, pick(entry, valueFields)]),
    ),
  );
  const [first, ...further] = systemRecordsOf(stored);
  return [
    { stored, record: first, ...formsOfSystem(first), assigned, param_values, param_settings },
    ...further.map((record) => ({
      stored,
      record,
      ...formsOfSystem(record),
      assigned: byGroup(() => []),
      param_values,
      param_settings,
    })),
  ];
}

/** It shares its configuration with a system that stands before it. */
export const isFurther = ({ stored, record }: DeviceSystem) =>
  stored !== undefined && systemRecordsOf(stored).indexOf(record!) > 0;

export function readSetup(
  thing: Configured,
  device: number | undefined,
  catalogue: Catalogue,
): Omit<DeviceSetup, "first"> {
  const own = configurationsOf(thing, device);
  const entries = own.flatMap(({ parameters }) => listOf(parameters));
  return {
    systems: Object.fromEntries(
      own.flatMap((stored) => readSystems(stored, catalogue)).map((system, index) => [index + 1, system]),
    ),
    selection: knownKeys(catalogue, () => keysOf(entries.filter(isActive))),
    settings: settingsIn(entries),
  };
}
