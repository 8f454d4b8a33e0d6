import type { Ref } from "react";
import type { GraphData } from "@/kit/charts/graph-data";
import { GraphHighcharts } from "@/kit/charts/GraphHighcharts";
import { AntSpin } from "@/kit/controls/AntSpin";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { liveValue } from "../../pieces/parameters/figures";
import { ParameterName } from "../../pieces/parameters/ParameterList";
import { TrendRanges } from "../../pieces/parameters/TrendRanges";
import { TrendSummary } from "../../pieces/parameters/TrendSummary";
import type { QuarterHourProps } from "../../pieces/sub-view-props";
import "./fifteen-minutes.css";

interface GraphProps {
  graph?: GraphData;
  chartRef: Ref<GraphHighcharts>;
}

/** Axes are drawn once: a chart that gets its first values is another one than the empty one. */
const Graph = ({ graph, chartRef }: GraphProps) => (
  <GraphHighcharts key={graph ? "drawn" : "empty"} ref={chartRef} graphData={graph} />
);

function Graphs({ trend, readings, averages, readingsRef, averagesRef }: QuarterHourProps) {
  if (trend.isLoading) return <AntSpin className="parameter-graph-loading" />;
  if (trend.failure) {
    return (
      <FailedNotice message="The graphs could not be loaded." failure={trend.failure} onRetry={trend.retry} />
    );
  }
  return (
    <div key={trend.chartKey}>
      <Graph graph={readings} chartRef={readingsRef} />
      <Graph graph={averages} chartRef={averagesRef} />
    </div>
  );
}

/** A parameter as the platform judges it: by its averages over fifteen minutes, below its readings. */
export function FifteenMinGraphSection(props: QuarterHourProps) {
  const { trend, row, lastAverage, isInside } = props;
  const { selected, hasReadings } = trend;
  return (
    <div id="fifteen_min_detailed_view_graph_section" className="parameter-graph">
      {selected && hasReadings && (
        <header className="parameter-graph-head">
          {!isInside && (
            <h2>
              <ParameterName parameter={selected} />
            </h2>
          )}
          <p className="quarter-hour-figures">
            <span>
              Realtime <strong>{liveValue(row, selected.key)}</strong>
            </span>
            <span>
              Last 15 Min Average <strong>{lastAverage}</strong>
            </span>
          </p>
        </header>
      )}
      <TrendRanges trend={trend} />
      <TrendSummary trend={trend} />
      <Graphs {...props} />
    </div>
  );
}
