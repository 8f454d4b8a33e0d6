import { memo } from "react";
import { formatTime } from "@/data/time";
import { GraphView } from "@/kit/charts/GraphView";
import type { ChartPoint, Options } from "@/kit/charts/library";
import { hourLabels, hourText, type Run, runSeries, shownDays } from "./run-hours";

interface Props {
  missions?: readonly Run[];
  /** How many days are shown, today last. */
  days?: number;
  /** One colour for all series, or one for each. */
  color?: string | string[];
  /** Colours by the name of the series, in place of `color`. */
  plot_color?: Record<string, string>;
  backgroundColor?: string;
  height?: string | number;
  title?: string;
  /** Width of the bars in pixels. */
  pointWidth?: number;
  xAxisFormat?: string;
  yAxisFormat?: string;
  xTitle?: string;
  yTitle?: string;
  customToolTip?: Options["tooltip"];
  customLegend?: Options["legend"];
}

const noTitle = { text: "" };

function graphOptions(props: Props, days: readonly number[]): Options {
  const { xAxisFormat = "MMM DD ddd", yAxisFormat = "HH:mm:ss" } = props;
  const labels = hourLabels(yAxisFormat);
  return {
    chart: {
      type: "columnrange",
      backgroundColor: props.backgroundColor ?? "rgba(0,0,0,0)",
      height: props.height ?? "300px",
    },
    title: { text: props.title ?? "" },
    xAxis: {
      categories: days.map((day) => formatTime(day, xAxisFormat)),
      title: props.xTitle ? { text: props.xTitle } : noTitle,
    },
    yAxis: {
      min: 0,
      max: 24,
      tickInterval: 4,
      title: props.yTitle ? { text: props.yTitle } : noTitle,
      labels: { step: 1, formatter: ({ value }) => labels[Number(value)] ?? "" },
    },
    plotOptions: { columnrange: { grouping: false, pointWidth: props.pointWidth ?? 10 } },
    tooltip: props.customToolTip ?? {
      formatter(this: ChartPoint) {
        const [start, end] = [this.low, this.high].map((value) => hourText(value ?? 0));
        return `${this.category}: <b>${start} - ${end}</b>`;
      },
    },
    legend: props.customLegend ?? { enabled: false },
  };
}

/** When something ran over the last days: a column for each day, a bar for each run. */
export const WaterFallGraph = memo((props: Props) => {
  const { missions = [], days = 7, color = "#195594", plot_color } = props;
  const shown = shownDays(days);
  const series = runSeries(missions, shown);
  const names = [...new Set(series.map(({ name }) => name))];
  const colours = [color].flat();
  const colourOf = (name: string) => plot_color?.[name] ?? colours[names.indexOf(name) % colours.length];
  return (
    <GraphView
      options={graphOptions(props, shown)}
      series={series.map((one) => ({ ...one, color: colourOf(one.name) }))}
    />
  );
});
