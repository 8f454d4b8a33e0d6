/*
 * Describes the systems that a thing of a category can have: which templates there are, which
 * parameters a template reads, and the forms of the protocols. The templates returned by
 * `systemTemplatesOf` are meant for `detailsOf`, which runs the template's `reads` over the
 * category's catalogue and turns the matches into register addresses. The forms are built apart
 * from that, from lists of columns that give both a heading and a row of locked fields. A
 * template's `protocol` is the id of an entry in `protocols`, written as text.
 */
import {
  type Fields,
  type FormDescription,
  type FormWidget,
  type ProtocolForms,
  type SystemTemplate,
  type SystemTemplateDetails,
  ThingCategoryId,
} from "@/data/records";
import { field, formOf, select } from "../forms";
import { catalogueOf } from "./catalogue";

type Entry = ReturnType<typeof catalogueOf>[number];

interface Template extends Required<SystemTemplate> {
  /** None: for all categories that have no template of their own. */
  category?: number;
  /**
   * Used twice: it is handed on as it is, and it becomes the slave id, where 0 is raised to 1.
   */
  priority: number;
  protocol: string;
  /**
   * Decides on a catalogue entry for this template alone. Two templates may both accept the same
   * entry.
   */
  reads(parameter: Entry): boolean;
}

const { generator, vehicle } = ThingCategoryId;
/**
 * An entry without a unit counts as not electrical, because the default "" is not in the list.
 */
const isElectrical = ({ unit = "" }: Entry) => ["V", "A", "kW", "kVA", "Hz"].includes(unit);
const isSensorReading = ({ key }: Entry) => ["fuel_level", "fuel_volt"].includes(key);

/** The meter reads some of the controller's parameters too, and wins them. */
const templates: Template[] = [
  {
    id: 101,
    name: "Norval GC-200",
    template_key: "controller_Norval_GC-200",
    category: generator,
    priority: 1,
    protocol: "1",
    // Leaves out just the two raw sensor readings. `fuel` itself is still read here, and by the
    // fuel sensor as well.
    reads: (one) => !isSensorReading(one),
  },
  {
    id: 102,
    name: "Aerlin EM-30",
    template_key: "meter_Aerlin_EM-30",
    category: generator,
    priority: 2,
    protocol: "1",
    // `vbat` is named by its key, so the meter leaves it to the controller whatever its unit is.
    reads: (one) => isElectrical(one) && !isSensorReading(one) && one.key !== "vbat",
  },
  {
    id: 103,
    name: "Fuel Sensor",
    template_key: "3",
    category: generator,
    priority: 3,
    protocol: "1",
    reads: (one) => one.key === "fuel" || isSensorReading(one),
  },
  {
    id: 143,
    name: "Vehicle Tracker",
    template_key: "tracker_Norval_VT-1",
    category: vehicle,
    priority: 0,
    protocol: "1",
    reads: () => true,
  },
  {
    id: 150,
    name: "Modbus TCP Logger",
    template_key: "logger_Aerlin_DL-8",
    priority: 0,
    protocol: "2",
    reads: () => true,
  },
];

export function systemTemplatesOf(category: number) {
  // A single template of its own is enough to keep the general ones out. Generators get 101, 102
  // and 103 but not 150; a category that no template names gets 150.
  const own = templates.filter((template) => template.category === category);
  return own.length > 0 ? own : templates.filter((template) => !template.category);
}

