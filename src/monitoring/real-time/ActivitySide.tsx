import HistoryOutlined from "@ant-design/icons/HistoryOutlined";
import { Component } from "react";
import { addLiveEvents, getEvents, LiveFeed, type EventList, type LiveBucket } from "@/data/live";
import type { Event } from "@/data/records";
import { remember } from "@/data/remember";
import { Meanwhile } from "@/data/requests/Meanwhile";
import { failureIn, newerOf, replyIn, shareOf, type Outcome } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import { isPhone } from "@/data/screen";
import { lastDays, startOf } from "@/data/time";
import { AntBadge } from "@/kit/controls/AntBadge";
import { AntDrawer } from "@/kit/controls/AntDrawer";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { getFaultPreference, setFaultPreference } from "../one-thing/stored-choices";
import type { SubViewProps } from "../pieces/sub-view-props";
import { ActivityFaultPanel } from "../pieces/widgets/activity-fault/ActivityFaultPanel";
import { faultyParamFunc } from "../pieces/widgets/activity-fault/faults";
import { FaultStatusPanel } from "../pieces/widgets/activity-fault/FaultStatusPanel";
import type { TabsOptions } from "./panels";
import { activityRecordOf } from "./records/activity";

interface Props extends Pick<SubViewProps, "page" | "thing" | "row" | "socket"> {
  options: TabsOptions;
  /** There is room beside the dials; else a button opens it. */
  isBeside: boolean;
}

interface State {
  /** Absent while they are asked for. */
  events?: Outcome<EventList>;
  selectedTab: number | "fault";
  view_active_fault: boolean;
  activityFaultVisible: boolean;
}

const ACTIVITY = 2;
const TITLE = "Activity and faults";

/** What happened to a set in the last days, and which faults it has now. These show without the events, too. */
export class ActivitySide extends Component<Props, State> {
  private live = new LiveFeed();
  private readonly requests = new RequestSlots();
  private readonly recordOf = remember(activityRecordOf);
  private readonly meanwhile = new Meanwhile<Event[]>();

  override state: State = {
    selectedTab: ACTIVITY,
    view_active_fault: Boolean(this.props.options.storesFaultChoice) && getFaultPreference(this.props.page),
    activityFaultVisible: false,
  };

  override componentDidMount() {
    const { page, thing, socket } = this.props;
    this.live = new LiveFeed();
    this.live.open({
      socket,
      thing_id: thing.id,
      subscriptions: () => ({ events: page }),
      onData: this.handleLive,
      catchUp: this.getEvents,
    });
    void this.getEvents();
  }

  override componentWillUnmount() {
    this.live.close();
    this.requests.close();
  }

  getEvents = async () => {
    const isCurrent = this.requests.claim("events");
    const { page, thing } = this.props;
    if (failureIn(this.state.events)) this.setState({ events: undefined });
    const outcome = await this.meanwhile.ask(getEvents(page, lastDays(30), thing.id), addLiveEvents);
    if (!isCurrent()) return;
    this.setState(({ events }) => ({ events: newerOf(events, outcome) }));
    return outcome;
  };

  private readonly handleLive = ({ event_data }: LiveBucket) => {
    if (event_data.length === 0) return;
    this.meanwhile.hear(event_data);
    this.setState(({ events }) => ({
      events: shareOf(events, (known) => addLiveEvents(known, event_data)),
    }));
  };

  eventChange = (selectedTab: number | "fault") => this.setState({ selectedTab });
  activityFaultDrawer = () => this.setState({ activityFaultVisible: true });
  closeActivityFaultDrawer = () => this.setState({ activityFaultVisible: false });

  faultSwitchChange = (view_active_fault: boolean) => {
    this.setState({ view_active_fault });
    if (this.props.options.storesFaultChoice) setFaultPreference(this.props.page, view_active_fault);
  };

  private get activities() {
    const { page, thing, options } = this.props;
    const list = replyIn(this.state.events);
    if (!list) return undefined;
    const { events, event_types } = list;
    const time_format = options.hasUserClock ? page.user_preferences.time_format : undefined;
    return this.recordOf(events, options.event_types ?? event_types, thing, startOf("day"), time_format);
  }

  private panel() {
    const { selectedTab, view_active_fault } = this.state;
    const failure = failureIn(this.state.events);
    const { activities, faultSwitchChange } = this;
    const faults = faultyParamFunc(this.props.thing, this.props.row, view_active_fault);
    const choice = { view_active_fault, faultSwitchChange };
    if (activities) {
      return (
        <ActivityFaultPanel
          {...choice}
          activities={activities}
          fault_data={faults}
          selectedTab={selectedTab === "fault" && !isPhone() ? ACTIVITY : selectedTab}
          eventChange={this.eventChange}
        />
      );
    }
    return (
      <div className="activity-fault">
        {failure ? (
          <FailedNotice
            message="The events could not be loaded."
            failure={failure}
            onRetry={this.getEvents}
          />
        ) : (
          <SkeletonRows />
        )}
        <FaultStatusPanel {...choice} faults={faults} />
      </div>
    );
  }

  override render() {
    if (this.props.isBeside) {
      return (
        <aside className="klvr-card real-time-side" aria-label={TITLE}>
          {this.panel()}
        </aside>
      );
    }
    const { activityFaultVisible } = this.state;
    return (
      <div className="real-time-toggle">
        <AntBadge
          count={this.activities?.todayActivities.length}
          size="small"
          color="var(--brandStrong)"
          offset={[-6, 6]}
        >
          <button
            type="button"
            className="klvr-icon-button"
            aria-label={TITLE}
            onClick={this.activityFaultDrawer}
          >
            <HistoryOutlined />
          </button>
        </AntBadge>
        <AntDrawer
          visible={activityFaultVisible}
          title={TITLE}
          className="real-time-drawer"
          placement="right"
          width={isPhone() ? "100%" : 340}
          destroyOnClose
          onClose={this.closeActivityFaultDrawer}
        >
          {this.panel()}
        </AntDrawer>
      </div>
    );
  }
}
