import { Component, type ReactNode } from "react";
import { isEqual } from "es-toolkit";
import { done, type Failure, failureOf } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import { renewEvery } from "@/data/time";
import { NetworkReturn } from "./NetworkReturn";

export interface Answer<Data> {
  /** Whether there is an answer; `data` alone doesn't tell where "nothing" is one. */
  hasCome: boolean;
  data?: Data;
  /** Of the last attempt: beside `data` it says that this could not be renewed. */
  failure?: Failure;
  /** There is no answer, and none is on its way. */
  hasFailed: boolean;
  /** An answer is awaited, perhaps beside a former one. What is renewed after a time is not: nobody waits for it. */
  isLoading: boolean;
  /** Asks anew, also after a change. What is there stays meanwhile. */
  retry(): void;
}

export interface Question<Data> {
  /** All that the request depends on, compared by value: another question is asked at once. */
  question?: unknown;
  /** Rejects when there is no answer, as `replyOf` does. */
  ask(): Promise<Data>;
  onAnswer?(data: Data): void;
  /** Milliseconds after which it is asked again, also as soon as somebody comes back to a page that is older. */
  every?: number;
  /** Nothing is asked until this ends. */
  waits?: boolean;
  /** The answer to the former question stands until the next one is there. */
  keepsAnswer?: boolean;
}

interface Props<Data> extends Question<Data> {
  children(answer: Answer<Data>): ReactNode;
}

interface State<Data> extends Pick<Answer<Data>, "hasCome" | "data" | "failure" | "isLoading"> {
  question?: unknown;
}

/** Asks for the data of one part of a page, which so loads, is renewed and fails alone. It draws nothing itself. */
export class Asking<Data> extends Component<Props<Data>, State<Data>> {
  override state: State<Data> = { hasCome: false, isLoading: true };
  private readonly requests = new RequestSlots();
  private endRenewal?: () => void;

  static getDerivedStateFromProps({ question, keepsAnswer }: Props<unknown>, state: State<unknown>) {
    if (isEqual(question, state.question)) return null;
    return {
      question,
      isLoading: true,
      failure: undefined,
      ...(!keepsAnswer && { hasCome: false, data: undefined }),
    };
  }

  override componentDidMount() {
    this.begin();
  }

  override componentDidUpdate({ waits }: Props<Data>, { question }: State<Data>) {
    // Also while the new question waits, the answer to the former one is none to it.
    if (question !== this.state.question) this.requests.close();
    if (question !== this.state.question || waits !== this.props.waits) this.begin();
  }

  override componentWillUnmount() {
    this.endRenewal?.();
    this.requests.close();
  }

  private begin() {
    const { waits, every } = this.props;
    this.endRenewal?.();
    if (waits) return;
    void this.load();
    if (every) this.endRenewal = renewEvery(every, this.load);
  }

  private readonly load = async () => {
    const isCurrent = this.requests.claim("answer");
    const outcome = await this.props.ask().then(done, failureOf);
    if (!isCurrent()) return;
    if (outcome.kind !== "done") return this.setState({ failure: outcome, isLoading: false });
    this.setState({ hasCome: true, data: outcome.reply, failure: undefined, isLoading: false });
    this.props.onAnswer?.(outcome.reply);
  };

  private readonly retry = () => {
    this.setState({ failure: undefined, isLoading: true });
    this.begin();
  };

  override render() {
    const { hasCome, data, failure, isLoading } = this.state;
    const hasFailed = !hasCome && failure !== undefined;
    return (
      <>
        {this.props.children({ hasCome, data, failure, hasFailed, isLoading, retry: this.retry })}
        {/* Without an answer, the notice that stands there tries again. */}
        {this.props.every && hasCome && failure && <NetworkReturn onReturn={this.load} />}
      </>
    );
  }
}
