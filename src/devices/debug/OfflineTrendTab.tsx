import { Component } from "react";
import { getDeviceOfflineTrend } from "@/data/endpoints/device-diagnostics";
import { replyOf } from "@/data/requests/outcome";
import { type ChosenPeriod, now } from "@/data/time";
import { GraphHighcharts } from "@/kit/charts/GraphHighcharts";
import { Asked } from "@/kit/feedback/Asked";
import { trendCharts } from "./charts";
import { shownIn, type TabProps, windowOf } from "./tabs";
import { trendPresets, untilNow } from "./windows";
import { WindowSelect } from "./WindowSelect";

interface State {
  chosen?: ChosenPeriod;
  /** "Last 3 Days" end then: choosing them once more brings the newest. */
  chosenAt?: number;
}

export class OfflineTrendTab extends Component<TabProps, State> {
  override state: State = {};

  private readonly fetchOfflineTrend = async () => {
    const { device } = this.props;
    const { range } = shownIn(this.props, this.state.chosen, trendPresets);
    const reply = await replyOf(getDeviceOfflineTrend(device.device_id, windowOf(device, untilNow(range))));
    return trendCharts(reply.trends_graph_data, device.is_rental_asset);
  };

  override render() {
    const { chosen, chosenAt } = this.state;
    return (
      <>
        <div className="debug-controls">
          <WindowSelect
            presets={trendPresets}
            period={shownIn(this.props, chosen, trendPresets).period}
            onChange={(chosen) => this.setState({ chosen, chosenAt: now() })}
          />
        </div>
        <Asked question={[chosen, chosenAt, this.props.firstWindow]} ask={this.fetchOfflineTrend}>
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
