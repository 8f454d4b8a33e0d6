import { Component } from "react";
import { getDeviceOfflineTrend } from "@/data/endpoints/device-diagnostics";
import { replyOf } from "@/data/requests/outcome";
import type { TimeRange } from "@/data/time";
import { GraphHighcharts } from "@/kit/charts/GraphHighcharts";
import { Asked } from "@/kit/feedback/Asked";
import { trendCharts } from "./charts";
import { type TabProps, windowOf } from "./tabs";
import { trendPresets, untilNow } from "./windows";
import { WindowSelect } from "./WindowSelect";

interface State {
  range: TimeRange;
}

export class OfflineTrendTab extends Component<TabProps, State> {
  override state: State = { range: this.props.firstWindow };

  private readonly fetchOfflineTrend = async () => {
    const { device } = this.props;
    const reply = await replyOf(getDeviceOfflineTrend(device.device_id, windowOf(device, this.state.range)));
    return trendCharts(reply.trends_graph_data, device.is_rental_asset);
  };

  override render() {
    const { firstWindow, isDated } = this.props;
    return (
      <>
        <div className="debug-controls">
          <WindowSelect
            presets={trendPresets}
            shown={isDated ? firstWindow : undefined}
            onChange={(range) => this.setState({ range: untilNow(range) })}
          />
        </div>
        <Asked question={this.state.range} ask={this.fetchOfflineTrend}>
          {(charts) =>
            // Without a description the chart says that there is nothing to show.
            charts.length === 0 ? (
              <GraphHighcharts />
            ) : (
              charts.map((chart) => <GraphHighcharts key={chart.name} graphData={chart} />)
            )
          }
        </Asked>
      </>
    );
  }
}
