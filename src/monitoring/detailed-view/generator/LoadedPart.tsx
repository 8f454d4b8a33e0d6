import { Component, type ReactNode } from "react";
import type { LiveBucket } from "@/data/live";
import { RequestSlots } from "@/data/request-slots";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";

interface Props<Data> {
  /** Asked when the part appears. Another question needs a part of its own: give it another key. */
  load(): Promise<Data | undefined>;
  /** What arrived since, and what it makes of the data. */
  live?: LiveBucket;
  follow(data: Data, live: LiveBucket): Data;
  /** What the user reads when there is no answer. */
  failure: string;
  /** Called for new data only: what changes by itself belongs into a component below. */
  children(data: Data): ReactNode;
}

interface State<Data> {
  /** Absent while it is asked for. */
  answer?: { data: Data } | "failed";
  followed?: LiveBucket;
}

/** A part of a page that asks for its own data and keeps them up to date: it may fail alone. */
export class LoadedPart<Data> extends Component<Props<Data>, State<Data>> {
  override state: State<Data> = {};
  private readonly requests = new RequestSlots();

  static getDerivedStateFromProps<Data>(
    { live, follow }: Props<Data>,
    { answer, followed }: State<Data>,
  ): State<Data> | null {
    if (!live || live === followed) return null;
    return {
      followed: live,
      answer: typeof answer === "object" ? { data: follow(answer.data, live) } : answer,
    };
  }

  override componentDidMount() {
    void this.load();
  }

  override shouldComponentUpdate(_: Props<Data>, { answer }: State<Data>) {
    return answer !== this.state.answer;
  }

  override componentWillUnmount() {
    this.requests.close();
  }

  private readonly load = async () => {
    const isCurrent = this.requests.claim("data");
    this.setState({ answer: undefined });
    const data = await this.props.load().catch(() => undefined);
    if (isCurrent()) this.setState({ answer: data === undefined ? "failed" : { data } });
  };

  override render() {
    const { answer } = this.state;
    if (!answer) return <SkeletonRows />;
    if (answer === "failed") return <FailedNotice message={this.props.failure} onRetry={this.load} />;
    return this.props.children(answer.data);
  }
}
