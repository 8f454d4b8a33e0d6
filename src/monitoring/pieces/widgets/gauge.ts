import { clamp } from "es-toolkit";
import type { GraphData } from "@/kit/charts/graph-data";
import { themeValue } from "@/kit/theme/brand";

/** A part of the scale that means something, with both its ends. */
export interface GaugeBand {
  color: string;
  ranges: readonly [from: number, upto: number];
}

export interface GaugeOptions {
  /** "NA" rests at the start of the scale. */
  seriesValue: number | "NA";
  min: number;
  max: number;
  /** Where they overlap, the later one counts. */
  limit?: readonly GaugeBand[];
  /** The bands are also drawn, as a rim around the scale. */
  hasRim?: boolean;
  paramName?: string;
  /** The brand's, when not given. */
  needleColour?: string;
  /** The unit of the value. */
  titleText?: string;
  titleXPosition?: number;
  yAxisTitleText?: string;
  yAxisTitleTextStyle?: object;
  height: number;
  /** In pixels, or as a share of the room. */
  paneSize: number | `${number}%`;
  /** Degrees from the top, clockwise. */
  paneStartAngle: number;
  paneEndAngle: number;
  paneCenter: [x: string, y: string];
}

/** What the charting kit keeps of the marks around a dial. */
interface Tick {
  pos: number;
  mark?: { attr(look: { stroke: string }): void };
}
interface DrawnDial {
  yAxis: { ticks: Record<string, Tick>; minorTicks: Record<string, Tick> }[];
}

export function bandColour(limit: GaugeOptions["limit"] = [], value: number, otherwise: string): string {
  const bands = limit.filter(({ ranges: [from, upto] }) => value >= from && value <= upto);
  return bands[bands.length - 1]?.color ?? otherwise;
}

const rimOf = ({ color, ranges: [from, to] }: GaugeBand) => ({
  color,
  from,
  to,
  innerRadius: "100%",
  outerRadius: "105%",
});

/** A dial: the bands colour the marks and numbers of its scale. */
export function buildGaugeConfig(options: GaugeOptions): GraphData {
  const { seriesValue, min, max, limit, paramName } = options;
  const quiet = themeValue("--textQuiet");
  const text = themeValue("--text");

  function colourMarks(this: unknown) {
    const axis = (this as DrawnDial).yAxis[0];
    for (const ticks of [axis?.ticks, axis?.minorTicks]) {
      for (const { pos, mark } of Object.values(ticks ?? {})) {
        mark?.attr({ stroke: bandColour(limit, pos, quiet) });
      }
    }
  }

  return {
    config: {
      chart: {
        type: "gauge",
        height: options.height,
        backgroundColor: "transparent",
        spacing: [0, 0, 0, 0],
        events: { render: colourMarks },
      },
      title: {
        text: options.titleText ?? "",
        align: "left",
        x: options.titleXPosition,
        style: { color: quiet, fontSize: themeValue("--sizeCaption") },
      },
      legend: { enabled: false },
      tooltip: { enabled: false },
      pane: {
        size: options.paneSize,
        startAngle: options.paneStartAngle,
        endAngle: options.paneEndAngle,
        center: options.paneCenter,
        background: [{ backgroundColor: "transparent", borderWidth: 0 }],
      },
      yAxis: {
        min,
        max,
        // Else a scale grows to the next round number.
        startOnTick: false,
        endOnTick: false,
        lineColor: quiet,
        offset: 0,
        plotBands: options.hasRim ? limit?.map(rimOf) : undefined,
        title: {
          text: options.yAxisTitleText ?? "",
          style: { color: quiet, ...options.yAxisTitleTextStyle },
        },
        tickPosition: "inside",
        tickLength: 15,
        tickWidth: 2,
        tickPixelInterval: 30,
        minorTickInterval: "auto",
        // With more, the charting kit leaves all of them out on the finer scales.
        minorTicksPerMajor: 4,
        minorTickPosition: "inside",
        minorTickLength: 8,
        minorTickWidth: 1,
        labels: {
          step: 2,
          rotation: "auto",
          distance: 12,
          formatter(this: { value: number | string }) {
            const color = bandColour(limit, Number(this.value), quiet);
            return `<span style="color:${color}">${this.value}</span>`;
          },
        },
      },
      plotOptions: {
        gauge: {
          dial: {
            backgroundColor: options.needleColour ?? themeValue("--defaultColor"),
            radius: "75%",
            baseWidth: 10,
            topWidth: 1,
            baseLength: "3%",
            rearLength: "10%",
          },
          pivot: { radius: 8, backgroundColor: text },
        },
      },
    },
    series_data: [
      {
        name: paramName,
        type: "gauge",
        data: [seriesValue === "NA" ? min : clamp(seriesValue, min, max)],
        dataLabels: { enabled: false },
      },
    ],
  };
}
