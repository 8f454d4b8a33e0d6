import { cloneElement, createContext, type ReactElement, type ReactNode, useContext, useId } from "react";
import { Form } from "antd";
import { classes } from "@/kit/controls/classes";
import type { Problems } from "./problems";

/** What has stopped a save: now the fields within say it. A `FormDrawer` brings it along. */
export const StoppedBy = createContext<Problems>({});

interface Described {
  id?: string;
  "aria-labelledby"?: string;
  "aria-describedby"?: string;
}

export interface FieldProps {
  /** Without one the control needs an `aria-label`. */
  label?: ReactNode;
  /** By which `Problems` speak of it. */
  name?: string;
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

/** Says the same where a group of controls has no `Field`. */
export function FieldProblem({ name }: { name: string }) {
  const stop = useContext(StoppedBy)[name];
  return stop && <p className="klvr-error form-problem">{stop}</p>;
}

/** A control under its label, for forms whose page keeps the values. */
export function Field({ label, name = "", required, className, isWide, hint, children, ...own }: FieldProps) {
  const id = useId();
  const stop = useContext(StoppedBy)[name];
  const error = own.error || stop;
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
        label && (
          <span id={labelId}>
            {label}
            {required && "\u00a0*"}
          </span>
        )
      }
    >
      {cloneElement(children, {
        id,
        ...(label && { "aria-labelledby": labelId }),
        ...(notes && { "aria-describedby": notes }),
      })}
    </Form.Item>
  );
}
