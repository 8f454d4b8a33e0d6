import { Component } from "react";
import type { PageProps } from "@/data/access";
import { aqiParam } from "@/data/air-quality";
import type { LiveBucket } from "@/data/live";
import { AggregationPeriod } from "@/data/records";
import { type Failure, failureIn, newerOf, settled, type Outcome } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import {
  isAfterToday,
  minuteText,
  now,
  rangePickerDefaults,
  RENEWAL,
  renewEvery,
  type TimeRange,
} from "@/data/time";
import { SelectWithRangepicker, type ChosenRange } from "@/kit/dates/SelectWithRangepicker";
import { AntNotification } from "@/kit/feedback/AntNotification";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { OutdatedNotice } from "@/kit/feedback/OutdatedNotice";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { InSight } from "@/kit/lists/InSight";
import { FormattedText } from "@/kit/text/FormattedText";
import { AqiScale, loadAirHours, loadSeries, type LiveList } from "@/monitoring";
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
  /** Absent while it is asked for. */
  trend?: Outcome<Trend>;
  /** Of the last attempt. */
  failure?: Failure;
}

/** One parameter of a station over time: its readings, and their hourly averages. */
export class StationTrend extends Component<Props, State> {
  override state: State = { aqiDetailsParam: this.props.rows[0]?.key, refusals: 0 };
  private readonly requests = new RequestSlots();
  private stopListening?: () => void;
  private endRenewal?: () => void;

  override componentDidMount() {
    this.stopListening = this.props.live.listen({
      onData: this.followLive,
      onCatchUp: this.getParamTrendData,
    });
    // Readings go on live, their hourly averages don't.
    this.endRenewal = renewEvery(RENEWAL, () => !this.state.custom && void this.getParamTrendData());
    void this.getParamTrendData();
  }

  override componentWillUnmount() {
    this.endRenewal?.();
    this.stopListening?.();
    this.requests.close();
  }

  getParamTrendData = async () => {
    const isCurrent = this.requests.claim("trend");
    const { page, thing_id } = this.props;
    const { aqiDetailsParam: key, custom: window = lastDay() } = this.state;
    if (!key) return;
    const parts = Promise.all([
      loadSeries(page, thing_id, key, window, AggregationPeriod.raw, "avg"),
      loadAirHours(page, thing_id, key, window),
    ]);
    const outcome = await settled(parts.then(([points, hours]): Trend => ({ window, points, hours })));
    if (isCurrent())
      this.setState(({ trend }) => ({ trend: newerOf(trend, outcome), failure: failureIn(outcome) }));
    return outcome;
  };

  private readonly choose = (choice: Pick<State, "aqiDetailsParam"> | Pick<State, "custom">) =>
    this.setState({ ...choice, trend: undefined }, this.getParamTrendData);

  paramClick = (aqiDetailsParam: string) => this.choose({ aqiDetailsParam });

  callingDatePicker = ([from, upto]: ChosenRange, is_custom: boolean) => {
    if (!is_custom || from === undefined) return this.choose({ custom: undefined });
    if (upto - from <= LONGEST_RANGE) return this.choose({ custom: [from, upto] });
    this.setState(({ refusals }) => ({ refusals: refusals + 1 }));
    AntNotification({
      type: "error",
      message: "Error Title",
      description: "Please enter time duration within 7 days",
    });
  };

  private readonly followLive = ({ raw_data }: LiveBucket) => {
    const messages = raw_data.filter(({ thing_id }) => thing_id === this.props.thing_id);
    if (messages.length === 0) return;
    this.setState(({ trend, custom, aqiDetailsParam }) => {
      if (trend?.kind !== "done" || custom || !aqiDetailsParam) return null;
      const points = withLiveReadings(trend.reply.points, messages, aqiDetailsParam);
      return { trend: { ...trend, reply: { ...trend.reply, points, window: lastDay() } } };
    });
  };

  private renderTrend(parameter: PanelParameterRow | undefined) {
    const { page, thing_id } = this.props;
    const { trend, failure } = this.state;
    if (!parameter) return <NoDataComponent />;
    if (!trend) return <SkeletonRows count={3} />;
    if (trend.kind !== "done") {
      return (
        <FailedNotice
          message="The trend could not be loaded."
          failure={trend}
          onRetry={() => this.choose({})}
        />
      );
    }
    return (
      <InSight className="air-trend-body">
        <OutdatedNotice failure={failure} onRetry={this.getParamTrendData} />
        <TrendBody parameter={parameter} trend={trend.reply} timezone={page.user_preferences.timezone} />
        {aqiParam.includes(parameter.key) && !isNoAqiThing(thing_id) && <AqiScale />}
      </InSight>
    );
  }

  override render() {
    const { rows, time } = this.props;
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
            {this.renderTrend(parameter)}
          </div>
        </div>
      </section>
    );
  }
}
