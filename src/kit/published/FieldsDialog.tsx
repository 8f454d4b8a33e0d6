import { Component, type CSSProperties, type ReactNode } from "react";
import type { ModalProps } from "antd";
import { classes } from "@/kit/controls/classes";
import { DialogFrame } from "@/kit/dialogs/DialogFrame";
import { type DialogField, DialogFields } from "./DialogFields";
import "./controls.css";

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
  /** What turns meanwhile, where that is not the usual one. */
  antIcon?: ReactNode;
  okDisabled?: boolean;
  customWidth?: number | string;
  custom_body_className?: string;
  afterClose?: () => void;
}

interface Props extends DialogProps {
  baseClass: string;
  heading?: ReactNode;
  hideOkBtn?: boolean;
  modal: ModalProps;
}

interface State {
  texts: Record<string, string>;
}

const single = "password";

export class FieldsDialog extends Component<Props, State> {
  override state: State = { texts: {} };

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

  override render() {
    const { baseClass, custom_body_className, isVisible, icon, closeLoading, modal, ...props } = this.props;
    const fields = this.fields();
    return (
      <DialogFrame
        icon={icon}
        title={props.heading}
        okText={props.okTitle ?? "Apply Changes"}
        okDisabled={props.okDisabled}
        onOk={props.hideOkBtn ? undefined : this.onOk}
        cancelText={props.cancelTitle}
        onCancel={() => props.onCancel?.()}
        isBusy={closeLoading}
        busyIcon={props.antIcon}
        isHeld={isVisible && closeLoading}
        modal={{
          className: classes(baseClass, custom_body_className || "fixed-width"),
          style: { "--okWidth": props.customWidth } as CSSProperties,
          ...modal,
          open: Boolean(isVisible),
        }}
      >
        {modal.title && icon && (
          <div className="schedule-icon-box" aria-hidden>
            {icon}
          </div>
        )}
        {fields.length ? (
          <DialogFields
            fields={fields}
            values={this.state.texts}
            onChange={this.onChange}
            onSubmit={this.onOk}
            onReset={props.onReset}
          />
        ) : (
          props.customBody
        )}
      </DialogFrame>
    );
  }
}
