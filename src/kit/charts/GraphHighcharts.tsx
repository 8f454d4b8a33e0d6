import { Component, createRef } from "react";
import type { KitProps } from "@/kit/controls/kit-control";
import { type GraphData, graphOptions } from "./graph-data";
import { GraphView } from "./GraphView";
import type { DrawnChart } from "./library";

interface Props extends KitProps {
  graphData?: GraphData;
}

/**
 * The chart of every page. `config` counts when the chart is created; afterwards only another
 * list of series is drawn, so that a live value costs no new axes.
 */
export class GraphHighcharts extends Component<Props> {
  /** `chartRef.current` is the drawn chart. */
  readonly chartRef = createRef<DrawnChart>();
  private readonly options = graphOptions(this.props.graphData?.config);

  override shouldComponentUpdate({ graphData }: Props) {
    return graphData?.series_data !== this.props.graphData?.series_data;
  }

  override render() {
    return (
      <GraphView options={this.options} series={this.props.graphData?.series_data} chartRef={this.chartRef} />
    );
  }
}
