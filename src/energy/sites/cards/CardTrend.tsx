import { memo } from "react";
import type { Failure } from "@/data/requests/outcome";
import type { SeriesPoint } from "@/data/series";
import { userZone } from "@/data/time";
import { GraphHighcharts } from "@/kit/charts/GraphHighcharts";
import { timeGraph } from "@/kit/charts/time-graph";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { InSight } from "@/kit/lists/InSight";

interface Props {
  name: string;
  unit?: string;
  /** Absent while they are asked for, and after a failure. */
  points?: readonly SeriesPoint[];
  failure?: Failure;
  height: number;
  /** An amount: half as much stands half as high. From zero, the few degrees or volts that matter would be a flat line. */
  beginsAtZero?: boolean;
  /** Below the time axis, and beside the other. */
  title: string;
  axisTitle?: string;
  onRetry(): void;
}

function graphOf(
  { name, unit, height, title, axisTitle = "", beginsAtZero }: Props,
  points: readonly SeriesPoint[],
) {
  const data = points.filter(([, value]) => value !== null);
  const series = [
    {
      name,
      type: "area",
      data,
      color: "#8695b0",
      fillColor: "#BECBE1",
      marker: { enabled: false },
      threshold: beginsAtZero ? 0 : null,
    },
  ];
  const look = { title, unit, height, timezone: userZone() };
  return timeGraph(look, series, { yAxis: { title: { text: axisTitle } } });
}

/** The day of one value. Another value needs another key: axes are drawn once. */
export const CardTrend = memo(function CardTrend(props: Props) {
  const { points, failure, height, onRetry } = props;
  return (
    <div className="site-card-trend" style={{ minHeight: height }}>
      {failure && (
        <FailedNotice message="The trend could not be loaded." failure={failure} onRetry={onRetry} />
      )}
      {!points && !failure && <SkeletonRows rows={2} />}
      {points && (
        <InSight>
          <GraphHighcharts graphData={graphOf(props, points)} />
        </InSight>
      )}
    </div>
  );
});
