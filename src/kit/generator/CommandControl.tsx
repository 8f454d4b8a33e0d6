import { Component, type ReactNode } from "react";
import type { ThingCommand } from "@/data/records";
import { AntPasswordModal } from "@/kit/dialogs/AntPasswordModal";
import { openNotification } from "@/kit/feedback/open-notification";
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
  modalTitle?: ReactNode;
  subTitle?: ReactNode;
  /** Gets a confirmed command, and calls `answered` once its result is known. */
  executeCommand: (command: ThingCommand, password: string, answered: () => void) => void;
  children: (look: CommandLook) => ReactNode;
}

/** The open dialog. It stays as it was opened, whatever the machine does meanwhile. */
interface Question {
  key: number;
  command: ThingCommand;
  title: ReactNode;
  text: ReactNode;
}

interface State {
  question?: Question;
  isOpen: boolean;
  /** Sent, and not answered yet. */
  sent?: ThingCommand;
}

/**
 * What all remote controls of a machine have in common: they are usable only while the platform
 * allows their command, and ask for the password before they hand it on. `children` is the look.
 */
export class CommandControl extends Component<Props, State> {
  override state: State = { isOpen: false };
  /** Held only while the dialog waits for an answer: what was answered can't be confirmed twice. */
  private password?: string;

  private readonly statusOf = (command?: ThingCommand) =>
    command &&
    (command === this.state.sent ? "in_process" : this.props.thingCommandStatus?.[command]?.status);

  private readonly isAllowed = (command?: ThingCommand) =>
    this.props.isEnabled && this.statusOf(command) === "allowed";

  onSwitchChange = () => {
    const { command, modalTitle, subTitle } = this.props;
    if (!command) return;
    if (!this.isAllowed(command)) return this.explain(command);
    this.password = "";
    this.setState(({ question }) => ({
      isOpen: true,
      question: {
        key: (question?.key ?? 0) + 1,
        command,
        title: modalTitle || "Password Authentication",
        text: subTitle || passwordQuestion(command),
      },
    }));
  };

  /** The platform's own reason, such as a locked machine. The others stand beside the control. */
  private explain(command: ThingCommand) {
    const reason = this.props.thingCommandStatus?.[command]?.message;
    if (this.props.isEnabled && reason && this.statusOf(command) === "disallowed") {
      openNotification("error", reason);
    }
  }

  updatePassword = (password: string) => {
    if (this.password !== undefined) this.password = password;
  };

  handleOk = () => {
    const { password } = this;
    const command = this.state.question?.command;
    this.handleCancel();
    if (!command || password === undefined) return;
    if (!this.isAllowed(command)) {
      openNotification("error", "This command is no longer available. Nothing was sent.");
      return;
    }
    this.setState({ sent: command });
    this.props.executeCommand(command, password, () =>
      this.setState(({ sent }) => ({ sent: sent === command ? undefined : sent })),
    );
  };

  handleCancel = () => {
    this.password = undefined;
    this.setState({ isOpen: false });
  };

  override render() {
    const { command, children } = this.props;
    const { question, isOpen } = this.state;
    return (
      // What is pressed here, in the dialog too, is not meant for the card or row around it.
      <span className="klvr-control" role="presentation" onClick={(event) => event.stopPropagation()}>
        {children({
          isBusy: this.statusOf(command) === "in_process",
          isUsable: this.isAllowed(command),
          onSwitchChange: this.onSwitchChange,
        })}
        {question && (
          <AntPasswordModal
            key={question.key}
            isVisible={isOpen}
            title={question.title}
            subTitle={question.text}
            placeholder="Enter Password"
            onPasswordUpdate={this.updatePassword}
            onOk={this.handleOk}
            onCancel={this.handleCancel}
            onClose={this.handleCancel}
            // Gone from the page, and the typed password with it.
            afterClose={() => this.setState({ question: undefined })}
          />
        )}
      </span>
    );
  }
}
