import FallOutlined from "@ant-design/icons/FallOutlined";
import LineChartOutlined from "@ant-design/icons/LineChartOutlined";
import RiseOutlined from "@ant-design/icons/RiseOutlined";
import type { ReactNode } from "react";
import { formatTime } from "@/data/time";
import type { ParameterTrend } from "./trend";
import "./trend-summary.css";

interface FigureProps {
  icon: ReactNode;
  name: string;
  value: string;
  /** In milliseconds, 0 for none. */
  time?: number;
  gauge?: ReactNode;
}

const Figure = ({ icon, name, value, time = 0, gauge }: FigureProps) => (
  <div className="trend-figure">
    <dt>
      {icon} {name}
    </dt>
    <dd>
      {gauge}
      <strong>{value}</strong>
      {time > 0 && <small>(On {formatTime(time / 1000, "DD MMM, HH:mm")})</small>}
    </dd>
  </div>
);

interface Props {
  trend: Pick<ParameterTrend, "state" | "average" | "minimum" | "maximum">;
  /** Shows where the average stands. */
  gauge?: ReactNode;
}

/** What the parameter came to in the time shown. */
export function TrendSummary({ trend: { state, average, minimum, maximum }, gauge }: Props) {
  // "NA" is an answer, and there is none yet.
  const waiting = state === "loading" && { value: "…" };
  return (
    <dl className="trend-summary">
      <Figure
        icon={<LineChartOutlined aria-hidden />}
        name="Average"
        value={average}
        gauge={gauge}
        {...waiting}
      />
      <Figure icon={<FallOutlined aria-hidden />} name="Minimum" {...minimum} {...waiting} />
      <Figure icon={<RiseOutlined aria-hidden />} name="Maximum" {...maximum} {...waiting} />
    </dl>
  );
}
