import { Component } from "react";
import { Lifetime } from "@/data/Lifetime";
import { RunStatus, type Mission } from "@/data/records";

/** Milliseconds that the platform takes to sum up a run, or a trip, that has ended. */
export const SUMMING_UP = 90_000;

interface WaitingProps {
  onEnd(): void;
}

class Waiting extends Component<WaitingProps> {
  private lifetime = new Lifetime();

  override componentDidMount() {
    this.lifetime = new Lifetime();
    this.lifetime.later(SUMMING_UP, () => this.props.onEnd());
  }

  override componentWillUnmount() {
    this.lifetime.close();
  }

  override render() {
    return null;
  }
}

interface Props extends WaitingProps {
  status: string;
  missions?: readonly Mission[];
}

/** A stopped machine says "0", or nothing. */
const notStopped: string[] = [RunStatus.running, RunStatus.notConnected];

/**
 * A machine has stopped, and its runs say that the last one goes on: tells when they are worth asking for
 * once more. It draws nothing.
 */
export function SummingUp({ status, missions = [], onEnd }: Props) {
  const hasStopped = !notStopped.includes(status);
  return hasStopped && missions.some(({ EndDate }) => EndDate === "NA") ? <Waiting onEnd={onEnd} /> : null;
}
