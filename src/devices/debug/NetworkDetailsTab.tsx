import { Component } from "react";
import { getDeviceNetworkDetails } from "@/data/endpoints/device-diagnostics";
import { replyOf } from "@/data/requests/outcome";
import { formatTime, type TimeRange } from "@/data/time";
import { GraphHighcharts } from "@/kit/charts/GraphHighcharts";
import { Asked } from "@/kit/feedback/Asked";
import { DEVICE_ZONE } from "../shared/states";
import { strengthChart, usagePie } from "./charts";
import { type TabProps, windowOf } from "./tabs";
import { untilNow } from "./windows";
import { WindowSelect } from "./WindowSelect";

interface State {
  range: TimeRange;
  dateChanged: boolean;
}

export class NetworkDetailsTab extends Component<TabProps, State> {
  override state: State = { range: this.props.firstWindow, dateChanged: false };

  private readonly fetchDeviceNetworkSection = async () => {
    const { device } = this.props;
    const reply = await replyOf(
      getDeviceNetworkDetails(device.device_id, windowOf(device, this.state.range)),
    );
    return { usage: usagePie(reply.network_usage_data), strength: strengthChart(reply.network_strength) };
  };

  override render() {
    const { firstWindow, isDated, visit } = this.props;
    const { range, dateChanged } = this.state;
    const period = dateChanged
      ? range.map((at) => formatTime(at, "DD/MM/YYYY", DEVICE_ZONE)).join(" - ")
      : "Last 3 Months";
    return (
      <>
        <div className="debug-controls">
          <WindowSelect
            shown={isDated ? firstWindow : undefined}
            onChange={(picked) => this.setState({ range: untilNow(picked), dateChanged: true })}
          />
        </div>
        <Asked question={[range, visit]} ask={this.fetchDeviceNetworkSection}>
          {({ usage, strength }) => (
            <div className="debug-charts network">
              <figure>
                <figcaption>{period} Network Usage</figcaption>
                <GraphHighcharts graphData={usage} />
              </figure>
              <figure>
                <figcaption>{period} Network Strength</figcaption>
                <GraphHighcharts graphData={strength} />
              </figure>
            </div>
          )}
        </Asked>
      </>
    );
  }
}
