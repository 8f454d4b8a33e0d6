import { Component, memo } from "react";
import { getDeviceErrorLogs, getDeviceErrorSummary } from "@/data/endpoints/device-diagnostics";
import { listOf } from "@/data/lenient";
import { replyOf } from "@/data/requests/outcome";
import type { ChosenPeriod, TimeRange } from "@/data/time";
import { GraphHighcharts } from "@/kit/charts/GraphHighcharts";
import { Asked } from "@/kit/feedback/Asked";
import { Awaited } from "@/kit/feedback/Awaited";
import { SlowNotice } from "@/kit/feedback/SlowNotice";
import { SelectWithFilter } from "@/kit/filters/SelectWithFilter";
import type { TagSelection } from "@/kit/filters/tag-filter";
import { pieChartGraphData, pieHeight } from "./charts";
import { deviceErrorReport } from "./csv-files";
import { CsvButton } from "./CsvButton";
import { DataCounts } from "./DataCounts";
import { type ClassSummary, filterConfigOf, namesOf, reducedFilter, summaryOf } from "./errors";
import { errorLog } from "./log-layouts";
import { LogTable } from "./LogTable";
import { shownIn, type TabProps, windowOf } from "./tabs";
import { WindowSelect } from "./WindowSelect";

interface Props extends TabProps {
  /** The window of the data files, where the address names one. */
  filesWindow?: TimeRange;
}

interface State {
  chosen?: ChosenPeriod;
  filter: TagSelection;
  /** The newest that has arrived: it says what "all" stands for. */
  summary: readonly ClassSummary[];
}

const noErrors = summaryOf(undefined);

/** Without a summary, which is on its way then, the pies have their places. */
const ErrorPies = memo(({ summary }: { summary?: readonly ClassSummary[] }) => (
  <div className="debug-charts errors">
    {(summary ?? noErrors).map((one) => (
      <figure key={one.key}>
        <figcaption>
          {one.name} Errors - {summary ? one.total : <Awaited digits={3} />}
        </figcaption>
        {!summary && <div style={{ height: pieHeight() }} />}
        {summary &&
          (one.chart.length > 0 ? (
            <GraphHighcharts graphData={pieChartGraphData(one)} />
          ) : (
            <p className="debug-nothing">No chart data to show</p>
          ))}
      </figure>
    ))}
  </div>
));

const awaitedPies = (
  <>
    <SlowNotice />
    <ErrorPies />
  </>
);

export class DeviceErrorTab extends Component<Props, State> {
  override state: State = { filter: {}, summary: [] };

  private get errorNames() {
    return namesOf(this.state.filter, this.state.summary);
  }

  private get shown() {
    return shownIn(this.props, this.state.chosen);
  }

  private readonly fetchPieChartData = async () => {
    const { device } = this.props;
    const reply = await replyOf(getDeviceErrorSummary(device.device_id, windowOf(device, this.shown.range)));
    return summaryOf(reply.error_cumulative);
  };

  private readonly takeSummary = (summary: ClassSummary[]) =>
    this.setState(({ filter }) => ({ summary, filter: reducedFilter(filter, summary) }));

  private readonly fetchFilterErrorLogs = async (page: number, page_size: number) => {
    const { device } = this.props;
    const window = windowOf(device, this.shown.range);
    const asked = { ...window, page_number: page, page_size, error_name: this.errorNames };
    const reply = await replyOf(getDeviceErrorLogs(device.device_id, asked));
    return { rows: listOf(reply.error_logs), total: reply.total_errors };
  };

  override render() {
    const { device, filesWindow, visit } = this.props;
    const { filter } = this.state;
    const { range, period } = this.shown;
    return (
      <>
        <div className="debug-controls">
          <WindowSelect period={period} onChange={(chosen) => this.setState({ chosen })} />
          <CsvButton
            fetchReport={() => deviceErrorReport(device, range, filter)}
            doneText="CSV Report Downloaded for Device Error Log Data."
          />
        </div>
        <DataCounts device={device} range={range} filesWindow={filesWindow ?? range} visit={visit} />
        <Asked
          question={[range, visit]}
          ask={this.fetchPieChartData}
          onAnswer={this.takeSummary}
          waiting={awaitedPies}
        >
          {(summary) => (
            <>
              <ErrorPies summary={summary} />
              <h3 className="debug-heading">Filter Errors</h3>
              <SelectWithFilter
                config={filterConfigOf(summary)}
                defaultValue={reducedFilter(filter, summary)}
                onFilterChange={(chosen) => this.setState({ filter: chosen })}
              />
            </>
          )}
        </Asked>
        <LogTable
          {...errorLog}
          question={[range, this.errorNames]}
          visit={visit}
          load={this.fetchFilterErrorLogs}
        />
      </>
    );
  }
}
