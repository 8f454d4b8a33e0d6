import { Component } from "react";
import { compact } from "es-toolkit";
import { fuelFlagsOf } from "@/data/generator-figures";
import { fetchMissionList, LiveFeed } from "@/data/live";
import { RunStatus, type Mission } from "@/data/records";
import { remember } from "@/data/remember";
import { PHONE_WIDTH } from "@/data/screen";
import type { SubViewProps } from "../sub-view-props";
import { faultyParamFunc } from "../widgets/activity-fault/faults";
import { FaultStatusPanel } from "../widgets/activity-fault/FaultStatusPanel";
import { ActivitySection } from "./ActivitySection";
import { CriticalSection } from "./critical/CriticalSection";
import { GeneratorMobileSections } from "./GeneratorMobileSections";
import { GeneratorPanel } from "./GeneratorPanel";
import { GensetStatus } from "./genset-status/GensetStatus";
import { LastRun } from "./LastRun";
import { unitsOf } from "./run-figures";
import { isDunmere, TodaySection } from "./today/TodaySection";
import { TrendSection } from "./trends/TrendSection";
import "./generator-view.css";

interface State {
  width: number;
  /** Its runs, newest first; absent while they are asked for. */
  missions?: Mission[] | "failed";
  view_active_fault: boolean;
}

/** One generator: how it is, what it did today and lately, and what happened to it. */
export class GeneratorDetailedView extends Component<SubViewProps, State> {
  private live = new LiveFeed();
  private readonly units = remember(unitsOf);

  override state: State = { width: window.innerWidth, view_active_fault: false };

  override componentDidMount() {
    window.addEventListener("resize", this.windowResize);
    const { page, thing, socket } = this.props;
    this.live = new LiveFeed();
    this.live.open({
      socket,
      subscriptions: () => ({ hourly: [thing.id], daily: [thing.id], events: page }),
      catchUp: this.fetchMissionList,
    });
    void this.fetchMissionList();
  }

  override componentDidUpdate({ status }: SubViewProps) {
    // The run that has just ended is the last one now.
    if (status === RunStatus.running && this.props.status !== status) void this.fetchMissionList();
  }

  override componentWillUnmount() {
    window.removeEventListener("resize", this.windowResize);
    this.live.close();
  }

  windowResize = () => this.setState({ width: window.innerWidth });

  fetchMissionList = async () => {
    const { live } = this;
    const { page, thing } = this.props;
    if (this.state.missions === "failed") this.setState({ missions: undefined });
    const missions = await fetchMissionList(page, thing.id).catch(() => undefined);
    if (!live.isClosed) this.setState((state) => ({ missions: missions ?? state.missions ?? "failed" }));
  };

  private readonly faultSwitchChange = (view_active_fault: boolean) => this.setState({ view_active_fault });

  private sections() {
    const { page, thing, row, digest, socket } = this.props;
    const { width, missions, view_active_fault } = this.state;
    const { isPanelOnlyFuel, isPanelMechanical } = fuelFlagsOf(thing);
    const units = this.units(digest, page.vendor_id);
    const common = { page, thing, units, socket };
    const faults = faultyParamFunc(thing, row, view_active_fault);
    const hasElectronics = !isPanelOnlyFuel && !isPanelMechanical;
    return {
      panel: !isPanelMechanical && (
        <GeneratorPanel thing={thing} row={row} digest={digest} units={units} missions={missions} />
      ),
      today: <TodaySection {...common} />,
      trends: hasElectronics && <TrendSection {...common} row={row} />,
      lastRun: <LastRun thing={thing} units={units} missions={missions} onRetry={this.fetchMissionList} />,
      critical: <CriticalSection {...common} />,
      activity: !isDunmere(page.client_id) && (
        <ActivitySection page={page} thing={thing} socket={socket} isPhone={width < PHONE_WIDTH} />
      ),
      faults: hasElectronics && faults.isConfigured && (
        <div className="klvr-card generator-section generator-faults">
          <FaultStatusPanel
            faults={faults}
            view_active_fault={view_active_fault}
            faultSwitchChange={this.faultSwitchChange}
          />
        </div>
      ),
    };
  }

  override render() {
    const { thing, row } = this.props;
    const { panel, today, trends, lastRun, critical, activity, faults } = this.sections();
    const isPhone = this.state.width < PHONE_WIDTH;
    return (
      <div id="dg_detailed_view_generic" className="generator-view">
        <GensetStatus thing={thing} row={row} />
        {panel}
        {isPhone ? (
          <GeneratorMobileSections
            sections={compact([
              { header: "Today's Section", content: today },
              { header: "Last Trip Detail", content: lastRun },
              activity && { header: "Activity & Violation", content: activity },
              { header: "KPI & Trend", content: critical },
              faults && { header: "Fault Status", content: faults },
            ])}
          />
        ) : (
          <>
            {today}
            {activity}
            {trends}
            {faults}
            {lastRun}
            {critical}
          </>
        )}
      </div>
    );
  }
}
