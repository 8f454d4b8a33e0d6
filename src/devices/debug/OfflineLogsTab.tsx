import { Component } from "react";
import { getDeviceOfflineLogs } from "@/data/endpoints/device-diagnostics";
import { replyOf } from "@/data/requests/outcome";
import type { TimeRange } from "@/data/time";
import { offlineLog } from "./log-layouts";
import { LogTable } from "./LogTable";
import { offlineLogRows } from "./rows";
import { type TabProps, windowOf } from "./tabs";
import { WindowSelect } from "./WindowSelect";

interface State {
  range: TimeRange;
}

export class OfflineLogsTab extends Component<TabProps, State> {
  override state: State = { range: this.props.firstWindow };

  private readonly fetchDeviceOfflineLogs = async (page: number, page_size: number) => {
    const { device } = this.props;
    const asked = { ...windowOf(device, this.state.range), page_number: page, page_size };
    const reply = await replyOf(getDeviceOfflineLogs(device.device_id, asked));
    return { rows: offlineLogRows(reply.offline_data, page_size * (page - 1)), total: reply.total_count };
  };

  override render() {
    const { firstWindow, isDated, visit } = this.props;
    return (
      <>
        <div className="debug-controls">
          <WindowSelect
            shown={isDated ? firstWindow : undefined}
            onChange={(range) => this.setState({ range })}
          />
        </div>
        <LogTable
          {...offlineLog}
          question={this.state.range}
          visit={visit}
          load={this.fetchDeviceOfflineLogs}
        />
      </>
    );
  }
}
