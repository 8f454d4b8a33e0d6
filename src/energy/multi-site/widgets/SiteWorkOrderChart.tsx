import { sumBy } from "es-toolkit";
import { isPhone } from "@/data/screen";
import { formatTime } from "@/data/time";
import { GraphHighcharts } from "@/kit/charts/GraphHighcharts";
import { Figures } from "@/kit/text/Figures";
import type { TrendDay } from "../work-orders";

const kinds = [
  { key: "ticket_created", name: "Ticket Created", total: "Tickets Created", color: "#FEAB50" },
  {
    key: "ticket_closed",
    name: "Ticket Closed (of these)",
    total: "Tickets Closed (of these)",
    color: "#7A92F2",
  },
] as const;

function getChartOptions(values: readonly TrendDay[]) {
  const column = { maxPointWidth: isPhone() ? 16 : 22, pointPadding: 0.05, borderWidth: 0, animation: false };
  return {
    config: {
      chart: { type: "column", height: 170 },
      xAxis: { categories: values.map(({ day }) => formatTime(day, "DD MMM")) },
      yAxis: { allowDecimals: false },
      legend: { enabled: false },
      tooltip: { shared: true },
      plotOptions: { column },
    },
    series_data: kinds.map(({ key, name, color }) => ({ name, color, data: values.map((day) => day[key]) })),
  };
}

/** The work orders of each day that had any. Their totals are the legend. */
export const SiteWorkOrderChart = ({ values }: { values: readonly TrendDay[] }) => (
  <div className="site-ds-trend-body">
    <Figures
      valueFirst
      className="site-ds-counts"
      figures={kinds.map(({ key, total, color }) => ({
        name: (
          <>
            <i className="site-ds-marker" style={{ background: color }} />
            {total}
          </>
        ),
        value: sumBy(values, (day) => day[key]),
      }))}
    />
    <GraphHighcharts graphData={getChartOptions(values)} />
  </div>
);
