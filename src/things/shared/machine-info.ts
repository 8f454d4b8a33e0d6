import { isPlainObject, mapValues } from "es-toolkit";
import type { Fields, ThingAttributes, ThingTemplate } from "@/data/records";

export const machineInfoDateFields = ["commissioning_date", "lifetime_runhour_manual_record_time"];

/** Forms give dates, or Unix seconds; the platform stores ISO 8601 texts, and 0 for what nobody set. */
function isoDate(value: unknown) {
  if (value instanceof Date) return value.toISOString();
  return /^0*[1-9]\d*$/.test(String(value)) ? new Date(Number(value) * 1000).toISOString() : value;
}

export const withIsoDates = (values: Fields): ThingAttributes =>
  mapValues(values, (value, name) => (machineInfoDateFields.includes(name) ? isoDate(value) : value));

/** A generator without a name is called after a serial number. */
export function thingNameOf(name: string | undefined, machine: ThingAttributes) {
  const [own, engine, genset] = [name, machine.engine_sl_no, machine.genset_sl_no].map((text) =>
    String(text ?? "").trim(),
  );
  if (own) return own;
  if (engine) return `ESN-${engine}`;
  return genset ? `GSN-${genset}` : "";
}

/** The `data` of a template, which is an object or its text. Nothing of what can't be read. */
export function templateDataOf<Data extends object = Fields>(template?: ThingTemplate): Partial<Data> {
  try {
    const data: unknown = typeof template?.data === "string" ? JSON.parse(template.data) : template?.data;
    return isPlainObject(data) ? (data as Partial<Data>) : {};
  } catch {
    return {};
  }
}
