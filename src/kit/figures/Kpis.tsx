import { memo } from "react";
import { KpiRow, type KpiRowProps } from "./KpiRow";

interface Props extends Omit<KpiRowProps, "justify"> {
  /** Class of every tile's column. */
  type?: string;
}

/** The figures of a report or a page. */
export const Kpis = memo(({ type = "rounded-sharp-corner-shadow", ...row }: Props) => (
  <KpiRow {...row} columnClass={type} />
));
