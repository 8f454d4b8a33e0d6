import { Component } from "react";
import { sortBy } from "es-toolkit";
import { getThingDataAvailability, getThingDebugData } from "@/data/endpoints/data";
import { failureOf, replyOf } from "@/data/requests/outcome";
import { now, type TimeRange } from "@/data/time";
import { dayOf, debugPresets, DEVICE_ZONE, WindowSelect } from "@/devices";
import { CalendarHeatmap } from "@/kit/charts/CalendarHeatmap";
import { HourlyHeatmap } from "@/kit/charts/HourlyHeatmap";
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
  range: TimeRange;
  selected_date: number;
  /** Without one the tile shows the whole day. */
  selected_hour?: number;
}

const NARROW = 500;
const legend = sortBy(availabilityBands, [({ value }) => -value]);

/** How much of a thing's data arrived: by the day over a window, by the hour for one day. */
export class ThingAvailability extends Component<Props, State> {
  private readonly isNarrow = window.innerWidth <= NARROW;
  private readonly firstPreset = this.isNarrow ? "This Month" : "Last 3 Months";
  override state: State = {
    range: debugPresets()[this.firstPreset],
    selected_date: this.props.firstDay ?? now(),
  };

  private readonly retriveThingDebug = async () => {
    const { thing, is_rental_asset } = this.props;
    const { customer_id, application_id, thing_id } = thing;
    const [from_time, upto_time] = this.state.range;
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
    const [from_time, upto_time] = dayOf(this.state.selected_date);
    const reply = await replyOf(
      getThingDataAvailability(
        { client_id: customer_id, application_id, thing_id },
        { from_time, upto_time, rental: is_rental_asset },
      ),
    );
    return availabilityOf(reply.data_availability);
  };

  private readonly onRangeChangeThingSensor = (range: TimeRange) =>
    this.setState({ range, selected_date: range[1], selected_hour: undefined });

  private hours(hours: Availability[], days: Availability[]) {
    const { selected_date, selected_hour } = this.state;
    const average = percentWithin(days, dayOf(selected_date));
    return (
      <div className="thing-debug-hours">
        <HourlyHeatmap
          zone={DEVICE_ZONE}
          day={selected_date}
          data={hours}
          colors={availabilityBands}
          avgDataAvailabilityPercent={average}
          defaultTooltipText="No Data"
          footerText="Hourly Data Availability %"
          onHourClick={(hour) => this.setState({ selected_hour: hour })}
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
    const { range, selected_date } = this.state;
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
          <Asked question={selected_date} ask={this.fetchHourlyData}>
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
    const { range } = this.state;
    return (
      <section className="klvr-card thing-availability">
        <header>
          <h3>THINGS</h3>
          <WindowSelect shown={range} name={this.firstPreset} onChange={this.onRangeChangeThingSensor} />
        </header>
        <Asked question={range} ask={this.retriveThingDebug}>
          {(days) => this.days(days)}
        </Asked>
      </section>
    );
  }
}
