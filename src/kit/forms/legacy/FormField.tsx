import type { ReactNode } from "react";
import { Form, type FormItemProps } from "antd";

interface Props extends Pick<
  FormItemProps,
  "label" | "rules" | "initialValue" | "className" | "valuePropName"
> {
  /** The field's name in the store. */
  id: string;
  /** One control with `value` and `onChange`, such as a kit control. */
  children: ReactNode;
}

/** Binds a control to the form's store. Its error shows once the user has changed it, or all fields were checked. */
export const FormField = ({ id, ...field }: Props) => <Form.Item name={id} {...field} />;
