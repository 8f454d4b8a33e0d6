import { cloneElement, type ReactElement, type ReactNode, useId } from "react";
import { Form } from "antd";

interface Props {
  label: ReactNode;
  className?: string;
  /** What is wrong with the value. */
  error?: string | false;
  children: ReactElement<{ id?: string; "aria-labelledby"?: string }>;
}

/** A control under its label, for forms whose page keeps the values. */
export function Field({ label, className, error, children }: Props) {
  const id = useId();
  return (
    <Form.Item
      layout="vertical"
      className={className}
      htmlFor={id}
      validateStatus={error ? "error" : undefined}
      help={error || undefined}
      label={<span id={`${id}-label`}>{label}</span>}
    >
      {cloneElement(children, { id, "aria-labelledby": `${id}-label` })}
    </Form.Item>
  );
}
