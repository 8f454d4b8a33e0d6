import type { ReactNode } from "react";
import { isBlank } from "@/data/lenient";
import type { Fields, FormDescription } from "@/data/records";
import { formatTime, pickedDay, readStoredDate } from "@/data/time";
import { type FieldLabel, getLabels } from "./descriptions";
import "./fields.css";

interface Props {
  edit_mode: boolean;
  json: FormDescription;
  values: Fields;
  options?: Record<string, object[]>;
  /** For a row under a heading: every field, without labels. */
  show_only_values?: boolean;
  className?: string;
  /** The form. */
  children: ReactNode;
}

const labelFromName = (name: string) =>
  name.replaceAll("_", " ").replace(/\b\w/g, (letter) => letter.toUpperCase());

function dateText(value: unknown) {
  const text = value instanceof Date ? value.toISOString() : String(value);
  const at = readStoredDate(text);
  return Number.isNaN(at) ? text : formatTime(pickedDay(at), "Do MMM, YYYY");
}

/** The platform stores 0 for a date that isn't known. */
const isUnset = ({ compo }: FieldLabel, value: unknown) =>
  isBlank(value) || (compo === "DatePicker" && Number(value) === 0);

export function getFormattedValue(field: FieldLabel, value: unknown): string {
  const { compo, options } = field;
  if (isUnset(field, value)) return "-";
  if (compo === "DatePicker") return dateText(value);
  if (compo === "Switch") return value ? "Enabled" : "Disabled";
  return [value]
    .flat()
    .map((one) => options[String(one)] ?? String(one))
    .join(", ");
}

/** A described form while its page is edited, and else its values under their labels. */
export function FormValuesView({ edit_mode, json, values, options, ...props }: Props) {
  if (edit_mode) return props.children;
  const fields = [...getLabels(json, options)].filter(
    ([name]) => props.show_only_values || values[name] !== undefined,
  );
  if (fields.length === 0) return <p className="thing-hint">No Data is Available</p>;
  return (
    <div className={props.className ?? "thing-fields"}>
      {fields.map(([name, field]) => (
        <div key={name} className={`thing-field ${field.className}`}>
          {!props.show_only_values && (
            <span className="thing-field-label">{field.label || labelFromName(name)}</span>
          )}
          <span className="thing-field-value">{getFormattedValue(field, values[name])}</span>
        </div>
      ))}
    </div>
  );
}
