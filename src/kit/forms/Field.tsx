import { cloneElement, type ReactElement, type ReactNode, useId } from "react";
import { Form } from "antd";
import { classes } from "@/kit/controls/classes";

interface Described {
  id?: string;
  "aria-labelledby"?: string;
  "aria-describedby"?: string;
}

export interface FieldProps {
  label: ReactNode;
  /** Puts a star behind a label that has none of its own. */
  required?: boolean;
  className?: string;
  /** Takes a whole row of its `FieldGrid`. */
  isWide?: boolean;
  /** What is wrong with the value. */
  error?: string | false;
  /** What the value means, below the control. */
  hint?: ReactNode;
  children: ReactElement<Described>;
}

/** A control under its label, for forms whose page keeps the values. */
export function Field({ label, required, className, isWide, error, hint, children }: FieldProps) {
  const id = useId();
  const [labelId, errorId, hintId] = [`${id}-label`, `${id}-error`, `${id}-hint`];
  const notes = classes(error && errorId, hint ? hintId : undefined);
  return (
    <Form.Item
      layout="vertical"
      className={classes(isWide && "is-wide", className)}
      htmlFor={id}
      validateStatus={error ? "error" : undefined}
      help={error ? <span id={errorId}>{error}</span> : undefined}
      extra={hint ? <span id={hintId}>{hint}</span> : undefined}
      label={
        <span id={labelId}>
          {label}
          {required && "\u00a0*"}
        </span>
      }
    >
      {cloneElement(children, {
        id,
        "aria-labelledby": labelId,
        ...(notes && { "aria-describedby": notes }),
      })}
    </Form.Item>
  );
}
