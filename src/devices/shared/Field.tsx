import { cloneElement, type ReactElement, useId } from "react";
import { classes } from "@/kit/controls/classes";
import "./Field.css";

interface Props {
  label: string;
  /** Takes a whole row of `device-fields`. */
  isWide?: boolean;
  error?: string;
  children: ReactElement<{ id?: string }>;
}

/** A labelled control whose value its form keeps. */
export function Field({ label, isWide, error, children }: Props) {
  const id = useId();
  return (
    <div className={classes("device-field", isWide && "wide")}>
      <label htmlFor={id}>{label}</label>
      {cloneElement(children, { id })}
      {error && (
        <p className="klvr-error" role="alert">
          {error}
        </p>
      )}
    </div>
  );
}
