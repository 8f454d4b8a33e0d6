import { memo } from "react";
import { KpiRow, type KpiRowProps } from "./KpiRow";

/** The tiles at the top of a dashboard, by which its things are filtered. */
export const DashboardKpis = memo(({ justify = "center", ...row }: KpiRowProps) => (
  <KpiRow {...row} justify={justify} columnClass="card-col" />
));
