import { Component, type ComponentType } from "react";
import ExpandAltOutlined from "@ant-design/icons/ExpandAltOutlined";
import type { PageProps } from "@/data/access";
import type { Thing } from "@/data/records";
import type { PlatformSocket } from "@/data/socket";
import { RENEWAL, startOf } from "@/data/time";
import { GraphHighcharts } from "@/kit/charts/GraphHighcharts";
import { AntModal } from "@/kit/controls/AntModal";
import { AntSelect } from "@/kit/controls/AntSelect";
import { FormattedText } from "@/kit/text/FormattedText";
import { LoadedPart } from "../LoadedPart";
import type { TrendChart, TrendRange } from "./description";
import { trendGraph } from "./graphs";
import { loadTrends, withLivePoints, type TrendPoints } from "./points";
import "./trend-part.css";

export interface TrendPartProps {
  page: Pick<PageProps, "client_id" | "application_id" | "user_preferences">;
  thing: Thing;
  socket: PlatformSocket;
  title: string;
  /** Other charts need a part of their own: give it another key. */
  charts: readonly TrendChart[];
  /** A single one needs no select. */
  ranges: readonly TrendRange[];
  /** Key of the range to begin with, where that is not the first. */
  firstRange?: string;
  /** Sums are by the day also where the range is short enough for hours. */
  isAlwaysDaily?: boolean;
  /** What stands below each chart's time axis. */
  timeTitle?: string;
  /** It can be opened in a window of its own. */
  isExpandable?: boolean;
  /** Stands between a chart's title and the chart; it is drawn with new points only. */
  Above?: ComponentType<{ chart: TrendChart }>;
}

interface State {
  range?: string;
  isEnlarged: boolean;
}

/** Charts of one thing over a range that the user chooses; readings go on live. */
export class TrendPart extends Component<TrendPartProps, State> {
  override state: State = { range: this.props.firstRange, isEnlarged: false };

  private get range() {
    const { ranges } = this.props;
    return ranges.find(({ key }) => key === this.state.range) ?? ranges[0]!;
  }

  private readonly load = (known?: TrendPoints) => {
    const { page, thing, charts, isAlwaysDaily } = this.props;
    const series = charts.flatMap((chart) => chart.series);
    return loadTrends(page, thing.id, series, this.range, isAlwaysDaily, known);
  };

  private readonly graphs = ({ points }: TrendPoints) => {
    const { page, thing, charts, Above, timeTitle: title = "" } = this.props;
    const { timezone } = page.user_preferences;
    const look = { title, height: this.state.isEnlarged ? 220 : 150, timezone };
    return charts.map((chart) => (
      <figure key={chart.series[0]?.key}>
        <figcaption>
          <FormattedText text={chart.title} />
        </figcaption>
        {Above && <Above chart={chart} />}
        <GraphHighcharts graphData={trendGraph(thing, chart, points, look)} />
      </figure>
    ));
  };

  private content() {
    const { title, thing, socket, ranges, isExpandable } = this.props;
    const { key } = this.range;
    return (
      <section className="trend-part" aria-label={title}>
        <header>
          <h3>{title}</h3>
          {isExpandable && !this.state.isEnlarged && (
            <button
              type="button"
              className="klvr-icon-button"
              aria-label="Enlarge the trends"
              onClick={() => this.setState({ isEnlarged: true })}
            >
              <ExpandAltOutlined />
            </button>
          )}
          {ranges.length > 1 && (
            <AntSelect
              aria-label={`Range of ${title}`}
              options={ranges.map((range) => ({ value: range.key, label: range.name }))}
              value={key}
              onChange={(range: string) => this.setState({ range })}
            />
          )}
        </header>
        <LoadedPart
          // The ranges begin another day for a page that stays open.
          key={`${key} ${startOf("day")}`}
          load={this.load}
          socket={socket}
          thing_id={thing.id}
          follow={(trends, live) => withLivePoints(trends, thing.id, live)}
          // What hours and days come to is not sent.
          every={RENEWAL}
          failure="The trends could not be loaded."
        >
          {this.graphs}
        </LoadedPart>
      </section>
    );
  }

  override render() {
    if (!this.state.isEnlarged) return this.content();
    return (
      <AntModal
        visible
        className="trend-dialog"
        title={this.props.thing.name}
        width="max(50%, 720px)"
        centered
        footer={null}
        maskClosable={false}
        onCancel={() => this.setState({ isEnlarged: false })}
      >
        {this.content()}
      </AntModal>
    );
  }
}