export function detailsOf(
  { id, priority, protocol, reads }: Template,
  category: number,
): SystemTemplateDetails {
  // Parameters from other sources than the device have no register, and the position is left out
  // by key even if `reads` would take it.
  const read = catalogueOf(category).filter(
    (one) => one.source === "device" && !["lat", "long"].includes(one.key) && reads(one),
  );
  // The address is the first register of the range plus the entry's order: order 7 gives "40007"
  // as a general value and "10007" as a fault. Entries that are no faults go to the general range
  // whatever their type, so each entry read lands in exactly one of the two. An entry without an
  // order would give "NaN".
  const valuesOf = (type: string, first: number): Record<string, Fields> =>
    Object.fromEntries(
      read
        .filter((one) => (one.type === "fault") === (type === "fault"))
        .map(({ key, order }) => [key, { address: String(first + order!), function_code: "3" }]),
    );
  // Numbers go out as text here, apart from the priority and the sampling time. For ids other than
  // 103 the last spread is of `false`, which adds no keys.
  return {
    priority,
    system_config: { samplingTime: id === 102 ? 30 : 60 },
    hardware_interface:
      protocol === "2"
        ? { hardwareType: "ethernet", ip: "192.168.1.20", port: "502" }
        : {
            hardwareType: "rs485",
            serial_port: "1",
            baud_rate: "9600",
            data_bits: "8",
            stop_bits: "1",
            parity: "none",
          },
    protocol_config: { protocolType: protocol, slave_id: String(Math.max(priority, 1)) },
    param_values: { general: valuesOf("general", 40_000), fault: valuesOf("fault", 10_000) },
    ...(id === 103 && { is_fuel_sensor: true, fuel_sensor_type: "capacitive" }),
  };
}

type Column = [name: string, heading: string, control?: FormWidget];

/** The platform sends its fields locked; the pages unlock them for those who may. */
const locked = (control: FormWidget = { compo: "Input" }): FormWidget => ({
  ...control,
  props: { ...control.props, disabled: true },
});
/**
 * Heading and row come from the same columns in the same order, which keeps the labels above their
 * fields.
 */
const headingOf = (columns: Column[]) =>
  formOf(...columns.map(([, label]) => ({ compo: "Form.Item", props: { label } })));
/**
 * The label stays empty because the heading carries it. A column without a control passes
 * undefined, so `locked` falls back to a plain input.
 */
const rowOf = (columns: Column[]) =>
  formOf(...columns.map(([name, , control]) => field(name, "", locked(control))));

/**
 * Without a third argument `protocol_config` is undefined, as for the analog and analyser
 * protocols.
 */
const formsOf = (general: Column[], fault: Column[], protocol_config?: FormDescription): ProtocolForms => ({
  protocol_config,
  general_config_heading: headingOf(general),
  general_config: rowOf(general),
  fault_config_heading: headingOf(fault),
  fault_config: rowOf(fault),
});

/**
 * Serves as the start of the general row and as the whole fault row, so a column added here
 * appears in both.
 */
const register: Column[] = [
  ["function_code", "Point Type", { compo: "Select", props: { fillOptionsKey: "point_options" } }],
  ["address", "Address"],
];
const scaling: Column[] = [
  ["src_multiplier", "Multiplier"],
  ["src_offset", "Offset"],
];
/**
 * Both Modbus protocols share this one object; a change made to it in place would show in both.
 */
const modbus = formsOf(
  [
    ...register,
    [
      "src_data_type",
      "Data Type",
      select("Select", { int16: "Int 16", uint32: "UInt 32", float32: "Float 32" }),
    ],
    ...scaling,
  ],
  register,
  formOf(
    field("slave_id", "Slave ID", locked()),
    field(
      "address_type",
      "Address Type",
      locked(select("Select Address Type", { decimal: "Decimal", hex: "Hexadecimal" })),
    ),
  ),
);
const pin: Column[] = [["pin", "Pin"]];
const channel: Column[] = [["address", "Channel No."]];

export const protocols = [
  { id: 1, name: "Modbus RTU", config: modbus },
  { id: 2, name: "Modbus TCP", config: modbus },
  {
    id: 14,
    name: "Analog Input",
    config: formsOf(
      [
        ...pin,
        ["input_min", "Input Min"],
        ["input_max", "Input Max"],
        ["output_min", "Output Min"],
        ["output_max", "Output Max"],
      ],
      pin,
    ),
  },
  { id: 8, name: "Analyser Channels", config: formsOf([...channel, ...scaling], channel) },
];
