import { Component, type ReactNode } from "react";
import { LiveFeed, type LiveBucket } from "@/data/live";
import { Meanwhile } from "@/data/requests/Meanwhile";
import { type Failure, failureIn, newerOf, replyIn, type Outcome } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import type { PlatformSocket } from "@/data/socket";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { OutdatedNotice } from "@/kit/feedback/OutdatedNotice";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { InSight } from "@/kit/lists/InSight";
import "./loaded-part.css";

interface Props<Data> {
  /**
   * Asked when the part appears. Another question needs a part of its own: give it another key. For a
   * renewal it gets what is known, with all live values.
   */
  load(known?: Data): Promise<Data>;
  /** The page's socket, and the thing whose messages count. The page subscribes to them. */
  socket: PlatformSocket;
  thing_id: number;
  /** What messages make of the data; where they change nothing it gives back the same object. */
  follow(data: Data, live: LiveBucket): Data;
  /** Milliseconds after which it is renewed, for what no message tells. */
  every?: number;
  /** What the user reads when there is no answer. */
  failure: string;
  /** Called for new data only: what changes by itself belongs into a component below. */
  children(data: Data): ReactNode;
}

interface State<Data> {
  /** Absent while it is asked for. */
  answer?: Outcome<Data>;
  /** Of the last attempt. */
  failure?: Failure;
}

/** A part of a page that asks for its own data and keeps them up to date: it may fail alone. */
export class LoadedPart<Data> extends Component<Props<Data>, State<Data>> {
  override state: State<Data> = {};
  private live = new LiveFeed();
  private readonly requests = new RequestSlots();
  private readonly meanwhile = new Meanwhile<LiveBucket>();

  override componentDidMount() {
    const { socket, thing_id } = this.props;
    this.live = new LiveFeed();
    // What happened while the connection was lost is not sent again.
    this.live.open({ socket, thing_id, onData: this.handleLive, catchUp: () => this.load() });
    void this.load();
    this.renewLater();
  }

  override shouldComponentUpdate(_: Props<Data>, { answer, failure }: State<Data>) {
    return answer !== this.state.answer || failure !== this.state.failure;
  }

  override componentWillUnmount() {
    this.live.close();
    this.requests.close();
  }

  private readonly load = async (known?: Data) => {
    const isCurrent = this.requests.claim("data");
    const outcome = await this.meanwhile.ask(this.props.load(known), this.props.follow);
    if (!isCurrent()) return;
    this.setState(({ answer }) => ({ answer: newerOf(answer, outcome), failure: failureIn(outcome) }));
    return outcome;
  };

  private renewLater() {
    const { every } = this.props;
    if (!every) return;
    this.live.later(every, () => {
      // What is on its way is as new, and may fill a gap.
      if (!this.meanwhile.isAsking) void this.load(replyIn(this.state.answer));
      this.renewLater();
    });
  }

  private readonly handleLive = (live: LiveBucket) => {
    this.meanwhile.hear(live);
    this.setState(({ answer }) => {
      if (answer?.kind !== "done") return null;
      const reply = this.props.follow(answer.reply, live);
      return reply === answer.reply ? null : { answer: { ...answer, reply } };
    });
  };

  private readonly retry = () => {
    this.setState({ answer: undefined });
    void this.load();
  };

  override render() {
    const { answer, failure } = this.state;
    if (!answer) return <SkeletonRows />;
    if (answer.kind !== "done") {
      return <FailedNotice message={this.props.failure} failure={answer} onRetry={this.retry} />;
    }
    return (
      <InSight className="loaded-part">
        <OutdatedNotice failure={failure} onRetry={() => this.load()} />
        {this.props.children(answer.reply)}
      </InSight>
    );
  }
}
