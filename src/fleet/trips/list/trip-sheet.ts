import { clamp, groupBy, sumBy } from "es-toolkit";
import { DASH, decimals } from "@/data/days/texts";
import { listOf, numberOf } from "@/data/lenient";
import type { Mission, TimeFormat } from "@/data/records";
import {
  formatClockTimeByPreference,
  formatRunTime,
  nearestDay,
  readIsoTime,
  startOf,
  type TimeRange,
} from "@/data/time";
import type { ReportRecord } from "@/kit/report/description";
import { dayChartOf, type DayPoint } from "../day-chart";
import { ELECTRIC, GENERATOR } from "../kinds";
import type { Sheet } from "../sheet";
import { tripFigures } from "./columns";
import type { TripsWithFigures } from "./figures";
import { tripSummaryOf } from "./summary";
import { purposeText, tagNameOf, tagsOf } from "./tags";

export const ONGOING = "Ongoing";

export interface TripsInput extends TripsWithFigures {
  pageType: "trips";
  /** The trips began in it. */
  range: TimeRange;
  /** How many trips stand on the pages before. */
  skipped: number;
  /** Of things, by id. */
  names: Map<number, string>;
  isTestDrive: boolean;
  time_format?: TimeFormat;
}

function rowsOf(input: TripsInput): ReportRecord[] {
  const { category, reply, figures, skipped, names, isTestDrive, time_format } = input;
  const tags = tagsOf(reply);
  const firstSerial = (reply.total_mission_count ?? 0) - skipped;
  const isGenerator = category === GENERATOR;
  const timeText = (iso: string) =>
    formatClockTimeByPreference(time_format, readIsoTime(iso), "DD MMM, HH:mm");
  const runTimeText = (seconds: number) =>
    seconds > 0 ? formatRunTime(seconds, " : ") : isGenerator ? DASH : "";

  function tagsText({ order_purpose, tags: ids }: Mission) {
    if (isTestDrive && !isGenerator) return order_purpose ? purposeText(order_purpose) : DASH;
    return listOf(ids)
      .map((id) => tagNameOf(id, tags))
      .join(", ");
  }

  return listOf(reply.Missions).map((trip, place) => {
    const row: ReportRecord = {
      trip_id: trip.Id,
      sl_no: `#${firstSerial - place}`,
      thing_name: names.get(
        listOf(trip.Devices)
          .map(Number)
          .find((id) => names.has(id)) ?? 0,
      ),
      on_time: timeText(trip.StartDate) || DASH,
      off_time: timeText(trip.EndDate) || ONGOING,
      tags: tagsText(trip),
    };
    tripFigures[category].forEach(({ dataIndex }, at) => {
      const value = figures[place]![at]!;
      row[dataIndex] = dataIndex === "runhour" ? runTimeText(value) : decimals(value);
    });
    return row;
  });
}

/**
 * The user's days. Where the customer's begin at another hour, the platform also has some hours of a day
 * beside the period: their trips belong to its first day, or to its last.
 */
function daysOfTrips({ reply, range }: TripsInput): DayPoint[] {
  const [first, last] = range.map((at) => startOf("day", at)) as TimeRange;
  const days = groupBy(listOf(reply.graph_data), ({ time }) => clamp(nearestDay(time), first, last));
  // Whole numbers as keys come in ascending order.
  return Object.entries(days).map(([time, parts]) => {
    const sumOf = (key: Exclude<keyof DayPoint, "time">) => sumBy(parts, (part) => numberOf(part[key]) || 0);
    return {
      time: Number(time),
      runhour: sumOf("runhour"),
      distance_travelled: sumOf("distance_travelled"),
      fuel_consumed: sumOf("fuel_consumed"),
    };
  });
}

export function tripSheetOf(input: TripsInput): Sheet {
  const { category, reply } = input;
  const rows = rowsOf(input);
  const totals = { ...reply.trip_summary, total_trips: reply.total_mission_count ?? 0 };
  return {
    rows,
    summary: rows.length > 0 ? tripSummaryOf(category, totals) : [],
    chart: dayChartOf(daysOfTrips(input), category, category !== ELECTRIC),
  };
}
