import { Component, type ReactNode } from "react";
import { AntInputNumber } from "@/kit/controls/AntInputNumber";
import { notifyUser, tellOutcome } from "@/kit/feedback/notify-user";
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

  private readonly addRunhour = async () => {
    const { meter, place, doneText, missingText = "Please enter a valid runhour", onSaved } = this.props;
    const { runhour, isBusy } = this.state;
    if (isBusy || !place) return;
    if (!isValidRunhourReading(runhour)) return notifyUser("error", missingText);
    this.setState({ isBusy: true });
    const isDone = tellOutcome(await sendReading(meter, place, runhour), doneText);
    this.setState({ isBusy: false, runhour: isDone ? undefined : runhour });
    if (isDone) onSaved();
  };

  override render() {
    const { runhour, isBusy } = this.state;
    const input = (
      <AntInputNumber
        aria-label={this.props.label}
        placeholder="Enter"
        inputMode="decimal"
        controls={false}
        value={runhour}
        onChange={(typed) => this.setState({ runhour: typed })}
        onPressEnter={this.addRunhour}
      />
    );
    return this.props.children({ input, isBusy, save: this.addRunhour });
  }
}
