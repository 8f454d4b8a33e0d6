import { Component, type ReactNode } from "react";
import { SlowNotice } from "./SlowNotice";
import "./Loading.css";

interface Props {
  show_logo?: boolean;
  is_collapsed?: boolean;
  /** Offered when the wait gets long. */
  children?: ReactNode;
}

interface State {
  index: number;
}

const messages = [
  "Fetching your application...",
  "Initializing engines...",
  "Loading your data...",
  "Few seconds more...",
];

/** The page loader: while a page's code arrives, and while the page waits for its first data. */
export class Loading extends Component<Props, State> {
  override state: State = { index: 0 };
  private timer?: ReturnType<typeof setInterval>;

  override componentDidMount() {
    this.timer = setInterval(
      () => this.setState(({ index }) => ({ index: (index + 1) % messages.length })),
      5000,
    );
  }

  override componentWillUnmount() {
    clearInterval(this.timer);
  }

  override render() {
    const { show_logo = true, is_collapsed, children } = this.props;
    return (
      <div className={is_collapsed ? "conts collapsed-side" : "conts"}>
        <output className="load-center">
          <img className="svg" src="images/loader.svg" alt="" />
          <span className="msg">{messages[this.state.index]}</span>
          <SlowNotice>{children}</SlowNotice>
        </output>
        <div className="b-logo">{show_logo && <img src="images/kelvra-logo.svg" alt="Kelvra" />}</div>
      </div>
    );
  }
}
