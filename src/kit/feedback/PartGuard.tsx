import { Component, type ReactNode } from "react";
import { FailedNotice } from "./FailedNotice";

export interface GuardProps {
  /** What the user misses when it fails: "The chart", "The map". */
  name: string;
  /** It can only come with the whole application. */
  isPage?: boolean;
  /** Where the notice stands, in place of a part that lies over the page. */
  renderNotice?: (notice: ReactNode) => ReactNode;
  children: ReactNode;
}

interface State {
  failed: boolean;
  lacksCode?: boolean;
}

/** What Chrome, Firefox, Safari and our own loader say of a part whose code has not come. None fetches it again. */
const NO_CODE = /(dynamically imported|importing a) module|unable to preload/i;

/** Keeps a part that fails to draw from taking the page with it. */
export class PartGuard extends Component<GuardProps, State> {
  override state: State = { failed: false };

  static getDerivedStateFromError(error: unknown): State {
    return { failed: true, lacksCode: NO_CODE.test(String(error)) };
  }

  override componentDidCatch(error: unknown) {
    // The shell sends uncaught errors to the crash log; one caught here belongs there too.
    globalThis.reportError?.(error);
  }

  tryAgain = () => this.setState({ failed: false });

  override render() {
    const { name, isPage, renderNotice, children } = this.props;
    if (!this.state.failed) return children;
    const message = `${name} could not be shown.`;
    const reloads = isPage ? "page" : this.state.lacksCode ? "part" : undefined;
    const notice = <FailedNotice message={message} reloads={reloads} onRetry={this.tryAgain} />;
    return renderNotice ? renderNotice(notice) : notice;
  }
}
