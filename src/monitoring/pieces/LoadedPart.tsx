import { Component, type ReactNode } from "react";
import { LiveFeed, type LiveBucket } from "@/data/live";
import { replyIn, settled } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import type { PlatformSocket } from "@/data/socket";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { InSight } from "@/kit/lists/InSight";
import "./loaded-part.css";

interface Props<Data> {
  /** Asked when the part appears. Another question needs a part of its own: give it another key. */
  load(): Promise<Data | undefined>;
  /** The page's socket, and the thing whose messages count. The page subscribes to them. */
  socket: PlatformSocket;
  thing_id: number;
  /** What messages make of the data; where they change nothing it gives back the same object. */
  follow(data: Data, live: LiveBucket): Data;
  /** What the user reads when there is no answer. */
  failure: string;
  /** Called for new data only: what changes by itself belongs into a component below. */
  children(data: Data): ReactNode;
}

interface State<Data> {
  /** Absent while it is asked for. */
  answer?: { data: Data } | "failed";
}

/** A part of a page that asks for its own data and keeps them up to date: it may fail alone. */
export class LoadedPart<Data> extends Component<Props<Data>, State<Data>> {
  override state: State<Data> = {};
  private live = new LiveFeed();
  private readonly requests = new RequestSlots();
  /** What comes live while the data are on their way: these may be older. */
  private since?: LiveBucket[];

  override componentDidMount() {
    const { socket, thing_id } = this.props;
    this.live = new LiveFeed();
    // What happened while the connection was lost is not sent again.
    this.live.open({ socket, thing_id, onData: this.handleLive, catchUp: this.load });
    void this.load();
  }

  override shouldComponentUpdate(_: Props<Data>, { answer }: State<Data>) {
    return answer !== this.state.answer;
  }

  override componentWillUnmount() {
    this.live.close();
    this.requests.close();
  }

  private readonly load = async () => {
    const isCurrent = this.requests.claim("data");
    const since: LiveBucket[] = (this.since = []);
    const outcome = await settled(this.props.load());
    if (!isCurrent()) return;
    this.since = undefined;
    const loaded = replyIn(outcome);
    const data = loaded && since.reduce(this.props.follow, loaded);
    // Data that stand there already are better than none.
    this.setState(({ answer = "failed" }) => ({ answer: data === undefined ? answer : { data } }));
    return outcome;
  };

  private readonly handleLive = (live: LiveBucket) => {
    this.since?.push(live);
    this.setState(({ answer }) => {
      if (typeof answer !== "object") return null;
      const data = this.props.follow(answer.data, live);
      return data === answer.data ? null : { answer: { data } };
    });
  };

  private readonly retry = () => {
    this.setState({ answer: undefined });
    void this.load();
  };

  override render() {
    const { answer } = this.state;
    if (!answer) return <SkeletonRows />;
    if (answer === "failed") return <FailedNotice message={this.props.failure} onRetry={this.retry} />;
    return <InSight className="loaded-part">{this.props.children(answer.data)}</InSight>;
  }
}
