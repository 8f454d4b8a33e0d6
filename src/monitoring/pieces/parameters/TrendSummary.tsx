import FallOutlined from "@ant-design/icons/FallOutlined";
import LineChartOutlined from "@ant-design/icons/LineChartOutlined";
import RiseOutlined from "@ant-design/icons/RiseOutlined";
import type { ReactNode } from "react";
import { formatTime } from "@/data/time";
import { type Figure, Figures } from "@/kit/text/Figures";
import type { ParameterTrend } from "./trend";
import "./trend-summary.css";

interface Summed {
  icon: ReactNode;
  name: string;
  value: string;
  /** In milliseconds, 0 for none. */
  time?: number;
  gauge?: ReactNode;
}

const figureOf = ({ icon, name, value, time = 0, gauge }: Summed): Figure => ({
  className: "trend-figure",
  name: (
    <>
      {icon} {name}
    </>
  ),
  value: (
    <>
      {gauge}
      <strong>{value}</strong>
      {time > 0 && <small>(On {formatTime(time / 1000, "DD MMM, HH:mm")})</small>}
    </>
  ),
});

interface Props {
  trend: Pick<ParameterTrend, "isLoading" | "per" | "average" | "minimum" | "maximum">;
  /** Shows where the average stands. */
  gauge?: ReactNode;
}

/** What the parameter came to in the time shown. */
export function TrendSummary({ trend: { isLoading, per, average, minimum, maximum }, gauge }: Props) {
  // "NA" is an answer, and there is none yet.
  const waiting = isLoading && { value: "…" };
  return (
    <Figures
      asTiles
      className="trend-summary"
      figures={[
        { icon: <LineChartOutlined aria-hidden />, name: "Average", value: average, gauge },
        { icon: <FallOutlined aria-hidden />, name: "Minimum", ...minimum },
        { icon: <RiseOutlined aria-hidden />, name: "Maximum", ...maximum },
      ].map(({ name, ...summed }) =>
        figureOf({ ...summed, name: per ? `${name} per ${per}` : name, ...waiting }),
      )}
    />
  );
}
