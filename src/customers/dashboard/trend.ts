import { sortBy } from "es-toolkit";
import { listOf } from "@/data/lenient";
import type { MonthlyDataCount } from "@/data/records";
import { isPhone } from "@/data/screen";
import { addTime, formatTime, now, startOf } from "@/data/time";
import type { GraphData } from "@/kit/charts/graph-data";

const MONTHS = 12;
const DEFAULT_ZONE = "Asia/Kolkata";

/** The last twelve months by the client's calendar, the oldest first. A count of 0 is none. */
export function monthsOf({ monthly_data_count, clep_timezone }: Partial<MonthlyDataCount>, at = now()) {
  const zone = clep_timezone || DEFAULT_ZONE;
  const given = listOf(monthly_data_count);
  const monthOf = (timestamp: number) => formatTime(timestamp, "MMM YYYY", zone);
  const slot = (back: number): Partial<(typeof given)[number]> & { timestamp: number } => {
    const timestamp = addTime(startOf("month", at, zone), -back, "month", zone);
    return given.find((entry) => monthOf(entry.timestamp) === monthOf(timestamp)) ?? { timestamp };
  };
  const entries = given.length === MONTHS ? given : Array.from({ length: MONTHS }, (_, back) => slot(back));
  return sortBy(entries, [({ timestamp }) => Number(timestamp)]).map((entry) => ({
    name: monthOf(entry.timestamp),
    things: Number(entry.thing_count) || null,
    devices: Number(entry.devices_count) || null,
  }));
}

export function getThingDeviceTrendGraphStructure(monthly: Partial<MonthlyDataCount>): GraphData {
  const months = monthsOf(monthly);
  return {
    config: {
      chart: { type: "column", height: isPhone() ? 180 : 250 },
      title: { text: "" },
      xAxis: {
        categories: months.map(({ name }) => name),
        labels: {
          step: isPhone() ? 2 : 1,
          style: { fontSize: "11px" },
          rotation: 0,
          formatter: ({ value }: { value: unknown }) => String(value).replace(" ", "<br>"),
        },
      },
      yAxis: { min: 0, tickPixelInterval: 30, allowDecimals: false, title: { text: "" } },
      tooltip: { shared: true },
      legend: {
        enabled: true,
        symbolRadius: 0,
        itemDistance: 8,
        itemStyle: { fontSize: innerWidth <= 375 ? "10px" : "12px" },
      },
      plotOptions: { column: { pointPadding: 0, borderWidth: 0 } },
    },
    series_data: [
      { name: "Things Onboarded", color: "#4274BB", data: months.map(({ things }) => things) },
      { name: "Devices Connected", color: "#B3C7E3", data: months.map(({ devices }) => devices) },
    ],
  };
}
