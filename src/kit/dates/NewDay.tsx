import { Component } from "react";
import { customerZone, now, offsetAt, startOf } from "@/data/time";

interface Props {
  /** Whose days the page shows, where they are the same for all users. */
  zone?: string;
  onBegin(): void;
  /** Each hour in between: for figures of today that are too many to ask for after every `RENEWAL`. */
  onHour?(): void;
}

const LOOKS_EVERY = 20_000;
const HOUR = 3600;

/**
 * When the last day began: the user's, or the customer's where that is later. For a user further east the
 * platform's yesterday goes on after midnight, and its figures are whole only when it has ended, too.
 */
function lastMidnight(shown?: string) {
  const at = now();
  if (shown) return startOf("day", at, shown);
  const zone = customerZone();
  const isEast = offsetAt(at) > offsetAt(at, zone);
  return Math.max(startOf("day", at), isEast ? startOf("day", at, zone) : 0);
}

/**
 * Tells a page that stays open of the next day, once somebody looks at it again and there is a network: a
 * laptop that wakes up in the morning has none yet. It draws nothing.
 */
export class NewDay extends Component<Props> {
  private told = now();
  private looking?: ReturnType<typeof setInterval>;

  override componentDidMount() {
    this.looking = setInterval(this.look, LOOKS_EVERY);
    document.addEventListener("visibilitychange", this.look);
    window.addEventListener("online", this.look);
  }

  override componentWillUnmount() {
    clearInterval(this.looking);
    document.removeEventListener("visibilitychange", this.look);
    window.removeEventListener("online", this.look);
  }

  private readonly look = () => {
    if (document.hidden || !navigator.onLine) return;
    const isNewDay = lastMidnight(this.props.zone) > this.told;
    if (!isNewDay && now() - this.told < HOUR) return;
    this.told = now();
    if (isNewDay) this.props.onBegin();
    else this.props.onHour?.();
  };

  override render() {
    return null;
  }
}
