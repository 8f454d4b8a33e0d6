import { Component, type ReactNode } from "react";
import { AntInputNumber } from "@/kit/controls/AntInputNumber";
import { notifyUser } from "@/kit/feedback/notify-user";
import { type Job, type Sender, Sending } from "@/kit/feedback/Sending";
import { wholeProblem } from "../../whole";
import { isValidRunhourReading, sendReading, type Meter, type ReadingPlace } from "./readings";

export interface Entry extends Pick<Sender, "isBusy" | "isHeld"> {
  input: ReactNode;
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
}

/** Keeps a typed reading and saves it; a refused one stays. Whoever uses it lays it out. */
export class RunhourEntry extends Component<Props, State> {
  override state: State = { runhour: this.props.initial };

  /** A meter that is known to stand at a fraction may go on from there. */
  private get problem() {
    return wholeProblem(this.state.runhour ?? undefined, this.props.initial);
  }

  private readonly addRunhour: Job = async () => {
    const { meter, place, missingText = "Please enter a valid runhour" } = this.props;
    const { runhour } = this.state;
    if (!place) return undefined;
    if (!isValidRunhourReading(runhour)) return void notifyUser("error", missingText);
    return this.problem ? void notifyUser("error", this.problem) : sendReading(meter, place, runhour);
  };

  private readonly onDone = () => {
    this.setState({ runhour: undefined });
    this.props.onSaved();
  };

  private entry({ isBusy, isHeld, send }: Sender): Entry {
    const { runhour } = this.state;
    const { problem } = this;
    const { place, initial, doneText } = this.props;
    const save = () => {
      // What stood here first may have been corrected elsewhere meanwhile.
      if (place?.id !== undefined && runhour === initial) return this.onDone();
      void send(this.addRunhour, { doneText, onDone: this.onDone });
    };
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
          onPressEnter={save}
        />
        {problem && <small className="klvr-error">{problem}</small>}
      </span>
    );
    return { input, isBusy, isHeld, save };
  }

  override render() {
    return <Sending>{(sender) => this.props.children(this.entry(sender))}</Sending>;
  }
}
