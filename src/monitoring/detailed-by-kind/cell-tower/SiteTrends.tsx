import { Component } from "react";
import { remember } from "@/data/remember";
import { BackButton } from "@/kit/actions/BackButton";
import { AntSelect } from "@/kit/controls/AntSelect";
import { classes } from "@/kit/controls/classes";
import { asOption } from "@/kit/controls/options";
import { Section } from "../../pieces/generator-view/Section";
import type { SectionProps } from "../../pieces/generator-view/section-props";
import { DailyTrend } from "../../pieces/generator-view/trends/DailyTrend";
import { TodaysTrend } from "../../pieces/generator-view/trends/TodaysTrend";
import { firstTrendOf, listedTrends, paramTypesArray, siteTrends, type SiteTrend } from "./trends";
import "../../pieces/parameters/parameter-list.css";

/** The chosen parameter outlasts a change of the site. */
export interface LastingChoice {
  lastParam?: string;
  onParam(key: string | undefined): void;
}

interface Props extends SectionProps, LastingChoice {
  width: number;
}

interface State {
  selectedParamType: number;
  selectedParam?: string;
  /** Each pick from the list begins with the last thirty days again. */
  picks: number;
}

/** Up to here there is room for the list or the graphs, not for both. */
const NARROW = 720;
const typeOptions = paramTypesArray.map(asOption);

/** One parameter of the mains, the generator or the cabin: today, and day by day. */
export class SiteTrends extends Component<Props, State> {
  private readonly trendsOf = remember(siteTrends);

  constructor(props: Props) {
    super(props);
    const first = firstTrendOf(this.trendsOf(props.thing), props.lastParam, props.width <= NARROW);
    this.state = { selectedParamType: first?.type ?? 1, selectedParam: first?.key, picks: 0 };
  }

  private choose(selectedParam: string | undefined) {
    this.setState({ selectedParam });
    this.props.onParam(selectedParam);
  }

  paramTypeChange = (selectedParamType: number) => {
    this.setState({ selectedParamType });
    this.choose(listedTrends(this.trendsOf(this.props.thing), selectedParamType)[0]?.key);
  };

  selectParam = (key: string) => {
    this.setState(({ picks }) => ({ picks: picks + 1 }));
    this.choose(key);
  };

  backArrowClick = () => this.choose(undefined);

  private chooser() {
    const { selectedParamType, selectedParam } = this.state;
    const listed = listedTrends(this.trendsOf(this.props.thing), selectedParamType);
    return (
      <Section className="site-chooser" title="Parameter Trends">
        <div className="site-parameters">
          <AntSelect
            aria-label="Kind of parameters"
            options={typeOptions}
            value={selectedParamType}
            onChange={this.paramTypeChange}
          />
          {listed.length === 0 && <p className="site-nothing">No Parameter Found</p>}
          <ul>
            {listed.map(({ key, name }) => (
              <li key={key}>
                <button
                  type="button"
                  className={classes("parameter-entry", key === selectedParam && "selected")}
                  aria-current={key === selectedParam}
                  onClick={() => this.selectParam(key)}
                >
                  {name}
                </button>
              </li>
            ))}
          </ul>
        </div>
      </Section>
    );
  }

  private graphs(trend: SiteTrend) {
    const { width } = this.props;
    const back = width <= NARROW && <BackButton label="Other parameters" onClick={this.backArrowClick} />;
    return (
      <Section key={this.state.picks} className="site-graphs" title={trend.name} aside={back}>
        <TodaysTrend {...this.props} trend={trend} />
        <DailyTrend {...this.props} trend={trend} axisTitle="Daily Aggr Trend" />
      </Section>
    );
  }

  override render() {
    const { thing, width } = this.props;
    const trend = this.trendsOf(thing).find(({ key }) => key === this.state.selectedParam);
    return (
      <div className="site-trends">
        {(!trend || width > NARROW) && this.chooser()}
        {trend && this.graphs(trend)}
      </div>
    );
  }
}
