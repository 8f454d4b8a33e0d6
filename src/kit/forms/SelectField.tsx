import type { SelectProps } from "antd";
import { Select } from "@/kit/controls/Select";
import { Field, type FieldProps } from "./Field";

export type SelectFieldProps<Value> = SelectProps<Value> &
  Pick<FieldProps, "label" | "required" | "error" | "hint">;

/** A `Field` with a select, which takes all other props. */
export const SelectField = <Value,>({ label, required, error, hint, ...select }: SelectFieldProps<Value>) => (
  <Field {...{ label, required, error, hint }}>
    <Select<Value> {...select} />
  </Field>
);
