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
export const TrendSummary = ({ trend: { average, minimum, maximum } }: { trend: ParameterTrend }) => (
  <dl className="trend-summary">
    <Figure icon={<LineChartOutlined aria-hidden />} name="Average" value={average} />
    <Figure icon={<FallOutlined aria-hidden />} name="Minimum" {...minimum} />
    <Figure icon={<RiseOutlined aria-hidden />} name="Maximum" {...maximum} />
  </dl>
);
