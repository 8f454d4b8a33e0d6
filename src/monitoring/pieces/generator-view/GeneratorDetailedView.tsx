import { Component, type ReactNode } from "react";
import { RunStatus } from "@/data/records";
import { remember } from "@/data/remember";
import { isPhone } from "@/data/screen";
import { CardFigures } from "../panel-card/CardFigures";
import type { SubViewProps } from "../sub-view-props";
import { faultyParamFunc } from "../widgets/activity-fault/faults";
import { FaultStatusPanel } from "../widgets/activity-fault/FaultStatusPanel";
import { ActivitySection } from "./ActivitySection";
import { lastValuesTitle } from "./clock";
import { CriticalSection } from "./critical/CriticalSection";
import { FollowedMachine, type Followed } from "./FollowedMachine";
import { GeneratorMobileSections } from "./GeneratorMobileSections";
import { GensetStatus } from "./genset-status/GensetStatus";
import { LastRun } from "./LastRun";
import { generatorOptionsOf, type Fold, type OptionsOf } from "./options";
import { panelReadings } from "./panel-figures";
import { unitsOf } from "./run-figures";
import { Section } from "./Section";
import { Tank } from "./Tank";
import { TodaySection } from "./today/TodaySection";
import { TrendSection } from "./trends/TrendSection";
import "./generator-view.css";

interface Props extends SubViewProps {
  /** Without it the view shows all that a generator's kind allows. */
  optionsOf?: OptionsOf;
}

interface State {
  view_active_fault: boolean;
}

const foldNames: Record<Fold, string> = {
  today: "Today's Section",
  lastRun: "Last Trip Detail",
  activity: "Activity & Violation",
  critical: "KPI & Trend",
  faults: "Fault Status",
};
const usualFolds = Object.keys(foldNames) as Fold[];

/** One machine: how it is, what it did today and lately, and what happened to it. */
export class GeneratorDetailedView extends Component<Props, State> {
  private readonly units = remember(unitsOf);
  private readonly optionsOf = remember(this.props.optionsOf ?? generatorOptionsOf);

  override state: State = { view_active_fault: this.options.faults?.onlyActive?.(this.props.page) ?? false };

  private get options() {
    return this.optionsOf(this.props.thing, this.props.page);
  }

  private readonly faultSwitchChange = (view_active_fault: boolean) => {
    this.setState({ view_active_fault });
    this.options.faults?.onSwitch?.(this.props.page, view_active_fault);
  };

  private faultList() {
    const { view_active_fault } = this.state;
    const faults = faultyParamFunc(this.props.thing, this.props.row, view_active_fault);
    return (
      faults.isConfigured && (
        <div className="klvr-card generator-section generator-faults">
          <FaultStatusPanel
            faults={faults}
            view_active_fault={view_active_fault}
            faultSwitchChange={this.faultSwitchChange}
          />
        </div>
      )
    );
  }

  private sections(followed: Followed): Record<Fold | "panel" | "trends", ReactNode> {
    const { page, thing, row, status, digest, socket } = this.props;
    const { tank, readings, today, trends, lastRun, critical, activity, faults } = this.options;
    const clock = { timezone: page.user_preferences.timezone, ...this.options.clock };
    const common = { page, thing, units: this.units(thing, digest, this.options.hoursUnit), clock, socket };
    return {
      panel: (tank || readings) && (
        <Section
          className="generator-panel"
          title={status === RunStatus.notConnected ? lastValuesTitle(row, clock) : "Current values"}
        >
          {tank && <Tank {...common} {...followed} row={row} options={tank} />}
          {readings && <CardFigures figures={panelReadings(readings, thing, row, digest)} />}
        </Section>
      ),
      today: today && <TodaySection {...common} options={today} />,
      trends: trends && <TrendSection {...common} row={row} trends={trends} />,
      lastRun: lastRun && <LastRun {...common} {...followed} options={lastRun} />,
      critical: critical && <CriticalSection {...common} options={critical} />,
      activity: activity && (
        <ActivitySection {...common} options={activity} isPhone={isPhone(followed.width)} />
      ),
      faults: faults && this.faultList(),
    };
  }

  private readonly layOut = (followed: Followed) => {
    const { thing, row } = this.props;
    const { id, hasGensetStatus, folds = usualFolds } = this.options;
    const sections = this.sections(followed);
    return (
      <div id={id} className="generator-view">
        {hasGensetStatus && <GensetStatus thing={thing} row={row} />}
        {sections.panel}
        {isPhone(followed.width) ? (
          <GeneratorMobileSections
            sections={folds.map((fold) => ({ header: foldNames[fold], content: sections[fold] }))}
          />
        ) : (
          <>
            {sections.today}
            {sections.activity}
            {sections.trends}
            {sections.faults}
            {sections.lastRun}
            {sections.critical}
          </>
        )}
      </div>
    );
  };

  override render() {
    const { lastRun, tank } = this.options;
    return (
      <FollowedMachine {...this.props} needsRuns={Boolean(lastRun ?? tank?.estimate)} needsHours>
        {this.layOut}
      </FollowedMachine>
    );
  }
}
