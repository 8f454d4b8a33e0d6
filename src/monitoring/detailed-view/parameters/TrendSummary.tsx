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
}

const Figure = ({ icon, name, value, time = 0 }: FigureProps) => (
  <div className="trend-figure">
    <dt>
      {icon} {name}
    </dt>
    <dd>
      <strong>{value}</strong>
      {time > 0 && <small>(On {formatTime(time / 1000, "DD MMM, HH:mm")})</small>}
    </dd>
  </div>
);

/** What the parameter came to in the time shown. */
export function TrendSummary({ trend: { state, average, minimum, maximum } }: { trend: ParameterTrend }) {
  // "NA" is an answer, and there is none yet.
  const waiting = state === "loading" && { value: "…" };
  return (
    <dl className="trend-summary">
      <Figure icon={<LineChartOutlined aria-hidden />} name="Average" value={average} {...waiting} />
      <Figure icon={<FallOutlined aria-hidden />} name="Minimum" {...minimum} {...waiting} />
      <Figure icon={<RiseOutlined aria-hidden />} name="Maximum" {...maximum} {...waiting} />
    </dl>
  );
}
