import { cloneElement, type ReactElement, type ReactNode, useId } from "react";
import { Form } from "antd";
import { classes } from "@/kit/controls/classes";

interface Props {
  label: ReactNode;
  className?: string;
  /** Takes a whole row of its `FieldGrid`. */
  isWide?: boolean;
  /** What is wrong with the value. */
  error?: string | false;
  children: ReactElement<{ id?: string; "aria-labelledby"?: string }>;
}

/** A control under its label, for forms whose page keeps the values. */
export function Field({ label, className, isWide, error, children }: Props) {
  const id = useId();
  return (
    <Form.Item
      layout="vertical"
      className={classes(isWide && "is-wide", className)}
      htmlFor={id}
      validateStatus={error ? "error" : undefined}
      help={error || undefined}
      label={<span id={`${id}-label`}>{label}</span>}
    >
      {cloneElement(children, { id, "aria-labelledby": `${id}-label` })}
    </Form.Item>
  );
}
