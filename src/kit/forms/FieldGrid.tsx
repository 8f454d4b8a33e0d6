import type { HTMLAttributes } from "react";
import { classes } from "@/kit/controls/classes";
import "./FieldGrid.css";

/** `Field`s in two columns where there is room. A child of the class "is-wide" takes a whole row. */
export const FieldGrid = ({ className, ...rest }: HTMLAttributes<HTMLDivElement>) => (
  <div className={classes("field-grid", className)} {...rest} />
);
