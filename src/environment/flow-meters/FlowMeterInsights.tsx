import { Component } from "react";
import CalendarOutlined from "@ant-design/icons/CalendarOutlined";
import type { PageProps } from "@/data/access";
import { NO_VALUE } from "@/data/generator-figures";
import type { Thing, ThingDataRow } from "@/data/records";
import { remember } from "@/data/remember";
import { settled, type Outcome } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import { isDesk } from "@/data/screen";
import type { TimeRange } from "@/data/time";
import { GraphHighcharts } from "@/kit/charts/GraphHighcharts";
import { ParamDateRangeSelector } from "@/kit/dates/ParamDateRangeSelector";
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

interface State {
  period: FlowPeriod;
  /** Absent while it is asked for. */
  apiSumData?: Outcome<ThingDataRow[]>;
  /** None stands for all. */
  flowSelectedThings: number[];
  ascendingOrder?: AssetOrder;
}

/** What went through the flow meters in a chosen time: altogether, over time, and meter by meter. */
export class FlowMeterInsights extends Component<Props, State> {
  override state: State = {
    period: periodNamed(FIRST_RANGE),
    flowSelectedThings: [],
    ascendingOrder: this.props.things.length >= MANY ? "top_ten_assets" : undefined,
  };
  private readonly requests = new RequestSlots();
  private readonly series = remember(flowVolumeData);

  override componentDidMount() {
    void this.thingsDataFunction();
  }

  override componentWillUnmount() {
    this.requests.close();
  }

  thingsDataFunction = async () => {
    const isCurrent = this.requests.claim("volumes");
    const { page, things } = this.props;
    const ids = things.map(({ id }) => id);
    const apiSumData = await settled(loadVolumes(page, ids, this.state.period));
    if (isCurrent()) this.setState({ apiSumData });
  };

  private show(period: FlowPeriod) {
    this.setState({ period, apiSumData: undefined }, this.thingsDataFunction);
  }

  paramRangeChange = (key: string) =>
    this.show(
      key === "custom" ? { ...this.state.period, selectedDateRange: key } : periodNamed(key as RangeKey),
    );

  onOk = (window: TimeRange) => this.show(customPeriod(window));

  customBackBtnClicked = () => this.show(periodNamed(FIRST_RANGE));

  assetFilterSelect = (ids: FilterValue) => this.setState({ flowSelectedThings: chosenOf(ids).map(Number) });

  topAssetFilter = (order: FilterValue) => this.setState({ ascendingOrder: order as AssetOrder });

  private renderConsumption() {
    const { page, things } = this.props;
    const { period, apiSumData, flowSelectedThings, ascendingOrder } = this.state;
    if (!apiSumData) return <SkeletonRows count={3} />;
    if (apiSumData.kind !== "done") {
      return (
        <FailedNotice
          message="The consumption could not be loaded."
          failure={apiSumData}
          onRetry={() => this.show(period)}
        />
      );
    }
    const unit = flowUnitOf(things);
    const series = this.series(apiSumData.reply, things, period);
    const summed = summedVolume(series, flowSelectedThings);
    const assets = things.map(asFilterOption);
    return (
      <>
        <Figures
          asTiles
          valueFirst
          className="flow-kpis"
          figures={kpiData(apiSumData.reply, period).map(({ name, value }) => ({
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
        {/* The names stand on an axis, which is drawn once. */}
        <GraphHighcharts
          key={ascendingOrder}
          graphData={assetWiseFlowGraph(volumeByMeter(series, things, ascendingOrder), unit)}
        />
      </>
    );
  }

  override render() {
    const { selectedDateRange, window } = this.state.period;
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
          {this.renderConsumption()}
        </section>
      </div>
    );
  }
}
