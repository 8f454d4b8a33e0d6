import { ratioOf } from "@/data/days";
import { figureText } from "@/data/generator-figures";
import type { GraphData } from "@/kit/charts/graph-data";
import type { Consumption } from "./consumption";

const sources = [
  { key: "dg", name: "DG", color: "#7A92F2" },
  { key: "mains", name: "Mains", color: "#FEAB50" },
] as const;

export const siteDailyGraphObj = (consumption: Consumption): GraphData => ({
  config: {
    chart: { type: "column", height: 240 },
    xAxis: { categories: consumption.labels, title: { text: "Time" } },
    yAxis: { title: { text: "kWh" }, tickPixelInterval: 40 },
    tooltip: { shared: true, pointFormat: "{series.name}: <b>{point.y:.2f} kWh</b><br/>" },
    legend: { padding: 0 },
    plotOptions: {
      column: { stacking: "normal", maxPointWidth: 20, groupPadding: 0, pointPadding: 0.1, animation: false },
    },
  },
  series_data: sources.map(({ key, name, color }) => ({ name, color, data: consumption[key] })),
});

export function siteTotalGraphObj({ total }: Consumption): GraphData {
  const both = total.dg + total.mains;
  const data = sources.map(({ key, name, color }) => {
    const y = total[key];
    const share = figureText(100 * (ratioOf(y, both) ?? 0));
    return { name: `${name} ${share}% (${figureText(y, "kWh")})`, y, color };
  });
  return {
    config: {
      chart: { type: "pie", height: 220 },
      legend: { layout: "vertical", padding: 0 },
      tooltip: { pointFormat: "<b>{point.y:.2f} kWh</b><br/>" },
      plotOptions: {
        pie: { size: "100%", showInLegend: true, dataLabels: { enabled: false }, animation: false },
      },
    },
    series_data: [{ name: "Total Energy Consumption", data }],
  };
}
