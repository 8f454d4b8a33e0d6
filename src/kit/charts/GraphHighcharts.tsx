import { Component, createRef } from "react";
import { remember } from "@/data/remember";
import { type GraphData, graphOptions } from "./graph-data";
import { GraphView } from "./GraphView";
import type { DrawnChart } from "./library";

interface Props {
  graphData?: GraphData;
  isAwaited?: boolean;
}

/** Days or names that stand on the axis, each for a value of the series. */
const namesOf = ({ config }: GraphData = {}) =>
  (config?.xAxis as { categories?: readonly unknown[] } | undefined)?.categories?.join("\n");

/**
 * The chart of every page. `config` counts when the chart is created; afterwards only another list of
 * series is drawn, so that a live value costs no new axes. Other names on the axis are another chart.
 */
export class GraphHighcharts extends Component<Props> {
  /** `chartRef.current` is the drawn chart. */
  readonly chartRef = createRef<DrawnChart>();
  private readonly optionsWith = remember((_names?: string) => graphOptions(this.props.graphData?.config));

  override shouldComponentUpdate({ graphData, isAwaited }: Props) {
    return graphData?.series_data !== this.props.graphData?.series_data || isAwaited !== this.props.isAwaited;
  }

  override render() {
    const { graphData, isAwaited } = this.props;
    const names = namesOf(graphData);
    return (
      <GraphView
        key={names}
        options={this.optionsWith(names)}
        series={graphData?.series_data}
        chartRef={this.chartRef}
        isAwaited={isAwaited}
      />
    );
  }
}
