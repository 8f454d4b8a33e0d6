import { Component, type ReactNode } from "react";
import RightOutlined from "@ant-design/icons/RightOutlined";
import { getDeviceDataFiles, getDeviceNetworkDetails } from "@/data/endpoints/device-diagnostics";
import { replyOf } from "@/data/requests/outcome";
import type { TimeRange } from "@/data/time";
import { Asked } from "@/kit/feedback/Asked";
import { Awaited } from "@/kit/feedback/Awaited";
import { HistoricalDataFileDrawer } from "./HistoricalDataFileDrawer";
import { type DebuggedDevice, windowOf } from "./tabs";

interface Props {
  device: DebuggedDevice;
  range: TimeRange;
  filesWindow: TimeRange;
  visit: number;
}

interface State {
  show_data_drawer: boolean;
}

const Count = ({ name, count = <Awaited /> }: { name: string; count?: ReactNode }) => (
  <p className="debug-count">
    <b>{count}</b> <span>{name}</span>
  </p>
);

/** How much a device sent at once, how much later, and in how many files. */
export class DataCounts extends Component<Props, State> {
  override state: State = { show_data_drawer: false };

  private readonly fetchCounts = () => {
    const { device, range } = this.props;
    return replyOf(getDeviceNetworkDetails(device.device_id, windowOf(device, range)));
  };

  private readonly fetchDataFileCount = () => {
    const { device, filesWindow } = this.props;
    const ids = { client_id: device.clientId, device_id: device.device_id };
    const asked = { ...windowOf(device, filesWindow), page_number: 1, page_size: 0 };
    return replyOf(getDeviceDataFiles(ids, asked));
  };

  private readonly openDataFileDrawer = () => this.setState({ show_data_drawer: true });
  private readonly closeDataFileDrawer = () => this.setState({ show_data_drawer: false });

  override render() {
    const { device, range, filesWindow, visit } = this.props;
    return (
      <div className="debug-counts">
        <Asked
          question={[range, visit]}
          ask={this.fetchCounts}
          waiting={
            <>
              <Count name="Historical Data Count" />
              <Count name="Realtime Data Count" />
            </>
          }
        >
          {({ historical_data_count, realtime_data_count }) => (
            <>
              <Count name="Historical Data Count" count={historical_data_count ?? "-"} />
              <Count name="Realtime Data Count" count={realtime_data_count ?? "-"} />
            </>
          )}
        </Asked>
        <Asked
          question={[filesWindow, visit]}
          ask={this.fetchDataFileCount}
          waiting={<Count name="Data Files Received" />}
        >
          {({ total_count, total_files }) => (
            <button type="button" className="debug-count" onClick={this.openDataFileDrawer}>
              <b>
                {total_count ?? total_files ?? 0} <RightOutlined aria-hidden />
              </b>{" "}
              <span>Data Files Received</span>
            </button>
          )}
        </Asked>
        {this.state.show_data_drawer && (
          <HistoricalDataFileDrawer
            device={device}
            range={filesWindow}
            closeDrawer={this.closeDataFileDrawer}
          />
        )}
      </div>
    );
  }
}
