import { Component } from "react";
import { onSignedInAgain } from "@/data/requests/expiry";

interface Props {
  onReturn(): void;
  /** As long as this is true, it is told later. */
  waits?(): boolean;
}

/** A phone tells of its network a moment before that carries anything. */
const SETTLES_AFTER = 1000;
/** So long a failure may still come of the time without a network. */
const FAILS_UNTIL = 5000;

let returned = -Infinity;
const waiting = new Set<() => void>();
const noteReturn = () => {
  returned = performance.now();
  waiting.forEach((wait) => wait());
};

/**
 * A phone's container also tells of its network at each start. That is no return: a page that can't be shown
 * is loaded anew with the whole application, and would be so without end.
 */
let isStart = globalThis.navigator?.onLine !== false;
globalThis.window?.addEventListener("offline", () => (isStart = false));
globalThis.window?.addEventListener("online", () => {
  if (!isStart) noteReturn();
  isStart = false;
});
globalThis.document?.addEventListener("resume", noteReturn);
onSignedInAgain(noteReturn);

/**
 * Tells when there is a network again, or somebody comes back to the application, which hears of none in the
 * background, or has signed in again. It draws nothing.
 */
export class NetworkReturn extends Component<Props> {
  private settling?: ReturnType<typeof setTimeout>;

  override componentDidMount() {
    waiting.add(this.wait);
    if (performance.now() - returned < FAILS_UNTIL) this.wait();
  }

  override componentWillUnmount() {
    clearTimeout(this.settling);
    waiting.delete(this.wait);
  }

  private readonly wait = () => {
    clearTimeout(this.settling);
    this.settling = setTimeout(
      () => (this.props.waits?.() ? this.wait() : this.props.onReturn()),
      SETTLES_AFTER,
    );
  };

  override render() {
    return null;
  }
}
