import { cloneDeep } from "es-toolkit";
import type { Fields, FormDescription } from "@/data/records";
import { widgetsOf } from "@/kit/forms/description";
import { isField } from "../shared/descriptions";
import { thingFormOptions } from "../shared/form-options";
import type { Choice } from "../shared/ViewEditField";

export interface SettingField {
  name: string;
  label: string;
  placeholder?: string;
  /** Makes it a select. */
  options?: readonly Choice[];
  /** Else a text. */
  kind?: "number" | "latitude" | "longitude";
  isRequired?: boolean;
  isLocked?: boolean;
}

const choices = (...values: (string | number)[]) =>
  values.map((value) => ({ value: String(value), label: String(value) }));

export const namedChoices = (list: readonly { id: number | string; name: string }[] = []) =>
  list.map(({ id, name }) => ({ value: String(id), label: name }));

interface Offered {
  templates: Choice[];
  values: Fields;
  fuelSensors?: Choice[];
  isLocked: boolean;
}

export const systemConfig = ({ templates, values, fuelSensors, isLocked }: Offered): SettingField[] => [
  { name: "template_id", label: "Template", placeholder: "Select Configuration", options: templates },
  {
    name: "sampling_interval",
    label: "Sampling Time (sec)",
    placeholder: "Enter Sampling Time in sec",
    kind: "number",
    isLocked,
  },
  ...(values["systemMake"] ? [{ name: "systemMake", label: "System Make", isLocked: true }] : []),
  ...(values["systemModel"] ? [{ name: "systemModel", label: "System Model", isLocked: true }] : []),
  ...(fuelSensors
    ? [
        {
          name: "fuel_sensor_name",
          label: "Fuel Sensor",
          placeholder: "Select Fuel Sensor",
          options: fuelSensors,
        },
      ]
    : []),
];

const interfaces = [
  { value: "rs485", label: "RS485" },
  { value: "rs232", label: "RS232" },
  { value: "ethernet", label: "Ethernet" },
  { value: "analog", label: "Analog" },
  { value: "digital", label: "Digital" },
];

const serialLine: SettingField[] = [
  {
    name: "baud_rate",
    label: "Baud Rate",
    options: choices(1200, 2400, 4800, 9600, 19_200, 38_400, 57_600, 115_200),
  },
  { name: "data_bits", label: "Data Bits", options: choices(7, 8) },
  { name: "stop_bits", label: "Stop Bits", options: choices(1, 2) },
  {
    name: "parity",
    label: "Parity",
    options: [
      { value: "none", label: "None" },
      { value: "even", label: "Even" },
      { value: "odd", label: "Odd" },
    ],
  },
];

/** The device type whose serial ports are chosen from a list. */
const WITH_PORT_SELECT = 79;

export function hardwareForm(values: Fields, deviceType: number | undefined): SettingField[] {
  const kind = String(values["hardware_interface"] ?? "").toLowerCase();
  const first = {
    name: "hardware_interface",
    label: "Interface Type",
    placeholder: "Select Interface Type",
    options: interfaces,
  };
  if (["", "analog", "digital"].includes(kind)) return [first];
  if (/ethernet|tcp|lan|wifi/.test(kind))
    return [first, { name: "ip", label: "IP Address" }, { name: "port", label: "Port" }];
  const ports = Number(deviceType) === WITH_PORT_SELECT ? choices(1, 2, 3, 4) : undefined;
  return [first, { name: "serial_port", label: "Serial Port", options: ports }, ...serialLine];
}

export const protocolTypeForm = (options: Choice[], isLocked: boolean): SettingField[] => [
  { name: "protocol", label: "Protocol Type", placeholder: "Select Protocol Type", options, isLocked },
];

const { data_units, data_handling } = thingFormOptions;

export const paramConfigForm: SettingField[] = [
  {
    name: "source_unit",
    label: "Data Receive Unit",
    placeholder: "Select Receive Unit",
    options: data_units,
  },
  { name: "destination_unit", label: "Data View Unit", placeholder: "Select View Unit", options: data_units },
  { name: "range_min", label: "Min", kind: "number" },
  { name: "range_max", label: "Max", kind: "number" },
  { name: "offset", label: "Offset", kind: "number" },
  { name: "multiplier", label: "Multiplier", kind: "number" },
];

export const dataHandlingForm: SettingField[] = [
  { name: "range_filter_handling", label: "Out of Range" },
  { name: "garbage_data_handling", label: "Garbage Data" },
  { name: "zero_data_handling", label: "Zero Data" },
  { name: "no_data_handling", label: "No Data" },
].map((field) => ({ ...field, placeholder: "Select", options: data_handling }));

/** What the protocols' forms may ask for by name. */
export const protocolOptions = {
  point_options: ["Coil Status", "Input Status", "Holding Register", "Input Register"].map(
    (child, index) => ({
      compo: "Option",
      props: { value: String(index + 1) },
      child,
    }),
  ),
};

/** A phone has no room for columns under one heading row, so each field of a row gets its heading as label. */
export function withHeadings(row: FormDescription, heading?: FormDescription): FormDescription {
  const labels = (heading ? widgetsOf(heading) : []).map(({ props }) => props?.["label"]).filter(Boolean);
  const labelled = cloneDeep(row);
  for (const [index, { props }] of widgetsOf(labelled).filter(isField).entries())
    props!["label"] ||= labels[index];
  return labelled;
}
