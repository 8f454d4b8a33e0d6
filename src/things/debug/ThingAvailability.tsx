import { Component } from "react";
import { sortBy } from "es-toolkit";
import { getThingDataAvailability, getThingDebugData } from "@/data/endpoints/data";
import { failureOf, replyOf } from "@/data/requests/outcome";
import { type ChosenPeriod, now, rangeNow } from "@/data/time";
import { dayOf, debugPresets, DEVICE_ZONE, WindowSelect } from "@/devices";
import { CalendarHeatmap } from "@/kit/charts/CalendarHeatmap";
import { HourlyHeatmap } from "@/kit/charts/HourlyHeatmap";
import { NewDay } from "@/kit/dates/NewDay";
import { Asked } from "@/kit/feedback/Asked";
import { type Availability, availabilityBands, availabilityOf, percentWithin } from "./availability";
import type { DebuggedThing } from "./paths";

interface Props {
  thing: DebuggedThing;
  is_rental_asset?: boolean;
  /** Any time of the day whose hours are shown first; today when missing. */
  firstDay?: number;
  /** The platform won't tell this user about the thing. */
  onRefused(message: string): void;
}

interface State {
  period: ChosenPeriod;
  /** Any time of the day whose hours are shown; of the period's newest one when missing. */
  selected_date?: number;
  /** Without one the tile shows the whole day. */
  selected_hour?: number;
}

const NARROW = 500;
const legend = sortBy(availabilityBands, [({ value }) => -value]);

/** How much of a thing's data arrived: by the day over a window, by the hour for one day. */
export class ThingAvailability extends Component<Props, State> {
  private readonly isNarrow = window.innerWidth <= NARROW;
  override state: State = {
    period: this.isNarrow ? "This Month" : "Last 3 Months",
    selected_date: this.props.firstDay,
  };

  private get range() {
    return rangeNow(this.state.period, debugPresets)!;
  }

  private get day() {
    return dayOf(this.state.selected_date ?? Math.min(this.range[1], now()));
  }

  private readonly retriveThingDebug = async () => {
    const { thing, is_rental_asset } = this.props;
    const { customer_id, application_id, thing_id } = thing;
    const [from_time, upto_time] = this.range;
    const reply = await replyOf(
      getThingDebugData(
        { client_id: customer_id, application_id, thing_id },
        {
          from_time,
          upto_time,
          page_no: 1,
          results_per_page: 10,
          debug_type: "all",
          filter_type: "total_error",
          rental: is_rental_asset,
        },
      ),
    ).catch((error: unknown) => {
      const { kind, message } = failureOf(error);
      if (kind === "refused") this.props.onRefused(message);
      throw error;
    });
    return availabilityOf(reply.data_availability);
  };

  private readonly fetchHourlyData = async () => {
    const { thing, is_rental_asset } = this.props;
    const { customer_id, application_id, thing_id } = thing;
    const [from_time, upto_time] = this.day;
    const reply = await replyOf(
      getThingDataAvailability(
        { client_id: customer_id, application_id, thing_id },
        { from_time, upto_time, rental: is_rental_asset },
      ),
    );
    return availabilityOf(reply.data_availability);
  };

  private readonly onRangeChangeThingSensor = (period: ChosenPeriod) =>
    this.setState({ period, selected_date: undefined, selected_hour: undefined });

  private readonly beginDay = () => this.forceUpdate();

  private hours(hours: Availability[], days: Availability[]) {
    const { selected_hour } = this.state;
    const average = percentWithin(days, this.day);
    return (
      <div className="thing-debug-hours">
        <HourlyHeatmap
          zone={DEVICE_ZONE}
          day={this.day[0]}
          data={hours}
          colors={availabilityBands}
          avgDataAvailabilityPercent={average}
          defaultTooltipText="No Data"
          footerText="Hourly Data Availability %"
          onHourClick={(hour) => this.setState({ selected_date: hour, selected_hour: hour })}
        />
        <output className="thing-debug-tile">
          <b>
            {selected_hour === undefined
              ? average
              : percentWithin(hours, [selected_hour, selected_hour + 3599])}
          </b>{" "}
          Data Availability
        </output>
      </div>
    );
  }

  private days(days: Availability[]) {
    const { range } = this;
    return (
      <>
        <h4>DATA AVAILABILITY</h4>
        <div className="thing-debug-maps">
          <CalendarHeatmap
            zone={DEVICE_ZONE}
            startDate={range[0]}
            endDate={range[1]}
            data={days}
            colors={availabilityBands}
            defaultColor={availabilityBands[0]!.color}
            showMonth={this.isNarrow ? 2 : 3}
            monthSpace={this.isNarrow ? 20 : 40}
            rectWidth={20}
            onDateClick={({ date }) => this.setState({ selected_date: date, selected_hour: undefined })}
          />
          <Asked question={this.day} ask={this.fetchHourlyData}>
            {(hours) => this.hours(hours, days)}
          </Asked>
        </div>
        <ul className="thing-debug-legend">
          {legend.map(({ color, text }) => (
            <li key={text}>
              <i style={{ background: color }} /> {text}
            </li>
          ))}
        </ul>
      </>
    );
  }

  override render() {
    return (
      <section className="klvr-card thing-availability">
        <NewDay zone={DEVICE_ZONE} onBegin={this.beginDay} />
        <header>
          <h3>THINGS</h3>
          <WindowSelect period={this.state.period} onChange={this.onRangeChangeThingSensor} />
        </header>
        <Asked question={this.range} ask={this.retriveThingDebug}>
          {(days) => this.days(days)}
        </Asked>
      </section>
    );
  }
}
