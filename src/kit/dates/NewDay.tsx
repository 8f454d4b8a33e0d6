import { Component } from "react";
import { startOf } from "@/data/time";

interface Props {
  onBegin(): void;
}

const LOOKS_EVERY = 20_000;

/** Tells a page that stays open of the user's next day, once somebody looks at it again. It draws nothing. */
export class NewDay extends Component<Props> {
  private day = startOf("day");
  private looking?: ReturnType<typeof setInterval>;

  override componentDidMount() {
    this.looking = setInterval(this.look, LOOKS_EVERY);
    document.addEventListener("visibilitychange", this.look);
  }

  override componentWillUnmount() {
    clearInterval(this.looking);
    document.removeEventListener("visibilitychange", this.look);
  }

  private readonly look = () => {
    const today = startOf("day");
    if (document.hidden || today === this.day) return;
    this.day = today;
    this.props.onBegin();
  };

  override render() {
    return null;
  }
}
