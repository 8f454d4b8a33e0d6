import { useMemo, useState } from "react";
import { isDesk } from "@/data/screen";
import { GraphHighcharts } from "@/kit/charts/GraphHighcharts";
import type { ParameterTrend, TrendParameter } from "../../pieces/parameters/trend";
import { AqiScale } from "../../pieces/AqiScale";
import { hoursGraph, readingsGraph } from "./graphs";

interface Props {
  trend: ParameterTrend;
  parameter: TrendParameter;
  /** The parameter has a share in the air-quality index, or is the index. */
  isAqiParameter: boolean;
  timezone?: string;
}

/** The readings of a parameter, and its hours in the colours of the air-quality index. */
export function PellmoraTrendSection({ trend, parameter, isAqiParameter, timezone }: Props) {
  const { points, window, period, hours, indices, chartKey } = trend;
  // Chosen once: a drawn axis keeps its title when the window changes.
  const [hasHeadings] = useState(() => isDesk());
  const readings = useMemo(
    () => readingsGraph(parameter, { points, window, period }, hasHeadings, timezone),
    [parameter, points, window, period, hasHeadings, timezone],
  );
  const averages = useMemo(
    () => hoursGraph(parameter, { hours, indices }, hasHeadings, timezone),
    [parameter, hours, indices, hasHeadings, timezone],
  );
  return (
    <div id="pellmora_detailed_view_graph_section" key={chartKey}>
      {parameter.key !== "aqi" && (
        <>
          {hasHeadings && <h3>Raw Trend</h3>}
          <GraphHighcharts graphData={readings} />
        </>
      )}
      {isAqiParameter && (
        <>
          {hasHeadings && <h3>Hourly Average Report</h3>}
          <GraphHighcharts graphData={averages} />
          <AqiScale name={parameter.name} />
        </>
      )}
    </div>
  );
}
