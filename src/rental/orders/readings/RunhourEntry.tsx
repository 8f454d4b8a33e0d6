import { Component, type ReactNode } from "react";
import { AntInputNumber } from "@/kit/controls/AntInputNumber";
import { notifyUser, tellOutcome } from "@/kit/feedback/notify-user";
import { wholeProblem } from "../../whole";
import { isValidRunhourReading, sendReading, type Meter, type ReadingPlace } from "./readings";

export interface Entry {
  input: ReactNode;
  isBusy: boolean;
  save(): void;
}

interface Props {
  meter: Meter;
  /** Nothing can be saved without one. */
  place?: ReadingPlace;
  /** The input's name. */
  label: string;
  initial?: number;
  doneText: string;
  missingText?: string;
  onSaved(): void;
  children(entry: Entry): ReactNode;
}

interface State {
  runhour?: number | null;
  isBusy: boolean;
}

/** Keeps a typed reading and saves it; a refused one stays. Whoever uses it lays it out. */
export class RunhourEntry extends Component<Props, State> {
  override state: State = { runhour: this.props.initial, isBusy: false };

  /** A meter that is known to stand at a fraction may go on from there. */
  private get problem() {
    return wholeProblem(this.state.runhour ?? undefined, this.props.initial);
  }

  private readonly addRunhour = async () => {
    const { meter, place, doneText, missingText = "Please enter a valid runhour", onSaved } = this.props;
    const { runhour, isBusy } = this.state;
    if (isBusy || !place) return;
    if (!isValidRunhourReading(runhour)) return notifyUser("error", missingText);
    if (this.problem) return notifyUser("error", this.problem);
    this.setState({ isBusy: true });
    const isDone = tellOutcome(await sendReading(meter, place, runhour), doneText);
    this.setState({ isBusy: false, runhour: isDone ? undefined : runhour });
    if (isDone) onSaved();
  };

  override render() {
    const { runhour, isBusy } = this.state;
    const { problem } = this;
    const input = (
      <span className="runhour-input">
        <AntInputNumber
          aria-label={this.props.label}
          placeholder="Enter"
          inputMode="decimal"
          controls={false}
          status={problem && "error"}
          value={runhour}
          onChange={(typed) => this.setState({ runhour: typed })}
          onPressEnter={this.addRunhour}
        />
        {problem && <small className="klvr-error">{problem}</small>}
      </span>
    );
    return this.props.children({ input, isBusy, save: this.addRunhour });
  }
}
