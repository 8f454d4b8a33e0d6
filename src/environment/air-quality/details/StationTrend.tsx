import { Component } from "react";
import type { PageProps } from "@/data/access";
import { aqiParam } from "@/data/air-quality";
import type { LiveBucket } from "@/data/live";
import { AggregationPeriod } from "@/data/records";
import { isAfterToday, minuteText, now, rangePickerDefaults, RENEWAL, type TimeRange } from "@/data/time";
import { SelectWithRangepicker, type ChosenRange } from "@/kit/dates/SelectWithRangepicker";
import { AntNotification } from "@/kit/feedback/AntNotification";
import type { Answer } from "@/kit/feedback/Asking";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { OutdatedNotice } from "@/kit/feedback/OutdatedNotice";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { InSight } from "@/kit/lists/InSight";
import { FormattedText } from "@/kit/text/FormattedText";
import { AqiScale, LiveAsking, loadAirHours, loadSeries, type LiveList } from "@/monitoring";
import { isNoAqiThing } from "../stations";
import { ParameterRows, ParameterSelect } from "./choosers";
import { withLiveReadings, type PanelParameterRow } from "./readings";
import { TrendBody, type Trend } from "./TrendBody";

const DAY = 86_400;
const LONGEST_RANGE = 7 * DAY;

const lastDay = (upto = now()): TimeRange => [upto - DAY, upto];
const ranges = () => ({ "Last 24 Hours": lastDay() });
const picker = {
  ...rangePickerDefaults,
  format: "DD-MM-YYYY, HH:mm",
  showTime: true,
  disabledDate: isAfterToday,
};

interface Props {
  page: PageProps;
  live: LiveList;
  thing_id: number;
  /** Of the station's last data. */
  time: number;
  rows: readonly PanelParameterRow[];
}

interface State {
  aqiDetailsParam?: string;
  /** A range of the user's own; it gets no live readings. */
  custom?: TimeRange;
  /** How many ranges were refused: each takes the control back to the one that is shown. */
  refusals: number;
}

/** One parameter of a station over time: its readings, and their hourly averages. */
export class StationTrend extends Component<Props, State> {
  override state: State = { aqiDetailsParam: this.props.rows[0]?.key, refusals: 0 };

  getParamTrendData = async (key: string): Promise<Trend> => {
    const { page, thing_id } = this.props;
    const { custom: window = lastDay() } = this.state;
    const [points, hours] = await Promise.all([
      loadSeries(page, thing_id, key, window, AggregationPeriod.raw, "avg"),
      loadAirHours(page, thing_id, key, window),
    ]);
    return { window, points, hours };
  };

  paramClick = (aqiDetailsParam: string) => this.setState({ aqiDetailsParam });

  callingDatePicker = ([from, upto]: ChosenRange, is_custom: boolean) => {
    if (!is_custom || from === undefined) return this.setState({ custom: undefined });
    if (upto - from <= LONGEST_RANGE) return this.setState({ custom: [from, upto] });
    this.setState(({ refusals }) => ({ refusals: refusals + 1 }));
    AntNotification({
      type: "error",
      message: "Error Title",
      description: "Please enter time duration within 7 days",
    });
  };

  private followLive(key: string, trend: Trend, { raw_data }: LiveBucket): Trend {
    const messages = raw_data.filter(({ thing_id }) => thing_id === this.props.thing_id);
    if (messages.length === 0 || this.state.custom) return trend;
    return { ...trend, points: withLiveReadings(trend.points, messages, key), window: lastDay() };
  }

  private renderTrend(parameter: PanelParameterRow, { data: trend, failure, retry, renew }: Answer<Trend>) {
    const { page, thing_id } = this.props;
    if (!trend) {
      if (!failure) return <SkeletonRows count={3} />;
      return <FailedNotice message="The trend could not be loaded." failure={failure} onRetry={retry} />;
    }
    return (
      <InSight className="air-trend-body">
        <OutdatedNotice failure={failure} onRetry={renew} />
        <TrendBody parameter={parameter} trend={trend} timezone={page.user_preferences.timezone} />
        {aqiParam.includes(parameter.key) && !isNoAqiThing(thing_id) && <AqiScale />}
      </InSight>
    );
  }

  override render() {
    const { live, rows, time } = this.props;
    const { aqiDetailsParam, custom, refusals } = this.state;
    const chooser = { rows, dataParam: aqiDetailsParam, paramClick: this.paramClick };
    const parameter = rows.find(({ key }) => key === chooser.dataParam);
    return (
      <section className="klvr-card">
        <h2>
          Parameter Trend <small>(Last Data Receive Time: {minuteText(time, "Never")})</small>
        </h2>
        <div className="air-trend">
          <ParameterRows {...chooser} />
          <div>
            <header>
              <h3>
                <FormattedText text={parameter?.name ?? ""} /> Trends
              </h3>
              <ParameterSelect {...chooser} />
              <SelectWithRangepicker
                key={refusals}
                fromTime={custom?.[0]}
                uptoTime={custom?.[1]}
                ranges={ranges}
                config={picker}
                style_type="dotted"
                onRangeChange={this.callingDatePicker}
              />
            </header>
            {parameter ? (
              <LiveAsking
                live={live}
                question={[parameter.key, custom]}
                ask={() => this.getParamTrendData(parameter.key)}
                follow={(trend, bucket) => this.followLive(parameter.key, trend, bucket)}
                // Readings go on live, their hourly averages don't.
                every={custom ? undefined : RENEWAL}
              >
                {(answer) => this.renderTrend(parameter, answer)}
              </LiveAsking>
            ) : (
              <NoDataComponent />
            )}
          </div>
        </div>
      </section>
    );
  }
}
