import { Component, type ReactNode } from "react";
import { AntInputNumber } from "@/kit/controls/AntInputNumber";
import { HeldFields } from "@/kit/feedback/HeldFields";
import { notifyUser } from "@/kit/feedback/notify-user";
import { type Job, type Sender, Sending } from "@/kit/feedback/Sending";
import { keptOf, keptText, wholeProblem } from "../../whole";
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
  /** Sends what is typed; without it, whole hours. */
  keepsFraction?: boolean;
  onSaved(): void;
  children(entry: Entry): ReactNode;
}

interface State {
  /** Absent while nobody types: then it follows `initial`, which may be corrected elsewhere meanwhile. */
  typed?: number | null;
}

/** Keeps a typed reading and saves it; a refused one stays. Whoever uses it lays it out. */
export class RunhourEntry extends Component<Props, State> {
  override state: State = {};

  private get runhour() {
    const { typed = this.props.initial } = this.state;
    return typed;
  }

  /** What goes on as it is: all that is typed, or a stored reading that nobody has changed. */
  private get unchanged() {
    const { keepsFraction, place, initial } = this.props;
    if (keepsFraction) return this.runhour ?? undefined;
    return place?.id === undefined ? undefined : initial;
  }

  /** No reading becomes 0 on its way. */
  private get problem() {
    const runhour = this.runhour ?? 0;
    return keptOf(runhour, this.unchanged) === 0 ? wholeProblem(runhour) : undefined;
  }

  private readonly addRunhour: Job = async () => {
    const { meter, place, missingText = "Please enter a valid runhour" } = this.props;
    const { runhour } = this;
    if (!place) return undefined;
    if (!isValidRunhourReading(runhour)) return void notifyUser("error", missingText);
    if (this.problem) return void notifyUser("error", this.problem);
    return sendReading(meter, place, keptOf(runhour, this.unchanged));
  };

  private readonly onDone = () => {
    this.setState({ typed: null });
    this.props.onSaved();
  };

  private entry({ isBusy, isHeld, send }: Sender): Entry {
    const { runhour, problem } = this;
    const { place, initial, doneText } = this.props;
    const kept = keptText(runhour, this.unchanged);
    const save = () => {
      if (place?.id !== undefined && runhour === initial) return this.onDone();
      void send(this.addRunhour, { doneText, onDone: this.onDone });
    };
    const input = (
      <span className="runhour-input">
        <HeldFields isHeld={isHeld}>
          <AntInputNumber
            aria-label={this.props.label}
            placeholder="Enter"
            inputMode="decimal"
            controls={false}
            status={problem && "error"}
            value={runhour}
            onChange={(typed) => this.setState({ typed })}
            onPressEnter={save}
          />
        </HeldFields>
        {problem && <small className="klvr-error">{problem}</small>}
        {kept && <small>{kept}</small>}
      </span>
    );
    return { input, isBusy, isHeld, save };
  }

  override render() {
    return <Sending>{(sender) => this.props.children(this.entry(sender))}</Sending>;
  }
}
