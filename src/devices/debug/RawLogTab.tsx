import { Component } from "react";
import { getDeviceRawLogs } from "@/data/endpoints/device-diagnostics";
import { replyOf } from "@/data/requests/outcome";
import { now, type TimeRange } from "@/data/time";
import { InstantRangePicker } from "@/kit/dates/InstantRangePicker";
import { DEVICE_ZONE } from "../shared/states";
import { rawLogReport } from "./csv-files";
import { CsvButton } from "./CsvButton";
import { rawLog } from "./log-layouts";
import { LogTable } from "./LogTable";
import { rawLogRows } from "./rows";
import { type TabProps, windowOf } from "./tabs";
import { dayOf, isAfterDeviceDay } from "./windows";

interface State {
  picked?: TimeRange;
}

const LONGEST_FILE = 86_400;
const presets = () => ({ Today: dayOf(now()) });

export class RawLogTab extends Component<TabProps, State> {
  override state: State = {};

  private get range() {
    return this.state.picked ?? this.props.firstWindow;
  }

  private readonly fetchDeviceErrorRawData = async (page: number, pageSize: number) => {
    const { device } = this.props;
    const reply = await replyOf(
      getDeviceRawLogs(
        { client_id: device.clientId, device_id: device.device_id },
        { ...windowOf(device, this.range), page_no: page, results_per_page: pageSize },
      ),
    );
    return { rows: rawLogRows(reply.raw_logs, pageSize * (page - 1)), total: reply.total_data_count };
  };

  override render() {
    const { device, visit } = this.props;
    const { range } = this;
    return (
      <>
        <div className="debug-controls">
          <InstantRangePicker
            showTime
            zone={DEVICE_ZONE}
            value={range}
            placeholder={["From", "To"]}
            separator=" To "
            allowClear={false}
            presets={presets}
            disabledDate={isAfterDeviceDay}
            onChange={(picked) => picked && this.setState({ picked })}
          />
          <CsvButton
            objection={
              range[1] - range[0] > LONGEST_FILE ? "Please select range between 24 hours" : undefined
            }
            fetchReport={() => rawLogReport(device, range)}
            doneText="CSV Report Downloaded for Device Error Raw Data."
          />
        </div>
        <LogTable {...rawLog} question={range} visit={visit} load={this.fetchDeviceErrorRawData} />
      </>
    );
  }
}
