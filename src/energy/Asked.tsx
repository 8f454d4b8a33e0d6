import { Component, type ReactNode } from "react";
import { settled } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";

/** Neither data nor failure while it is awaited; both when the data could not be renewed. */
export interface Answer<Data> {
  data?: Data;
  failure?: string;
  retry(): void;
}

interface Props<Data> {
  /** Names what `load` asks for: with another name the answer so far is void. */
  question?: string;
  /** Nothing is asked until this ends. */
  waits?: boolean;
  /** Milliseconds after which it is asked again. */
  every?: number;
  load(): Promise<Data>;
  children(answer: Answer<Data>): ReactNode;
}

interface State<Data> extends Omit<Answer<Data>, "retry"> {
  question?: string;
}

/** Asks for the data of one part of a page, which so loads, is renewed and fails alone. */
export class Asked<Data> extends Component<Props<Data>, State<Data>> {
  override state: State<Data> = {};
  private readonly requests = new RequestSlots();
  private timer?: ReturnType<typeof setInterval>;

  static getDerivedStateFromProps({ question }: Props<unknown>, state: State<unknown>) {
    return question === state.question ? null : { question, data: undefined, failure: undefined };
  }

  override componentDidMount() {
    this.begin();
  }

  override componentDidUpdate({ question, waits }: Props<Data>) {
    if (question !== this.props.question || waits !== this.props.waits) this.begin();
  }

  override componentWillUnmount() {
    clearInterval(this.timer);
    this.requests.close();
  }

  private begin() {
    const { waits, every } = this.props;
    clearInterval(this.timer);
    if (waits) return;
    void this.ask();
    if (every) this.timer = setInterval(this.ask, every);
  }

  private readonly ask = async () => {
    const isCurrent = this.requests.claim("data");
    const outcome = await settled(this.props.load());
    if (!isCurrent()) return;
    if (outcome.kind === "done") this.setState({ data: outcome.reply, failure: undefined });
    else this.setState({ failure: outcome.message });
  };

  private readonly retry = () => {
    this.setState({ failure: undefined });
    this.begin();
  };

  override render() {
    const { data, failure } = this.state;
    return this.props.children({ data, failure, retry: this.retry });
  }
}

interface AnsweredProps<Data> {
  answer: Answer<Data>;
  /** Stands there while the answer is awaited. */
  placeholder?: ReactNode;
  children(data: Data): ReactNode;
}

/** An answer on the screen. Figures that could not be renewed stay, below a line that says so. */
export function Answered<Data>({ answer, placeholder, children }: AnsweredProps<Data>) {
  const { data, failure, retry } = answer;
  if (data === undefined) {
    return failure ? (
      <FailedNotice message={failure} onRetry={retry} />
    ) : (
      (placeholder ?? <SkeletonRows rows={3} />)
    );
  }
  return (
    <>
      {failure && <FailedNotice isLine message="These figures could not be refreshed." onRetry={retry} />}
      {children(data)}
    </>
  );
}
