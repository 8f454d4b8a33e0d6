import type { ReactNode } from "react";
import { classes } from "@/kit/controls/classes";
import { ParameterName } from "../../pieces/parameters/ParameterList";
import type { TrendParameter } from "../../pieces/parameters/trend";

interface Props {
  parameter: TrendParameter;
  /** How much it is now; "NA" where nobody knows, nothing for what has no such value. */
  value?: string;
  /** Stands behind the name. */
  children?: ReactNode;
}

/** A wide window names the parameter; on others a select does, and the value says what it is. */
export const GraphHead = ({ parameter, value, children }: Props) => (
  <header className={classes("parameter-graph-head", value === undefined && "on-wide-windows")}>
    <h2 className="on-wide-windows">
      <ParameterName parameter={parameter} />
      {children}
    </h2>
    {value !== undefined && (
      <p>
        <span className="on-narrow-windows">Realtime Value </span>
        <strong>{value}</strong>
        {value !== "NA" && <span className="on-narrow-windows"> {parameter.unit}</span>}
      </p>
    )}
  </header>
);
