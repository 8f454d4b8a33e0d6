import { Component } from "react";
import { graphOptions, type GraphData } from "@/kit/charts/graph-data";
import { GraphView } from "@/kit/charts/GraphView";

interface Props {
  graphData: GraphData;
}

/** A chart whose whole description may change with its series: dials whose scale follows the machine. */
export class DetailGraph extends Component<Props> {
  override shouldComponentUpdate({ graphData }: Props) {
    return graphData.series_data !== this.props.graphData.series_data;
  }

  override render() {
    const { config, series_data } = this.props.graphData;
    return <GraphView options={graphOptions(config)} series={series_data} />;
  }
}
