import { Component } from "react";
import { getDeviceOfflineLogs } from "@/data/endpoints/device-diagnostics";
import { replyOf } from "@/data/requests/outcome";
import type { ChosenPeriod } from "@/data/time";
import { offlineLog } from "./log-layouts";
import { LogTable } from "./LogTable";
import { offlineLogRows } from "./rows";
import { shownIn, type TabProps, windowOf } from "./tabs";
import { WindowSelect } from "./WindowSelect";

interface State {
  chosen?: ChosenPeriod;
}

export class OfflineLogsTab extends Component<TabProps, State> {
  override state: State = {};

  private readonly fetchDeviceOfflineLogs = async (page: number, page_size: number) => {
    const { device } = this.props;
    const { range } = shownIn(this.props, this.state.chosen);
    const asked = { ...windowOf(device, range), page_number: page, page_size };
    const reply = await replyOf(getDeviceOfflineLogs(device.device_id, asked));
    return { rows: offlineLogRows(reply.offline_data, page_size * (page - 1)), total: reply.total_count };
  };

  override render() {
    const { range, period } = shownIn(this.props, this.state.chosen);
    return (
      <>
        <div className="debug-controls">
          <WindowSelect period={period} onChange={(chosen) => this.setState({ chosen })} />
        </div>
        <LogTable
          {...offlineLog}
          question={range}
          visit={this.props.visit}
          load={this.fetchDeviceOfflineLogs}
        />
      </>
    );
  }
}
