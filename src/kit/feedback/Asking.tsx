import { Component, type ReactNode } from "react";
import { isEqual } from "es-toolkit";
import { Meanwhile } from "@/data/requests/Meanwhile";
import type { Failure, Outcome } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import { renewEvery } from "@/data/time";
import { NetworkReturn } from "./NetworkReturn";

export interface Answer<Data> {
  /** Whether there is an answer; `data` alone doesn't tell where "nothing" is one. */
  hasCome: boolean;
  data?: Data;
  /** The data is the answer to a former question (`keepsAnswer`). */
  isFormer: boolean;
  /** Of the last attempt: beside `data` it says that this could not be renewed. */
  failure?: Failure;
  /** There is no answer, and none is on its way. */
  hasFailed: boolean;
  /** An answer is awaited, perhaps beside a former one. What is renewed after a time is not: nobody waits for it. */
  isLoading: boolean;
  /** Asks anew, also after a change. What is there stays meanwhile. */
  retry(): Promise<unknown>;
  /** The same without a sign of it: nobody waits for the answer. */
  renew(): Promise<Outcome<Data>>;
  /** For what has changed here, or was told by a message. An answer on its way may be older, and takes it, too. */
  change(change: Change<Data>): void;
}

export type Change<Data> = (data: Data) => Data;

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
  /** Something is open over the answer: it isn't renewed by itself until this ends. */
  pauses?: boolean;
  /** The answer to the former question stands until the next one is there. */
  keepsAnswer?: boolean;
}

interface Props<Data> extends Question<Data> {
  children(answer: Answer<Data>): ReactNode;
}

interface State<Data> extends Pick<Answer<Data>, "hasCome" | "data" | "isFormer" | "failure" | "isLoading"> {
  question?: unknown;
}

/**
 * Asks for the data of one part of a page, which so loads, is renewed and fails alone. What has failed is asked for
 * again by itself once there is a network. It draws nothing itself.
 */
export class Asking<Data> extends Component<Props<Data>, State<Data>> {
  override state: State<Data> = { hasCome: false, isFormer: false, isLoading: true };
  private readonly requests = new RequestSlots();
  private readonly changes = new Meanwhile<Change<Data>>();
  private endRenewal?: () => void;
  private isOpen = false;
  private isOverdue = false;

  static getDerivedStateFromProps({ question, keepsAnswer }: Props<unknown>, state: State<unknown>) {
    if (isEqual(question, state.question)) return null;
    return {
      question,
      isLoading: true,
      failure: undefined,
      isFormer: Boolean(keepsAnswer) && state.hasCome,
      ...(!keepsAnswer && { hasCome: false, data: undefined }),
    };
  }

  override componentDidMount() {
    this.isOpen = true;
    this.begin();
  }

  override componentDidUpdate({ waits }: Props<Data>, { question }: State<Data>) {
    const isAnother = !Object.is(question, this.state.question);
    // Also while the new question waits, the answer to the former one is none to it.
    if (isAnother) this.requests.close();
    if (isAnother || waits !== this.props.waits) this.begin();
    else if (this.isOverdue) this.renewUnasked();
  }

  override componentWillUnmount() {
    this.isOpen = false;
    this.endRenewal?.();
    this.requests.close();
  }

  private begin(): Promise<unknown> | undefined {
    const { waits, every } = this.props;
    this.endRenewal?.();
    this.isOverdue = false;
    // A change may end after its page was left.
    if (waits || !this.isOpen) return undefined;
    if (every) this.endRenewal = renewEvery(every, this.renewUnasked);
    return this.renew();
  }

  readonly renew = async () => {
    const isCurrent = this.requests.claim("answer");
    this.isOverdue = false;
    const outcome = await this.changes.ask(this.props.ask(), (data, change) => change(data));
    if (!isCurrent()) return outcome;
    if (outcome.kind === "done") {
      const data = outcome.reply;
      this.setState({ hasCome: true, data, isFormer: false, failure: undefined, isLoading: false });
      this.props.onAnswer?.(data);
    } else this.setState({ failure: outcome, isLoading: false });
    return outcome;
  };

  private readonly renewUnasked = () => {
    if (this.props.pauses) this.isOverdue = true;
    else void this.renew();
  };

  /** The notice in place of an answer may have asked already. */
  private readonly makeUp = () => {
    if (!this.changes.isAsking) this.renewUnasked();
  };

  readonly change = (change: Change<Data>) => {
    this.changes.hear(change);
    this.setState(({ hasCome, data }) => {
      const changed = hasCome ? change(data as Data) : data;
      return changed === data ? null : { data: changed };
    });
  };

  private readonly retry = async () => {
    this.setState({ failure: undefined, isLoading: true });
    await this.begin();
  };

  override render() {
    const { question: _, ...answer } = this.state;
    const { failure } = answer;
    const hasFailed = !answer.hasCome && failure !== undefined;
    const { retry, renew, change } = this;
    return (
      <>
        {this.props.children({ ...answer, hasFailed, retry, renew, change })}
        {failure?.kind === "failed" && !this.props.waits && <NetworkReturn onReturn={this.makeUp} />}
      </>
    );
  }
}
