/*
 * Derives the initial setup of a thing from its category, its index, its devices and whether it is
 * rental. The parameters come from the shared catalogue, reduced to what the thing measures, and
 * are then spread over one or more configurations, each bound to a device. Nothing is stored here,
 * so a thing that was never saved follows its devices as they change.
 */
import {
  type ParameterEntry,
  type SystemConfiguration,
  type SystemRecord,
  type ThingAttributes,
  ThingCategoryId as Category,
  type ThingInfo,
} from "@/data/records";
import { devicesOfThing } from "../devices/store";
import { analysersOf } from "../world/analysers";
import type { Asset } from "../world/asset";
import { catalogueOf } from "./catalogue";

/** How the things of the world are set up until somebody saves them. */

const serial = {
  hardware_interface: "rs485",
  serial_port: "1",
  baud_rate: "9600",
  data_bits: "8",
  stop_bits: "1",
  parity: "none",
};

/**
 * Callers that need another value spread this record first and put theirs after it, as with the
 * sampling interval of 30 below.
 */
const modbus = (template_id: string, slave_id: string, priority = 0): SystemRecord => ({
  template_id,
  sampling_interval: 60,
  ...serial,
  protocol: "1",
  slave_id,
  priority,
});

/**
 * Walks the catalogue rather than the thing's own list, so entries have the catalogue's order and
 * numbers. A parameter thus has the same address in all things of a category.
 */
function entriesOf({ category, behaviour }: Asset): ParameterEntry[] {
  const own = new Set(behaviour.parameters.map(({ key }) => key));
  return catalogueOf(category)
    .filter(({ key }) => own.has(key))
    .map((parameter) => {
      // Only values read from the device itself get an address. Derived ones and the position go
      // without.
      const isRead = parameter.source === "device" && !["lat", "long"].includes(parameter.key);
      // The order is added to the base: a fault with order 7 gets "10007", another parameter with
      // order 7 gets "40007".
      const first = parameter.type === "fault" ? 10_000 : 40_000;
      return {
        ...parameter,
        source_unit: parameter.unit,
        destination_unit: parameter.unit,
        is_active: 1,
        ...(isRead && { address: String(first + parameter.order!), function_code: "3" }),
      };
    });
}

/**
 * The cases exclude one another and their order counts: several devices come before rental, and
 * rental before the category. A thing without a device has no configuration at all, since each
 * must name its source.
 */
function configurationsOf(asset: Asset, isRental: boolean): SystemConfiguration[] {
  const [device, ...further] = devicesOfThing(asset.id);
  if (!device) return [];
  const entries = entriesOf(asset);
  const of = (
    source_id: number,
    parameters: ParameterEntry[],
    system_details: SystemConfiguration["system_details"],
  ) => ({
    source_id,
    source_type: "device",
    parameters,
    system_details,
  });
  const custom = modbus("custom", "1");
  if (further.length > 0) {
    // Each further one reads two of the last.
    const own = entries.length - 2 * further.length;
    // With 10 entries and 2 further devices, the first device keeps entries 0 to 5, the next reads
    // 6 and 7, and the last 8 and 9.
    const rest = further.map(({ id }, place) => of(id, entries.slice(own + 2 * place).slice(0, 2), custom));
    return [of(device.id, entries.slice(0, own), custom), ...rest];
  }
  // A single configuration here carries two systems in a list, told apart by system_id 0 and 1,
  // where the other cases give one system as a plain record.
  if (isRental && asset.index > 0) {
    const systems = [modbus("101", "1"), modbus("102", "2")];
    return [
      of(
        device.id,
        entries,
        systems.map((system, system_id) => ({ ...system, system_id })),
      ),
    ];
  }
  if (asset.category === Category.vehicle) return [of(device.id, entries, modbus("143", "1"))];
  if (asset.category !== Category.generator || asset.index > 0) return [of(device.id, entries, custom)];
  // Past the returns above, only a generator with index 0 and a single device is left. An entry
  // without a unit counts as not electrical.
  const isElectrical = ({ unit = "" }: ParameterEntry) => ["A", "kW", "kVA", "Hz"].includes(unit);
  // Both configurations name the same device. They filter by the same test, once negated, so each
  // entry lands in exactly one of them.
  return [
    of(
      device.id,
      entries.filter((entry) => !isElectrical(entry)),
      { ...modbus("101", "1", 1), fuel_sensor_name: "3" },
    ),
    of(device.id, entries.filter(isElectrical), { ...modbus("102", "2", 2), sampling_interval: 30 }),
  ];
}

function stationAttributes(asset: Asset): ThingAttributes {
  // Relies on the station having at least one analyser, and takes the gases of the first only.
  const gases = analysersOf(asset).parts![0]!.parameters_measured;
  return {
    cpcb_data_push_details: {
      push_data: true,
      industry_id: "industry_204",
      station_id: `station_${asset.index + 1}`,
      analyzers: { [`AN${asset.id}-1`]: "analyzer_17" },
    },
    spcb_data_push_details: {
      data_push_medium: "0",
      server_type: "2",
      site_id: "site_88",
      aes_encryption_key: "demo-encryption-key",
      parameter_details: gases.map((name) => ({ name, analyzer_id: "17", parameter_id: `p_${name}` })),
    },
  };
}

/**
 * Categories other than these two start without attributes.
 */
function attributesOf(asset: Asset): ThingAttributes {
  if (asset.category === Category.generator) return { kva: "125", dg_type: "diesel" };
  return asset.category === Category.cemsStation ? stationAttributes(asset) : {};
}

/** What only the configuration pages read. */
export const seededSetup = (asset: Asset, isRental: boolean) =>
  ({
    configurations: configurationsOf(asset, isRental),
    thing_details: attributesOf(asset),
    thing_templates: { thing_template: 0, machine_info_template: 0 },
  }) satisfies Partial<ThingInfo>;
