import { Component, type ReactNode } from "react";
import { Button, Divider, type ModalProps } from "antd";
import { noop } from "es-toolkit";
import { BackCloses } from "@/kit/controls/BackCloses";
import { BackModal } from "@/kit/controls/BackModal";
import { classes } from "@/kit/controls/classes";
import { noteQuestion } from "@/kit/controls/first-press";
import { type DialogField, DialogFields } from "./DialogFields";
import "./DialogFrame.css";

/** What `AntPasswordModal` and `CommonModal` have in common. */
export interface DialogProps {
  isVisible?: boolean;
  /** The line above the single field. */
  subTitle?: ReactNode;
  placeholder?: string;
  passwordReset?: boolean;
  onReset?: () => void;
  /** Called after every keystroke, with the text or with all texts by field id. */
  onPasswordUpdate?: (value: string & Record<string, string>) => void;
  isMultiple?: boolean;
  customInput?: DialogField[];
  /** Content in place of the fields. */
  customBody?: ReactNode;
  icon?: ReactNode;
  cancelTitle?: ReactNode;
  okTitle?: ReactNode;
  onOk?: () => void;
  onCancel?: () => void;
  /** The dialog is busy: OK shows it and does nothing more. */
  closeLoading?: boolean;
  okDisabled?: boolean;
  customWidth?: number | string;
  custom_body_className?: string;
  afterClose?: () => void;
}

interface Props extends DialogProps {
  baseClass: string;
  heading?: ReactNode;
  noDivider?: boolean;
  noFooter?: boolean;
  hideOkBtn?: boolean;
  /** It can't be left, as long as it is busy unless said otherwise. */
  isHeld?: boolean;
  modal: ModalProps;
}

interface State {
  texts: Record<string, string>;
}

const single = "password";

export class DialogFrame extends Component<Props, State> {
  override state: State = { texts: {} };

  override componentDidMount() {
    if (this.props.isVisible) noteQuestion();
  }

  override componentDidUpdate({ isVisible }: Props) {
    if (this.props.isVisible && !isVisible) noteQuestion();
  }

  private fields(): DialogField[] {
    const { isMultiple, customInput, customBody, subTitle, placeholder, passwordReset } = this.props;
    if (isMultiple && customInput) return customInput;
    if (isMultiple || customBody) return [];
    return [{ id: single, type: "password", subTitle, placeholder, passwordReset }];
  }

  private reported(texts: Record<string, string>): string | Record<string, string> {
    const { isMultiple, customInput } = this.props;
    if (!isMultiple || !customInput) return texts[single] ?? "";
    return Object.fromEntries(customInput.map(({ id }) => [id, texts[id] ?? ""]));
  }

  onChange = (id: string, text: string) => {
    const texts = { ...this.state.texts, [id]: text };
    this.setState({ texts }, () =>
      this.props.onPasswordUpdate?.(this.reported(texts) as string & Record<string, string>),
    );
  };

  onOk = () => {
    const { closeLoading, okDisabled, customBody, onOk } = this.props;
    if (closeLoading || okDisabled) return;
    if (!customBody) this.setState({ texts: {} });
    onOk?.();
  };

  private footer() {
    const {
      cancelTitle = "Close",
      okTitle = "Apply Changes",
      closeLoading,
      customWidth,
      hideOkBtn,
    } = this.props;
    return (
      <div className="password-back">
        <Button id="setting-go-back" onClick={() => this.props.onCancel?.()}>
          {cancelTitle}
        </Button>
        {!hideOkBtn && (
          <Button
            id="setting-save"
            type="primary"
            loading={closeLoading}
            disabled={this.props.okDisabled}
            style={{ width: customWidth }}
            onClick={this.onOk}
          >
            {okTitle}
          </Button>
        )}
      </div>
    );
  }

  override render() {
    const { baseClass, custom_body_className, isVisible, icon, heading, noDivider, noFooter, modal } =
      this.props;
    const { closeLoading, isHeld = closeLoading } = this.props;
    const fields = this.fields();
    const picture = icon && (
      <div className="schedule-icon-box" aria-hidden>
        {icon}
      </div>
    );
    // The modal's own title names the dialog for a screen reader.
    const title = heading !== undefined && (
      <>
        {picture}
        <div className="password-title">
          <p>{heading}</p>
          {!noDivider && <Divider />}
        </div>
      </>
    );
    return (
      <>
        <BackModal
          open={isVisible}
          footer={null}
          closable={false}
          centered
          className={classes(baseClass, custom_body_className || "fixed-width")}
          {...modal}
          title={title || modal.title}
        >
          {!title && picture}
          {fields.length ? (
            <DialogFields
              fields={fields}
              values={this.state.texts}
              onChange={this.onChange}
              onSubmit={this.onOk}
              onReset={this.props.onReset}
            />
          ) : (
            this.props.customBody
          )}
          {!noFooter && this.footer()}
        </BackModal>
        {/* A dialog that is open by its address would go with it. In the dialog this would stay: a closed one draws nothing anew. */}
        {isVisible && isHeld && <BackCloses onBack={noop} />}
      </>
    );
  }
}
