import { Component, type ReactNode } from "react";
import { Button } from "antd";
import { failureOf, type Outcome } from "@/data/requests/outcome";
import { tellOutcome } from "@/kit/feedback/notify-user";
import { FormDrawerFrame, type FrameProps } from "./FormDrawerFrame";
import { validateForm } from "./legacy/validate-form";
import { type FormStore, withFormStore } from "./legacy/with-form-store";

export type FormValues = Record<string, unknown>;

export interface FormDrawerProps extends Pick<FrameProps, "title" | "width" | "closable" | "onClose"> {
  okText?: string;
  cancelText?: string;
  okDisabled?: boolean;
  /** Beside the buttons: what is still missing. */
  note?: string;
  /** A further button, before the two. */
  action?: ReactNode;
  /** On a later step: the first button leads back instead of closing. */
  onPrevious?(): void;
  /** Gets the values of the `FormField`s once they are right. Without an outcome the drawer just stays. */
  submit(values: FormValues): Promise<Outcome<unknown> | undefined>;
  /** Told to the user after a good outcome. */
  doneText?: string;
  /** After a good outcome, before `onClose`. */
  onDone?(): void;
  children: ReactNode | ((form: FormStore) => ReactNode);
}

class Drawer extends Component<FormDrawerProps & { form: FormStore }, { isBusy: boolean }> {
  override state = { isBusy: false };
  /** A second press can come before the first one is drawn. */
  private isSending = false;
  private isShown = false;

  override componentDidMount() {
    this.isShown = true;
  }

  override componentWillUnmount() {
    this.isShown = false;
  }

  private readonly send = async () => {
    if (this.isSending) return;
    this.isSending = true;
    const values = await validateForm(this.props.form);
    if (values) this.setState({ isBusy: true });
    const outcome = values && (await this.props.submit(values).catch(failureOf));
    this.isSending = false;
    this.setState({ isBusy: false });
    if (!outcome || !tellOutcome(outcome, this.props.doneText)) return;
    this.props.onDone?.();
    // Who has gone back meanwhile is not led anywhere.
    if (this.isShown) this.props.onClose();
  };

  /** The second half of a double click would answer the next step unseen. */
  private readonly press = ({ detail }: { detail: number }) => {
    if (detail < 2) void this.send();
  };

  private readonly close = () => {
    if (!this.isSending) this.props.onClose();
  };

  override render() {
    const { title, width, closable, okText = "Submit", cancelText = "Cancel" } = this.props;
    const { okDisabled, children, form } = this.props;
    const { isBusy } = this.state;
    return (
      <FormDrawerFrame
        title={title}
        width={width}
        closable={closable}
        onClose={this.close}
        footer={
          <>
            {this.props.note && <output className="form-drawer-note">{this.props.note}</output>}
            {this.props.action}
            <Button disabled={isBusy} onClick={this.props.onPrevious ?? this.close}>
              {this.props.onPrevious ? "Previous" : cancelText}
            </Button>
            {/* A spinner that is fading out would stay a part of the button's name. */}
            <Button
              type="primary"
              aria-label={okText}
              loading={isBusy}
              disabled={okDisabled}
              onClick={this.press}
            >
              {okText}
            </Button>
          </>
        }
      >
        <div className="form-drawer-fields ant-form ant-form-vertical">
          {typeof children === "function" ? children(form) : children}
        </div>
      </FormDrawerFrame>
    );
  }
}

/**
 * A form at the side of a list; it is open as long as it is mounted. One save runs at a time and
 * can't be walked away from; a failed one says why and keeps the entries.
 */
export const FormDrawer = withFormStore(Drawer);
