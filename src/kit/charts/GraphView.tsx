import type { RefObject } from "react";
import { classes } from "@/kit/controls/classes";
import { PartGuard } from "@/kit/feedback/PartGuard";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { Chart } from "./Chart";
import type { GraphSeries } from "./graph-data";
import type { DrawnChart, Options } from "./library";
import "./GraphView.css";

interface Props {
  options: Options;
  series: readonly GraphSeries[] | undefined;
  chartRef?: RefObject<DrawnChart | null>;
  emptyText?: string;
  /** Its data are on their way: it keeps the room that it will need. */
  isAwaited?: boolean;
}

/** A chart, or a word in its place when there is nothing to draw. */
export function GraphView({
  options,
  series,
  chartRef,
  emptyText = "No Chart Data to Show",
  isAwaited,
}: Props) {
  if (isAwaited) {
    return (
      <div style={{ height: options.chart?.height ?? undefined, overflow: "hidden" }}>
        <SkeletonRows />
      </div>
    );
  }
  if (!series?.length) return <div className="graph-container-no-data">{emptyText}</div>;
  return (
    <div className={classes("graph-container", !options.chart?.height && "graph-fills-place")}>
      <PartGuard name="The chart">
        <Chart options={{ ...options, series: series as Options["series"] }} chartRef={chartRef} />
      </PartGuard>
    </div>
  );
}
