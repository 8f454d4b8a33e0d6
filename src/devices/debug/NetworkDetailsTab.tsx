import { Component } from "react";
import { getDeviceNetworkDetails } from "@/data/endpoints/device-diagnostics";
import { replyOf } from "@/data/requests/outcome";
import { type ChosenPeriod, formatTime } from "@/data/time";
import { GraphHighcharts } from "@/kit/charts/GraphHighcharts";
import { Asked } from "@/kit/feedback/Asked";
import { DEVICE_ZONE } from "../shared/states";
import { strengthChart, usagePie } from "./charts";
import { shownIn, type TabProps, windowOf } from "./tabs";
import { untilNow } from "./windows";
import { WindowSelect } from "./WindowSelect";

interface State {
  chosen?: ChosenPeriod;
}

export class NetworkDetailsTab extends Component<TabProps, State> {
  override state: State = {};

  private readonly fetchDeviceNetworkSection = async () => {
    const { device } = this.props;
    const { chosen } = this.state;
    const { range } = shownIn(this.props, chosen);
    // A named period ends tonight, one that was picked until today ends now.
    const asked = Array.isArray(chosen) ? untilNow(range) : range;
    const reply = await replyOf(getDeviceNetworkDetails(device.device_id, windowOf(device, asked)));
    return { usage: usagePie(reply.network_usage_data), strength: strengthChart(reply.network_strength) };
  };

  override render() {
    const { chosen } = this.state;
    const { range, period } = shownIn(this.props, chosen);
    const title = chosen
      ? range.map((at) => formatTime(at, "DD/MM/YYYY", DEVICE_ZONE)).join(" - ")
      : "Last 3 Months";
    return (
      <>
        <div className="debug-controls">
          <WindowSelect period={period} onChange={(chosen) => this.setState({ chosen })} />
        </div>
        <Asked question={[range, this.props.visit]} ask={this.fetchDeviceNetworkSection}>
          {({ usage, strength }) => (
            <div className="debug-charts network">
              <figure>
                <figcaption>{title} Network Usage</figcaption>
                <GraphHighcharts graphData={usage} />
              </figure>
              <figure>
                <figcaption>{title} Network Strength</figcaption>
                <GraphHighcharts graphData={strength} />
              </figure>
            </div>
          )}
        </Asked>
      </>
    );
  }
}
