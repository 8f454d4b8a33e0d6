import { Component, type ReactNode } from "react";
import { fetchMissionList, LiveFeed } from "@/data/live";
import type { Mission } from "@/data/records";
import { failureIn, newerOf, replyIn, settled, type Outcome } from "@/data/requests/outcome";
import { SummingUp } from "../machines/SummingUp";
import type { SubViewProps } from "../sub-view-props";

/** A machine's runs, newest first; absent while they are asked for. */
export type Runs = Outcome<readonly Mission[]> | undefined;

export interface Followed {
  /** Of the window. */
  width: number;
  missions: Runs;
  onRetry(): void;
}

interface Props extends Pick<SubViewProps, "page" | "thing" | "status" | "socket"> {
  /** Something is shown that is made of its runs. */
  needsRuns: boolean;
  /** The same of its hours. */
  needsHours?: boolean;
  children(followed: Followed): ReactNode;
}

interface State {
  width: number;
  missions?: Runs;
}

/** What the sections of one machine share: its runs, and the subscriptions to its hours, days and events. */
export class FollowedMachine extends Component<Props, State> {
  override state: State = { width: window.innerWidth };
  private live = new LiveFeed();

  override componentDidMount() {
    window.addEventListener("resize", this.windowResize);
    const { page, thing, socket, needsHours } = this.props;
    this.live = new LiveFeed();
    this.live.open({
      socket,
      subscriptions: () => ({ hourly: needsHours ? [thing.id] : [], daily: [thing.id], events: page }),
      catchUp: this.fetchMissionList,
    });
    void this.fetchMissionList();
  }

  override componentDidUpdate({ status, needsRuns }: Props) {
    // A run has just ended, or did so while nobody heard of the machine.
    if (status !== this.props.status || needsRuns !== this.props.needsRuns) void this.fetchMissionList();
  }

  override componentWillUnmount() {
    window.removeEventListener("resize", this.windowResize);
    this.live.close();
  }

  windowResize = () => this.setState({ width: window.innerWidth });

  fetchMissionList = async () => {
    const { live } = this;
    const { page, thing, needsRuns } = this.props;
    if (!needsRuns) return;
    if (failureIn(this.state.missions)) this.setState({ missions: undefined });
    const outcome = await settled(fetchMissionList(page, thing.id));
    if (live.isClosed) return;
    this.setState(({ missions }) => ({ missions: newerOf(missions, outcome) }));
    return outcome;
  };

  override render() {
    const { width, missions } = this.state;
    const { status, children } = this.props;
    return (
      <>
        <SummingUp status={status} missions={replyIn(missions)} onEnd={this.fetchMissionList} />
        {children({ width, missions, onRetry: this.fetchMissionList })}
      </>
    );
  }
}
