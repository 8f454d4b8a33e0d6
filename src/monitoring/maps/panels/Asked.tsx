import { Component, type ReactNode } from "react";
import { RequestSlots } from "@/data/requests/slots";

export interface Answer<Data> {
  /** Absent until it has come. */
  data?: Data;
  /** There is none, and none is on its way. */
  hasFailed: boolean;
  retry(): void;
}

interface Props<Data> {
  load(): Promise<Data>;
  /** It is asked anew when this changes; the former answer stands until the next one is there. */
  question?: string;
  /** Milliseconds after which it is asked anew. */
  renewEvery?: number;
  children(answer: Answer<Data>): ReactNode;
}

type State<Data> = Omit<Answer<Data>, "retry">;

/** For what only adds to live values: they are shown and go on, whether it comes or not. */
export class Asked<Data> extends Component<Props<Data>, State<Data>> {
  override state: State<Data> = { hasFailed: false };
  private readonly requests = new RequestSlots();
  private renewal?: ReturnType<typeof setInterval>;

  override componentDidMount() {
    const { renewEvery } = this.props;
    if (renewEvery) this.renewal = setInterval(this.load, renewEvery);
    void this.load();
  }

  override componentDidUpdate(previous: Props<Data>) {
    if (previous.question !== this.props.question) void this.load();
  }

  override componentWillUnmount() {
    clearInterval(this.renewal);
    this.requests.close();
  }

  private readonly load = async () => {
    const isCurrent = this.requests.claim("answer");
    const data = await this.props.load().catch(() => undefined);
    if (!isCurrent()) return;
    this.setState((known) => ({ data: data ?? known.data, hasFailed: (data ?? known.data) === undefined }));
  };

  private readonly retry = () => this.setState({ hasFailed: false }, this.load);

  override render() {
    return this.props.children({ ...this.state, retry: this.retry });
  }
}
