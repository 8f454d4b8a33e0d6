import { Component, createRef, lazy } from "react";
import { LazyPart } from "@/kit/feedback/LazyPart";
import type { ChartData } from "@/kit/report/description";

// Most reports have no chart, and need not wait for the library.
const GraphHighcharts = lazy(async () => ({
  default: (await import("@/kit/charts/GraphHighcharts")).GraphHighcharts,
}));

interface Props {
  chart: ChartData;
}

interface State {
  wasNear: boolean;
}

/** Holds its place until it comes near the screen: a report of a large fleet has dozens. */
export class SectionChart extends Component<Props, State> {
  override state: State = { wasNear: false };
  private readonly place = createRef<HTMLDivElement>();
  private observer?: IntersectionObserver;

  override componentDidMount() {
    this.observer = new IntersectionObserver(
      (entries) => entries.some(({ isIntersecting }) => isIntersecting) && this.setState({ wasNear: true }),
      { rootMargin: "400px" },
    );
    this.observer.observe(this.place.current!);
  }

  override componentWillUnmount() {
    this.observer?.disconnect();
  }

  override render() {
    const { series, ...config } = this.props.chart;
    const { height } = (config.chart ?? {}) as { height?: number };
    return (
      <div ref={this.place} className="report-chart" style={{ minHeight: height }}>
        {this.state.wasNear && (
          <LazyPart name="The chart">
            {/* A drawn chart takes other series, but no other scale or title, which a renewed report may have. */}
            <GraphHighcharts key={JSON.stringify(config)} graphData={{ config, series_data: series }} />
          </LazyPart>
        )}
      </div>
    );
  }
}

/** With a legend that shows every name: a chart's own hides what doesn't fit. */
export const ChartWithLegend = ({ chart, legend }: Props & { legend: { name: string; color: string }[] }) => (
  <div className="report-chart-with-legend">
    <SectionChart chart={chart} />
    <ul>
      {legend.map(({ name, color }) => (
        <li key={name} title={name}>
          <span style={{ background: color }} />
          {name}
        </li>
      ))}
    </ul>
  </div>
);

/** Small charts side by side, each below its name and total. */
export const ChartsWithTotals = ({ items }: { items: (Props & { name: string; value: string })[] }) => (
  <div className="report-charts-with-totals">
    {items.map(({ name, value, chart }) => (
      <figure key={name}>
        <figcaption>
          {name} <strong>{value}</strong>
        </figcaption>
        <SectionChart chart={chart} />
      </figure>
    ))}
  </div>
);
