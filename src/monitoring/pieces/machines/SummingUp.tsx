import { Component } from "react";
import { RunStatus, type Mission } from "@/data/records";
import { renewEvery } from "@/data/time";

/** Milliseconds that the platform takes to sum up a run, or a trip, that has ended. */
export const SUMMING_UP = 90_000;

interface WaitingProps {
  onEnd(): void;
}

class Waiting extends Component<WaitingProps> {
  private stop?: () => void;

  override componentDidMount() {
    this.stop = renewEvery(SUMMING_UP, () => this.props.onEnd());
  }

  override componentWillUnmount() {
    this.stop?.();
  }

  override render() {
    return null;
  }
}

interface Props extends WaitingProps {
  status: string;
  /** Newest first. */
  missions?: readonly Mission[];
}

/** A stopped machine says "0", or nothing. */
const notStopped: string[] = [RunStatus.running, RunStatus.notConnected];

/**
 * A machine has stopped, and its runs say that the last one goes on: tells each time that they are
 * worth asking for again, until it has ended. It draws nothing.
 */
export function SummingUp({ status, missions = [], onEnd }: Props) {
  const hasStopped = !notStopped.includes(status);
  return hasStopped && missions[0]?.EndDate === "NA" ? <Waiting onEnd={onEnd} /> : null;
}
