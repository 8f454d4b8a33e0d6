import { Component, createRef, type RefObject } from "react";
import { mapValues, pickBy } from "es-toolkit";
import type { SeriesOptionsType } from "highcharts";
import { withFastMode } from "./fast-mode";
import { withHarmlessTexts } from "./harmless";
import { type DrawnChart, Highcharts, type Options } from "./library";
import { applyChartTheme } from "./theme";

interface Props {
  /** A group of options that is another object than before is applied to the drawn chart. */
  options: Options;
  /** Gets the drawn chart, for linked zoom and for pictures. */
  chartRef?: RefObject<DrawnChart | null>;
}

/** One chart of the charting library, whatever its type. It follows the size of the place it stands in. */
export class Chart extends Component<Props> {
  private readonly place = createRef<HTMLDivElement>();
  private chart?: DrawnChart;
  private series: SeriesOptionsType[] = [];

  override componentDidMount() {
    const { options } = this.props;
    applyChartTheme();
    this.series = withFastMode(options);
    this.setChart(
      Highcharts.chart(this.place.current!, withHarmlessTexts({ ...options, series: this.series })),
    );
  }

  override componentDidUpdate({ options: old }: Props) {
    const { options } = this.props;
    const changed = pickBy(options, (group, name) => group !== old[name as keyof Options]) as Options;
    if (changed.series) changed.series = this.nextSeries();
    // Sliding to the new values would cost several redraws for each live value.
    if (Object.keys(changed).length > 0) this.chart?.update(withHarmlessTexts(changed), true, true, false);
  }

  override componentWillUnmount() {
    this.chart?.destroy();
    this.setChart();
  }

  private setChart(chart?: DrawnChart) {
    this.chart = chart;
    if (this.props.chartRef) this.props.chartRef.current = chart ?? null;
  }

  /** A drawn series keeps its type, colour or unit until it gets others: those that are gone have to say so. */
  private nextSeries() {
    const { options } = this.props;
    const drawn = this.series;
    this.series = withFastMode(options);
    return this.series.map((one, index) => ({
      ...mapValues(drawn[index] ?? {}, () => undefined),
      ...one,
      type: one.type ?? options.chart?.type ?? "line",
    })) as SeriesOptionsType[];
  }

  override render() {
    return <div className="chart-container" ref={this.place} />;
  }
}
