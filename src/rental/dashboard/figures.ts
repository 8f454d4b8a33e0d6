import { round } from "es-toolkit";
import { decimals } from "@/data/days/texts";
import { numberOf } from "@/data/lenient";
import type { OrderSummary, RentalOrders, ThingsListResponse } from "@/data/records";
import { isPhone } from "@/data/screen";
import { formatTime, nearestDay } from "@/data/time";
import type { GraphData } from "@/kit/charts/graph-data";

const NONE = "NA";
type Count = number | typeof NONE;

const countOf = (value: unknown): Count =>
  Number.isNaN(numberOf(value)) ? NONE : Math.trunc(numberOf(value));
const amountOf = (value: unknown) => decimals(value, NONE);

export const revenueDetails = (summary: OrderSummary = {}) => ({
  total_rev: amountOf(summary.total_bill_till_now),
  this_month_rev: amountOf(summary.this_month_income),
  last_month_rev: amountOf(summary.last_month_income),
  total_order: countOf(summary.total_orders),
  this_month_order: countOf(summary.this_month_order),
  last_month_order: countOf(summary.last_month_order),
});

/** A count; those with a colour have a slice in the pie beside them. */
export interface Share {
  name: string;
  count: Count;
  color?: string;
}

export function thingsDetails({ rental_breakup: rental, things_breakup }: ThingsListResponse) {
  const functional = things_breakup?.rental_things;
  const share = (name: string, value: unknown, color?: string): Share => ({
    name,
    count: countOf(value),
    color,
  });
  return {
    availability: [
      share("Total Things", rental?.["total"]),
      share("Ongoing Orders", rental?.["on_rent"], "var(--series2)"),
      share("Available", rental?.["available_for_rent"], "var(--series4)"),
      share("Unavailable", rental?.["unavailable_for_rent"], "var(--textDisabled)"),
    ],
    functionality: [
      share("Functional", functional?.["functional"], "var(--running)"),
      share("Maintenance", functional?.["maintenance"], "var(--series1)"),
      share("Breakdown", functional?.["breakdown"], "var(--stopped)"),
      share("Disposed", functional?.["disposed"]),
    ],
  };
}

export function pieOf(shares: readonly Share[], decimals: number): GraphData {
  const data = shares.flatMap(({ name, count, color }) =>
    color && count !== NONE && count > 0 ? [{ name, y: count, color }] : [],
  );
  const format = `{point.name}<br>{point.percentage:.${decimals}f} %`;
  return {
    config: {
      chart: { type: "pie", height: isPhone() ? 190 : 220 },
      tooltip: { pointFormat: "<b>{point.y}</b>" },
      plotOptions: {
        pie: {
          size: isPhone() ? 104 : 140,
          innerSize: "55%",
          animation: false,
          dataLabels: { format, distance: 12 },
        },
      },
    },
    series_data: data.length > 0 ? [{ name: "Things", data }] : [],
  };
}

export function getBillTrendData(
  trend: NonNullable<RentalOrders["bill_trend"]>,
  currency: string,
): GraphData {
  const series = [
    { name: "Bill Trend", color: "var(--series8)", data: trend.map(({ bill }) => round(numberOf(bill), 2)) },
    {
      name: "Order Trend",
      color: "var(--series5)",
      yAxis: 1,
      data: trend.map(({ order_count }) => numberOf(order_count)),
    },
  ];
  return {
    config: {
      chart: { type: "column", height: isPhone() ? 200 : 250 },
      xAxis: {
        crosshair: true,
        labels: {
          autoRotation: [0],
          padding: 0,
          style: { fontSize: isPhone() ? "10px" : "11px" },
          formatter: ({ value }) => String(value).replace(" ", "<br>"),
        },
        categories: trend.map(({ month }) => formatTime(nearestDay(month), "MMM YYYY")),
      },
      yAxis: [
        { title: { text: currency } },
        { title: { text: "Order" }, opposite: true, allowDecimals: false },
      ],
      legend: { enabled: true, margin: 6 },
      tooltip: { shared: true },
      plotOptions: { column: { groupPadding: 0.2, pointPadding: 0.05, borderWidth: 0, maxPointWidth: 36 } },
    },
    series_data: trend.length > 0 ? series : [],
  };
}
