import { Component } from "react";

interface Props {
  onReturn(): void;
}

/** A phone tells of its network a moment before that carries anything. */
const SETTLES_AFTER = 1000;
/** So long a failure may still come of the time without a network. */
const FAILS_UNTIL = 5000;

let returned = -Infinity;
const noteReturn = () => {
  returned = performance.now();
};
globalThis.window?.addEventListener("online", noteReturn);
globalThis.document?.addEventListener("resume", noteReturn);

/**
 * Tells when there is a network again, or somebody comes back to the application, which hears of none in the
 * background. It draws nothing.
 */
export class NetworkReturn extends Component<Props> {
  private settling?: ReturnType<typeof setTimeout>;

  override componentDidMount() {
    window.addEventListener("online", this.wait);
    document.addEventListener("resume", this.wait);
    if (performance.now() - returned < FAILS_UNTIL) this.wait();
  }

  override componentWillUnmount() {
    clearTimeout(this.settling);
    window.removeEventListener("online", this.wait);
    document.removeEventListener("resume", this.wait);
  }

  private readonly wait = () => {
    clearTimeout(this.settling);
    this.settling = setTimeout(() => this.props.onReturn(), SETTLES_AFTER);
  };

  override render() {
    return null;
  }
}
