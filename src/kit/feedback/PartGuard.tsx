import { Component, type ReactNode } from "react";
import { FailedNotice } from "./FailedNotice";

interface Props {
  /** What the user misses when it fails: "The chart", "The map". */
  name: string;
  /** What "Try again" does; without it the part is drawn once more. */
  onRetry?: () => void;
  children: ReactNode;
}

interface State {
  failed: boolean;
  lacksCode?: boolean;
}

/** What Chrome, Firefox, Safari and our own loader say of a part whose code has not come. None fetches it again. */
const NO_CODE = /(dynamically imported|importing a) module|unable to preload/i;
const reload = () => globalThis.location.reload();

/** Keeps a part that fails to draw from taking the page with it. */
export class PartGuard extends Component<Props, State> {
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
    if (!this.state.failed) return this.props.children;
    return (
      <FailedNotice
        message={`${this.props.name} could not be shown.`}
        onRetry={this.props.onRetry ?? (this.state.lacksCode ? reload : this.tryAgain)}
      />
    );
  }
}
