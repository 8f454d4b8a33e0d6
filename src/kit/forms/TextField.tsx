import { Input, type InputProps } from "antd";
import { Field, type FieldProps } from "./Field";

interface Props extends Omit<FieldProps, "children">, Pick<InputProps, "placeholder" | "disabled"> {
  type?: "email";
  value?: string;
  onChange(text: string): void;
}

/** A `Field` for a text. */
export const TextField = ({ type, value, placeholder, disabled, onChange, ...field }: Props) => (
  <Field {...field}>
    <Input
      autoComplete="off"
      {...{ type, value, placeholder, disabled }}
      onChange={({ target }) => onChange(target.value)}
    />
  </Field>
);
