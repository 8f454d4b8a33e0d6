import { Component, createRef, type ReactNode } from "react";
import { Button, Form } from "antd";
import { noop, range } from "es-toolkit";
import { tellLostAnswer } from "@/data/requests/lost-answers";
import { failureOf, type Outcome } from "@/data/requests/outcome";
import { BackCloses } from "@/kit/controls/BackCloses";
import { tellOutcome } from "@/kit/feedback/notify-user";
import { PATIENCE } from "@/kit/feedback/use-is-slow";
import { WasStopped } from "./CheckedField";
import { FormDrawerFrame, type FrameProps } from "./FormDrawerFrame";

interface Props extends Pick<FrameProps, "title" | "width" | "closable" | "onClose"> {
  okText?: string;
  cancelText?: string;
  okDisabled?: boolean;
  /** Beside the buttons: what is still missing. */
  note?: string;
  /** A further button, before the two. */
  action?: ReactNode;
  /** How many steps of the form lie behind: the first button, and Back, lead there instead of closing it. */
  stepsBehind?: number;
  onPrevious?(): void;
  /** A `CheckedField` is wrong: a press on the button sends nothing and leads to the first of them. */
  isIncomplete?: boolean;
  /** Without an outcome the drawer just stays. */
  submit(): Promise<Outcome<unknown> | undefined>;
  /** Told to the user after a good outcome. */
  doneText?: string;
  /** After a good outcome, before `onClose`. */
  onDone?(): void;
  /** No answer came. What is behind loads anew by itself; this is for filters that would hide what was saved. */
  onLost?(): void;
  children: ReactNode;
}

interface State {
  isBusy: boolean;
  wasStopped: boolean;
  /** Stays in sight until the next attempt: the last one hangs, or its answer was lost. */
  doubt?: string;
}

const HANGS = "No answer has come yet. You may close this form and look whether it was saved.";

/**
 * A form at the side of a list; it is open as long as it is mounted. One save runs at a time and
 * can't be walked away from, unless it hangs; a failed one says why and keeps the entries.
 */
export class FormDrawer extends Component<Props, State> {
  override state: State = { isBusy: false, wasStopped: false };
  private readonly fields = createRef<HTMLDivElement>();
  /** A second press can come before the first one is drawn. */
  private isSending = false;
  private isShown = false;

  override componentDidMount() {
    this.isShown = true;
  }

  override componentWillUnmount() {
    this.isShown = false;
  }

  private readonly showFirstError = () => {
    const wrong = this.fields.current?.querySelector(".ant-form-item-has-error");
    wrong?.scrollIntoView({ block: "center" });
    wrong?.querySelector<HTMLElement>("input, textarea")?.focus({ preventScroll: true });
  };

  /** For the button, and for the answer to a question that the first press has led to. */
  readonly send = async () => {
    if (this.isSending) return;
    if (this.props.isIncomplete) return this.setState({ wasStopped: true }, this.showFirstError);
    this.isSending = true;
    this.setState({ isBusy: true, doubt: undefined });
    const patience = setTimeout(() => this.setState({ doubt: HANGS }), PATIENCE);
    const outcome = await this.props.submit().catch(failureOf);
    clearTimeout(patience);
    this.isSending = false;
    const isUnsure = outcome?.kind !== "done" && outcome?.mayBeDone;
    this.setState({ isBusy: false, doubt: isUnsure ? outcome.message : undefined });
    if (isUnsure) this.props.onLost?.();
    if (!outcome || (isUnsure && this.isShown)) return;
    if (!tellOutcome(outcome, this.props.doneText)) return;
    this.props.onDone?.();
    // Who has gone back meanwhile is not led anywhere.
    if (this.isShown) this.props.onClose();
  };

  /** The second half of a double click would answer the next step unseen. */
  private readonly press = ({ detail }: { detail: number }) => {
    if (detail < 2) void this.send();
  };

  private readonly close = () => {
    if (this.isSending && !this.state.doubt) return;
    // Whoever leaves a save that hangs wants to see whether it was made.
    if (this.isSending) tellLostAnswer();
    this.props.onClose();
  };

  override render() {
    const { title, width, closable, okText = "Submit", cancelText = "Cancel" } = this.props;
    const { okDisabled, stepsBehind = 0, onPrevious = noop, children } = this.props;
    const { isBusy, wasStopped, doubt } = this.state;
    const isHeld = isBusy && !doubt;
    return (
      <FormDrawerFrame
        title={title}
        width={width}
        closable={closable}
        onClose={this.close}
        footer={
          <>
            {doubt && (
              <p className="form-drawer-doubt" role="alert">
                {doubt}
              </p>
            )}
            {this.props.note && <output className="form-drawer-note">{this.props.note}</output>}
            {this.props.action}
            <Button disabled={isHeld} onClick={stepsBehind ? onPrevious : this.close}>
              {stepsBehind ? "Previous" : cancelText}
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
        {range(stepsBehind).map((step) => (
          <BackCloses key={step} onBack={onPrevious} />
        ))}
        {/* A drawer that is open by its address would go with it. */}
        {isHeld && <BackCloses onBack={noop} />}
        <Form component={false} layout="vertical" colon={false} requiredMark={false}>
          <div ref={this.fields} className="form-drawer-fields ant-form ant-form-vertical">
            <WasStopped value={wasStopped}>{children}</WasStopped>
          </div>
        </Form>
      </FormDrawerFrame>
    );
  }
}
