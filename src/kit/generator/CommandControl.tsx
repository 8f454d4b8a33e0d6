import { Component, type ContextType, type ReactNode } from "react";
import type { ThingCommand } from "@/data/records";
import { ShowOnPage } from "@/kit/dialogs/PageDialogs";
import { openNotification } from "@/kit/feedback/open-notification";
import { PasswordQuestion } from "./PasswordQuestion";
import { type CommandStatuses, passwordQuestion } from "./remote-control";
import "./control.css";

export interface CommandLook {
  /** A command is on its way or being carried out. */
  isBusy: boolean;
  isUsable: boolean;
  /** Opens the password dialog. */
  onSwitchChange: () => void;
}

interface Props {
  /** What a press on the control is for, as the machine stands now. */
  command?: ThingCommand;
  thingCommandStatus?: CommandStatuses;
  /** All conditions but the platform's own word on the command. */
  isEnabled: boolean;
  thing_name?: string;
  modalTitle?: ReactNode;
  subTitle?: ReactNode;
  /** Gets a confirmed command, and calls `answered` once its result is known. */
  executeCommand: (command: ThingCommand, password: string, answered: () => void) => void;
  children: (look: CommandLook) => ReactNode;
}

interface State {
  /** The open password dialog, where no page holds it. */
  dialog?: ReactNode;
  /** Sent, and not answered yet. */
  sent?: ThingCommand;
}

/** Every question gets a dialog of its own, whichever control asks it. */
let asked = 0;

/**
 * What all remote controls of a machine have in common: they are usable only while the platform
 * allows their command, and ask for the password before they hand it on. `children` is the look.
 */
export class CommandControl extends Component<Props, State> {
  static override contextType = ShowOnPage;
  declare context: ContextType<typeof ShowOnPage>;
  override state: State = {};

  private readonly statusOf = (command?: ThingCommand) =>
    command &&
    (command === this.state.sent ? "in_process" : this.props.thingCommandStatus?.[command]?.status);

  private readonly isAllowed = (command?: ThingCommand) =>
    this.props.isEnabled && this.statusOf(command) === "allowed";

  onSwitchChange = () => {
    const { command, thing_name, modalTitle, subTitle } = this.props;
    if (!command || !this.isAllowed(command)) return;
    const show = this.context ?? this.showHere;
    show(
      <PasswordQuestion
        key={`question ${++asked}`}
        title={modalTitle || "Password Authentication"}
        machine={thing_name}
        text={subTitle || passwordQuestion(command)}
        onAnswer={(password) => this.confirm(command, password)}
        onClose={() => show(undefined)}
      />,
    );
  };

  private readonly showHere = (dialog: ReactNode) => this.setState({ dialog });

  /** The machine may have left its list by now, and this control with it: then the platform has the last word. */
  private confirm(command: ThingCommand, password: string) {
    if (!this.isAllowed(command)) {
      openNotification("error", "This command is no longer available. Nothing was sent.");
      return;
    }
    this.setState({ sent: command });
    this.props.executeCommand(command, password, () =>
      this.setState(({ sent }) => ({ sent: sent === command ? undefined : sent })),
    );
  }

  override render() {
    const { command, children } = this.props;
    return (
      // What is pressed here, in the dialog too, is not meant for the card or row around it.
      <span className="klvr-control" role="presentation" onClick={(event) => event.stopPropagation()}>
        {children({
          isBusy: this.statusOf(command) === "in_process",
          isUsable: this.isAllowed(command),
          onSwitchChange: this.onSwitchChange,
        })}
        {this.state.dialog}
      </span>
    );
  }
}
