/*
 * Shows a card with a period selector and the tiles computed from whatever was loaded for that
 * period. Choosing a period changes the state, which gives Asking a new question; its answer goes
 * through tilesOf and, if given, children. The data is asked for again every FIGURES_EVERY
 * milliseconds and when a new day begins.
 */
import { Component, type CSSProperties, type ReactNode } from "react";
import InfoCircleOutlined from "@ant-design/icons/InfoCircleOutlined";
import type { TimeRange } from "@/data/time";
import { AntTooltip } from "@/kit/controls/AntTooltip";
import { NewDay } from "@/kit/dates/NewDay";
import { Answered } from "@/kit/feedback/Asked";
import { Asking } from "@/kit/feedback/Asking";
import { Figures } from "@/kit/text/Figures";
import type { KpiTile } from "../kpis";
import { FIGURES_EVERY } from "../load";
import { ranges, SiteDateRangeSelector, type RangeName } from "./SiteDateRangeSelector";

/**
 * Rows is whatever load resolves to. The widget never looks into it and only passes it on, so one
 * component serves different kinds of data.
 */
interface Props<Rows> {
  title: string;
  subTitle: string;
  load(range: TimeRange): Promise<Rows>;
  tilesOf(rows: Rows): KpiTile[];
  /** What stands below the tiles. */
  children?(rows: Rows): ReactNode;
}

/**
 * There are at most five columns: three tiles take three, ten tiles take five. The hint sits on a
 * real button so that it opens on keyboard focus, too.
 */
const Tiles = ({ tiles }: { tiles: readonly KpiTile[] }) => (
  <div style={{ "--columns": Math.min(tiles.length, 5) } as CSSProperties}>
    <Figures
      valueFirst
      className="site-ds-tiles"
      figures={tiles.map(({ title, value, unit, hint }) => ({
        name: (
          <>
            {title}
            {hint && (
              <AntTooltip title={hint} trigger={["hover", "focus"]}>
                <button type="button" className="klvr-icon-button klvr-icon-button-quiet" aria-label={hint}>
                  <InfoCircleOutlined aria-hidden />
                </button>
              </AntTooltip>
            )}
          </>
        ),
        value: (
          <>
            {value} <small>{unit}</small>
          </>
        ),
      }))}
    />
  </div>
);

/** The figures of one kind of assets, over a range of its own. */
export class SiteAssetKpiWidget<Rows> extends Component<Props<Rows>, { range: RangeName }> {
  /**
   * The name is kept and not the times, because ranges[range]() runs inside ask and so works out
   * the period afresh for each request.
   */
  override state = { range: "This Month" as RangeName };

  onDateChange = (range: RangeName) => this.setState({ range });

  /**
   * An arrow function, as it is handed to Answered as a child and still has to find this.props.
   */
  private readonly figures = (rows: Rows) => (
    <>
      <Tiles tiles={this.props.tilesOf(rows)} />
      {this.props.children?.(rows)}
    </>
  );

  override render() {
    const { title, subTitle, load } = this.props;
    const { range } = this.state;
    return (
      <section className="klvr-card site-ds-widget site-ds-kpis" aria-label={title}>
        <header>
          <h2>{title}</h2>
          <SiteDateRangeSelector of={title} value={range} onChange={this.onDateChange} />
          <p>{subTitle}</p>
        </header>
        <Asking question={range} every={FIGURES_EVERY} ask={() => load(ranges[range]())}>
          {(answer) => (
            <>
              <NewDay onBegin={answer.retry} />
              <Answered answer={answer}>{this.figures}</Answered>
            </>
          )}
        </Asking>
      </section>
    );
  }
}
