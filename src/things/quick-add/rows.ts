import type { ThingRecord } from "@/data/records";
import type { Choice, ThingType } from "./offer";

export interface FormRow {
  type?: number;
  name: string;
  thing_template?: Choice["value"];
  machine_info_template?: Choice["value"];
  make?: Choice["value"];
  model?: string;
}

export const INCOMPLETE = "Please fill all mandatory fields";

export const isComplete = ({ type, name }: FormRow) => type !== undefined && name.trim() !== "";

/** Templates and makes belong to a type. */
export const withType = ({ name, model }: FormRow, type?: number): FormRow => ({ name, model, type });

/** What is left of a row for another customer: a type that this one has, and templates of the same partner. */
export function rowFor(row: FormRow, types: readonly ThingType[], isSameVendor: boolean): FormRow {
  if (!types.some(({ value }) => value === row.type)) return withType(row);
  return isSameVendor ? row : withType(row, row.type);
}

interface Owner {
  is_rental: boolean;
  vendor_id?: number;
  /** The signed-in client rents things out, whatever else it does. */
  rents: boolean;
}

export function recordOf(row: FormRow, { is_rental, vendor_id = 0, rents }: Owner): ThingRecord {
  const { thing_template = "", machine_info_template = "", make } = row;
  const model = row.model?.trim();
  return {
    name: row.name.trim(),
    latitude: 0,
    longitude: 0,
    category: row.type,
    vendor_id,
    offline_timeout: "",
    address: "",
    parameter_details: {},
    configurations: [],
    is_iot_enabled: rents ? 0 : 1,
    thing_details: make || model ? { make: make === undefined ? undefined : String(make), model } : {},
    is_rental,
    ...(!is_rental && { thing_templates: { thing_template, machine_info_template } }),
  };
}
