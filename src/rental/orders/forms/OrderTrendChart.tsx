import { sumBy } from "es-toolkit";
import { formatTime } from "@/data/time";
import { GraphHighcharts } from "@/kit/charts/GraphHighcharts";

/** The test drives of one asset, hour by hour. */
export function OrderTrendChart({
  order_trend,
}: {
  order_trend: readonly { time: number; count: number }[];
}) {
  const sum = sumBy(order_trend, ({ count }) => Number(count) || 0);
  const config = {
    chart: { type: "column", height: 180 },
    title: { text: `${sum} ${sum > 1 ? "Orders" : "Order"} Booked` },
    xAxis: {
      title: { text: "Hourly count of test drives for the selected asset" },
      labels: { rotation: 0, step: 3, style: { whiteSpace: "nowrap", textOverflow: "none" } },
      categories: order_trend.map(({ time }) => formatTime(time, "hh:mm A")),
    },
    yAxis: { title: { text: "" }, allowDecimals: false, min: 0, softMax: 1 },
    legend: { enabled: false },
    tooltip: { pointFormat: "<b>Orders: {point.y}</b><br/>" },
  };
  const data = order_trend.map(({ count }) => Number(count) || 0);
  return (
    <GraphHighcharts graphData={{ config, series_data: [{ name: "Orders", color: "#66A3FE", data }] }} />
  );
}
