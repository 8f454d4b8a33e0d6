import { Component } from "react";
import CalendarOutlined from "@ant-design/icons/CalendarOutlined";
import type { PageProps } from "@/data/access";
import { NO_VALUE } from "@/data/generator-figures";
import type { Thing, ThingDataRow } from "@/data/records";
import { remember } from "@/data/remember";
import { isDesk } from "@/data/screen";
import { RENEWAL, type TimeRange } from "@/data/time";
import { GraphHighcharts } from "@/kit/charts/GraphHighcharts";
import { ParamDateRangeSelector } from "@/kit/dates/ParamDateRangeSelector";
import { type Answer, Asking } from "@/kit/feedback/Asking";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { FilterSelectWithSearch, type FilterValue } from "@/kit/filters/FilterSelectWithSearch";
import { asFilterOption, chosenOf } from "@/kit/filters/items";
import { Figures } from "@/kit/text/Figures";
import { flowUnitOf, flowVolumeData, kpiData, summedVolume, volumeByMeter, type AssetOrder } from "./figures";
import { FlowMeterStatus } from "./FlowMeterStatus";
import { loadVolumes } from "./load";
import { assetWiseFlowGraph, flowMeterVolumeGraphData } from "./graphs";
import { customPeriod, paramRanges, periodNamed, type FlowPeriod, type RangeKey } from "./ranges";

const FIRST_RANGE = "last_30_days";
/** With so many meters their order can be chosen. */
const MANY = 10;

const rangeChips = () => [
  ...Object.entries(paramRanges).map(([value, { title }]) => ({ value, title })),
  { value: "custom", title: isDesk() ? "Custom" : <CalendarOutlined aria-label="Custom" /> },
];

const orders = [
  { value: "top_ten_assets", title: "Top 10 Assets" },
  { value: "last_ten_assets", title: "Last 10 Assets" },
];

interface Props {
  page: PageProps;
  things: readonly Thing[];
}

/** What flowed, and in which time. */
interface Consumption {
  period: FlowPeriod;
  rows: ThingDataRow[];
}

interface State {
  /** By its name, which means other hours and days as the page stays open, or a period of the user's own. */
  chosen: RangeKey | FlowPeriod;
  /** None stands for all. */
  flowSelectedThings: number[];
  ascendingOrder?: AssetOrder;
}

/** What went through the flow meters in a chosen time: altogether, over time, and meter by meter. */
export class FlowMeterInsights extends Component<Props, State> {
  override state: State = {
    chosen: FIRST_RANGE,
    flowSelectedThings: [],
    ascendingOrder: this.props.things.length >= MANY ? "top_ten_assets" : undefined,
  };
  private readonly series = remember(flowVolumeData);

  private get period(): FlowPeriod {
    const { chosen } = this.state;
    return typeof chosen === "string" ? periodNamed(chosen) : chosen;
  }

  thingsDataFunction = async (): Promise<Consumption> => {
    const { page, things } = this.props;
    const { period } = this;
    const ids = things.map(({ id }) => id);
    return { period, rows: await loadVolumes(page, ids, period) };
  };

  paramRangeChange = (key: string) =>
    this.setState({
      chosen: key === "custom" ? { ...this.period, selectedDateRange: key } : (key as RangeKey),
    });

  onOk = (window: TimeRange) => this.setState({ chosen: customPeriod(window) });

  customBackBtnClicked = () => this.setState({ chosen: FIRST_RANGE });

  assetFilterSelect = (ids: FilterValue) => this.setState({ flowSelectedThings: chosenOf(ids).map(Number) });

  topAssetFilter = (order: FilterValue) => this.setState({ ascendingOrder: order as AssetOrder });

  private readonly renderConsumption = ({ data, failure, retry }: Answer<Consumption>) => {
    const { page, things } = this.props;
    const { flowSelectedThings, ascendingOrder } = this.state;
    const notice = failure && (
      <FailedNotice
        isLine={data !== undefined}
        message="The consumption could not be loaded."
        failure={failure}
        onRetry={retry}
      />
    );
    if (!data) return notice ?? <SkeletonRows count={3} />;
    const { period, rows } = data;
    const unit = flowUnitOf(things);
    const series = this.series(rows, things, period);
    const summed = summedVolume(series, flowSelectedThings);
    const assets = things.map(asFilterOption);
    return (
      <>
        {notice}
        <Figures
          asTiles
          valueFirst
          className="flow-kpis"
          figures={kpiData(rows, period).map(({ name, value }) => ({
            name,
            value: (
              <>
                {value} {value !== NO_VALUE && <small>{unit}</small>}
              </>
            ),
          }))}
        />
        <header>
          <h2>Flow Volume Summary</h2>
          <FilterSelectWithSearch
            noSpaceForFilterTag
            filterData={[
              {
                optionData: assets,
                selectValue: flowSelectedThings,
                multiSelect: true,
                sorted: true,
                placeholder: "Assets",
              },
            ]}
            applyFilterSelect={this.assetFilterSelect}
          />
        </header>
        <GraphHighcharts
          graphData={flowMeterVolumeGraphData(
            summed,
            period.aggrPeriod,
            unit,
            page.user_preferences.timezone,
          )}
        />
        <header>
          <h2>Flowmeters</h2>
          {ascendingOrder && (
            <FilterSelectWithSearch
              noSpaceForFilterTag
              filterData={[{ optionData: orders, selectValue: ascendingOrder, placeholder: "Assets" }]}
              applyFilterSelect={this.topAssetFilter}
            />
          )}
        </header>
        <GraphHighcharts
          graphData={assetWiseFlowGraph(volumeByMeter(series, things, ascendingOrder), unit)}
        />
      </>
    );
  };

  override render() {
    const { selectedDateRange, window } = this.period;
    return (
      <div id="flow_meter_asset_dashboard_insights">
        <FlowMeterStatus {...this.props} />
        <section className="flow-card klvr-card" aria-label="Consumption">
          <ParamDateRangeSelector
            paramRanges={rangeChips()}
            selected_param_date_range={selectedDateRange}
            from_time={window[0]}
            upto_time={window[1]}
            paramRangeChange={this.paramRangeChange}
            onOk={this.onOk}
            customBackBtnClicked={this.customBackBtnClicked}
          />
          <Asking question={this.state.chosen} every={RENEWAL} ask={this.thingsDataFunction}>
            {this.renderConsumption}
          </Asking>
        </section>
      </div>
    );
  }
}
