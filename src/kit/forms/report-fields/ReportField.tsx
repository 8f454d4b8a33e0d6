import { type ReactNode, useEffect } from "react";
import { Form } from "antd";
import type { FormStore } from "./with-form-store";

/** What every field of the older report forms is given. The page holds the value. */
export interface ReportFieldProps<Value> {
  id?: string;
  label?: string;
  /** A noun for the messages, such as "Interval". */
  type?: string;
  validation_type?: "string" | "number" | "array";
  value?: Value;
  disabled?: boolean;
  /** Says what is wrong, and comes into view, before the user has changed it. */
  checksAtOnce?: boolean;
}

interface Props extends Omit<ReportFieldProps<unknown>, "disabled"> {
  form: FormStore;
  required?: boolean;
  children: ReactNode;
}

/** Checks all fields, and brings the first wrong one into view. */
const check = (form: FormStore) =>
  form.validateFields().catch(() => {
    const wrong = form.getFieldsError().find(({ errors }) => errors.length);
    if (wrong) form.scrollToField(wrong.name, { block: "center", focus: true });
  });

/** Checks what the user changes, and follows what the page changes. */
export function ReportField({
  form,
  id = "field",
  value,
  required,
  checksAtOnce,
  validation_type,
  type = "",
  ...field
}: Props) {
  useEffect(() => form.setFieldValue(id, value), [form, id, value]);
  useEffect(() => {
    if (checksAtOnce) void check(form);
  }, [form, checksAtOnce]);
  return (
    <Form.Item
      name={id}
      label={field.label}
      initialValue={value}
      rules={[{ required, type: validation_type, message: `Please select ${type}!` }]}
    >
      {field.children}
    </Form.Item>
  );
}
