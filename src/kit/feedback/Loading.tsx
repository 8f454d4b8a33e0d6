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

const EVERY = 5000;

/** Where one loader takes the place of another, it goes on with its words: starting over looks like no progress. */
let said = { index: 0, at: 0 };

const sayNext = ({ index }: State): State => {
  said = { index: (index + 1) % messages.length, at: Date.now() };
  return { index: said.index };
};

/** The page loader: while a page's code arrives, and while the page waits for its first data. */
export class Loading extends Component<Props, State> {
  override state: State = { index: Date.now() - said.at < EVERY ? said.index : 0 };
  private timer?: ReturnType<typeof setInterval>;

  override componentDidMount() {
    this.timer = setInterval(() => this.setState(sayNext), EVERY);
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
