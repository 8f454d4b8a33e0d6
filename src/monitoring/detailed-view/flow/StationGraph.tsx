import { useMemo } from "react";
import type { SeriesPoint } from "@/data/series";
import { GraphHighcharts } from "@/kit/charts/GraphHighcharts";
import { AntSpin } from "@/kit/controls/AntSpin";
import { InSight } from "@/kit/lists/InSight";
import { stationGraph, type StationGraphLook } from "./graphs";

interface Props extends StationGraphLook {
  /** Absent while they are asked for. */
  points?: readonly SeriesPoint[];
  timezone?: string;
}

/** The last day of one reading. */
export function StationGraph({ points, timezone, name, unit, axis, height, isState }: Props) {
  const graph = useMemo(
    () => points && stationGraph({ name, unit, axis, height, isState }, points, timezone),
    [points, timezone, name, unit, axis, height, isState],
  );
  if (!graph) return <AntSpin className="station-graph-loading" style={{ height }} />;
  return (
    <InSight className="station-graph">
      <GraphHighcharts graphData={graph} />
    </InSight>
  );
}
