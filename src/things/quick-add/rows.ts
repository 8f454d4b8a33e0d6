import type { ThingRecord } from "@/data/records";
import type { Choice, ThingType } from "./offer";

interface TypeChoices {
  thing_template?: Choice["value"];
  machine_info_template?: Choice["value"];
  make?: Choice["value"];
}

export interface FormRow extends TypeChoices {
  type?: number;
  name: string;
  model?: string;
  /** What was chosen for other types, by type: whoever goes back finds it again. */
  former?: Partial<Record<number, TypeChoices>>;
  /** What had to go for other customers, by the one that it was chosen for. */
  lost?: Partial<Record<number, FormRow>>;
}

export const INCOMPLETE = "Please fill all mandatory fields";

export const isComplete = ({ type, name }: FormRow) => type !== undefined && name.trim() !== "";

const withoutChoices = ({ name, model }: FormRow, type?: number): FormRow => ({ name, model, type });

/** Templates and makes belong to a type: they go with it, and come back with it. */
export function withType(row: FormRow, type?: number): FormRow {
  const { thing_template, machine_info_template, make } = row;
  const own = { thing_template, machine_info_template, make };
  const former = row.type === undefined ? row.former : { ...row.former, [row.type]: own };
  return { ...withoutChoices(row, type), ...(type !== undefined && former?.[type]), former };
}

/** What is left of a row for another customer: a type that this one has, and templates of the same partner. */
export function rowFor(row: FormRow, types: readonly ThingType[], isSameVendor: boolean): FormRow {
  if (!types.some(({ value }) => value === row.type)) return withoutChoices(row);
  return isSameVendor ? row : withoutChoices(row, row.type);
}

/** The same when the customer changes: whoever goes back to one finds what had to go, unless something else was chosen. */
export function withCustomer(row: FormRow, left: FormRow, former = 0, customer = 0): FormRow {
  const lost = left === row ? row.lost : { ...row.lost, [former]: row };
  const own = lost?.[customer];
  const { type, thing_template, machine_info_template } = left;
  const isOpen = (type ?? own?.type) === own?.type && !thing_template && !machine_info_template;
  return { ...(own && isOpen ? { ...own, name: left.name, model: left.model } : left), lost };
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
