import { Component } from "react";
import type { Thing } from "@/data/records";
import { remember } from "@/data/remember";
import type { ClientApplication } from "@/data/requests/endpoint";
import type { TimeRange } from "@/data/time";
import { GraphHighcharts } from "@/kit/charts/GraphHighcharts";
import { AntCheckboxGroup } from "@/kit/controls/AntCheckboxGroup";
import { AntModal } from "@/kit/controls/AntModal";
import { AntRangePicker } from "@/kit/dates/AntRangePicker";
import { Answered } from "@/kit/feedback/Asked";
import { Asking } from "@/kit/feedback/Asking";
import { FormattedText } from "@/kit/text/FormattedText";
import { TrendSummary } from "@/monitoring";
import { comparisonGraph, loadTrends, MOST_COMPARED, summaryWithUnit, type Trends } from "./comparison";
import { offeredParameters } from "./parameters";
import "./pop-up.css";

interface Props {
  ids: ClientApplication;
  thing: Thing;
  candidates: readonly string[];
  window: TimeRange;
  onRangeChange(window: TimeRange): void;
  closePopUp(): void;
}

interface State {
  /** In the order of choosing, so that a line keeps its colour when another joins it. */
  selected: string[];
}

/** The trends of one thing: up to five of its parameters in one chart. */
export class PanelDetailsPopup extends Component<Props, State> {
  private readonly offered = offeredParameters(this.props.thing, this.props.candidates);
  private readonly keys = this.offered.map(({ key }) => key);

  override state: State = { selected: this.keys.slice(0, 1) };

  private readonly load = () => loadTrends(this.props.ids, this.props.thing.id, this.keys, this.props.window);

  private readonly panelParamChange = (values: unknown[]) =>
    this.setState(({ selected }) => ({
      selected: [...new Set([...selected, ...this.keys])].filter((key) => values.includes(key)),
    }));

  /** The page behind is live, and renders this with every value. */
  private readonly comparison = remember((trends: Trends, selected: string[]) => {
    const { thing } = this.props;
    const chosen = offeredParameters(thing, selected);
    return (
      <>
        {(chosen.length === 1 || this.keys.length === 0) && (
          <TrendSummary trend={summaryWithUnit(trends, chosen[0])} />
        )}
        <GraphHighcharts key={selected.join()} graphData={comparisonGraph(trends, chosen, thing)} />
      </>
    );
  });

  override render() {
    const { thing, window, onRangeChange, closePopUp } = this.props;
    const { selected } = this.state;
    const isFull = selected.length >= MOST_COMPARED;
    return (
      <AntModal
        visible
        className="site-pop-up"
        title={thing.name}
        width={1100}
        footer={null}
        onCancel={closePopUp}
      >
        <div className="site-pop-up-body">
          <fieldset>
            <legend>Parameter Trends</legend>
            <AntCheckboxGroup
              value={selected}
              options={this.offered.map(({ key, name }) => ({
                value: key,
                label: <FormattedText text={name} />,
                disabled: isFull && !selected.includes(key),
              }))}
              onChange={this.panelParamChange}
            />
          </fieldset>
          <div className="site-pop-up-trend">
            <AntRangePicker
              type="range_picker"
              aria-label="Period"
              format="DD MMM YYYY, HH:mm"
              showTime
              showToday={false}
              allowClear={false}
              value={window}
              onChange={(picked) => picked && onRangeChange(picked)}
            />
            <Asking question={window.join()} ask={this.load}>
              {(answer) => (
                <Answered answer={answer}>{(trends) => this.comparison(trends, selected)}</Answered>
              )}
            </Asking>
          </div>
        </div>
      </AntModal>
    );
  }
}
