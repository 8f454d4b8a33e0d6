import { Component } from "react";
import { getDeviceDataFiles } from "@/data/endpoints/device-diagnostics";
import { listOf } from "@/data/lenient";
import { replyOf } from "@/data/requests/outcome";
import { formatTime, type TimeRange } from "@/data/time";
import { AntDrawer } from "@/kit/controls/AntDrawer";
import { DEVICE_ZONE } from "../shared/states";
import { dataFiles } from "./log-layouts";
import { LogTable } from "./LogTable";
import { type DebuggedDevice, windowOf } from "./tabs";

interface Props {
  device: DebuggedDevice;
  range: TimeRange;
  closeDrawer(): void;
}

interface State {
  rowsShown: number;
}

const RENTAL_PAGE_SIZES = ["10", "20", "30", "40", "50", "60"];

/** The files in which a device sent what it had kept while it was unreachable. */
export class HistoricalDataFileDrawer extends Component<Props, State> {
  override state: State = { rowsShown: 0 };

  private readonly fetchDataFiles = async (page: number, page_size: number) => {
    const { device, range } = this.props;
    const ids = { client_id: device.clientId, device_id: device.device_id };
    const asked = { ...windowOf(device, range), page_number: page, page_size };
    const reply = await replyOf(getDeviceDataFiles(ids, asked));
    return { rows: listOf(reply.data_file_details), total: reply.total_files };
  };

  override render() {
    const { device, range, closeDrawer } = this.props;
    const [from, upto] = range.map((at) => formatTime(at, "DD MMM YYYY", DEVICE_ZONE));
    return (
      <AntDrawer
        visible
        className="historical-data-drawer"
        title={`Historical Data File Received - ${this.state.rowsShown}`}
        size="min(820px, 100vw)"
        maskClosable={false}
        onClose={closeDrawer}
      >
        <p>
          <b>Historical Files</b> From {from} To {upto}
        </p>
        <LogTable
          {...dataFiles}
          question={range}
          pageSizes={device.is_rental_asset ? RENTAL_PAGE_SIZES : undefined}
          load={this.fetchDataFiles}
          onRowsShown={(rowsShown) => this.setState({ rowsShown })}
        />
      </AntDrawer>
    );
  }
}
