import { Component, type ReactNode } from "react";
import { AntPasswordModal } from "@/kit/dialogs/AntPasswordModal";

interface Props {
  title: ReactNode;
  text: ReactNode;
  onAnswer(password: string): void;
  /** Gone from the page, and the typed password with it. */
  afterClose(): void;
}

interface State {
  isOpen: boolean;
}

/** Asks for the password of one command. It stays as it was opened, whatever the machine does meanwhile. */
export class PasswordQuestion extends Component<Props, State> {
  override state: State = { isOpen: true };
  /** Held only while the dialog waits for an answer: what was answered can't be confirmed twice. */
  private password?: string = "";

  updatePassword = (password: string) => {
    if (this.password !== undefined) this.password = password;
  };

  handleOk = () => {
    const { password } = this;
    this.handleCancel();
    if (password !== undefined) this.props.onAnswer(password);
  };

  handleCancel = () => {
    this.password = undefined;
    this.setState({ isOpen: false });
  };

  override render() {
    const { title, text, afterClose } = this.props;
    const { isOpen } = this.state;
    return (
      <AntPasswordModal
        isVisible={isOpen}
        title={title}
        subTitle={text}
        placeholder="Enter Password"
        onPasswordUpdate={this.updatePassword}
        onOk={this.handleOk}
        onCancel={this.handleCancel}
        onClose={this.handleCancel}
        afterClose={afterClose}
      />
    );
  }
}
