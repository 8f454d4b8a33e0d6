import { Component, createRef, type ReactNode } from "react";
import LoadingOutlined from "@ant-design/icons/LoadingOutlined";
import { Button } from "antd";
import { noop, range } from "es-toolkit";
import { keepEqual } from "@/data/remember";
import { BackCloses } from "@/kit/controls/BackCloses";
import { onFirstPress } from "@/kit/controls/first-press";
import { HeldFields } from "@/kit/feedback/HeldFields";
import { notifyUser } from "@/kit/feedback/notify-user";
import { type Job, type Sender, Sending } from "@/kit/feedback/Sending";
import { WasStopped } from "./CheckedField";
import { StoppedBy } from "./Field";
import { FormDrawerFrame, type FrameProps } from "./FormDrawerFrame";
import { firstProblem, type Problems, showFirstProblem } from "./problems";

interface Props extends Pick<FrameProps, "title" | "width" | "closable" | "onClose"> {
  okText?: string;
  /** In its place while the job runs. */
  busyText?: string;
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
  /** While there are any, a press on the button sends nothing, tells the first and leads there. */
  problems?: Problems;
  /** Tells it in another way. */
  onStopped?(problem: string): void;
  /** Without an outcome the drawer just stays. */
  submit: Job;
  /** Told to the user after a good outcome. */
  doneText?: string;
  /** After a good outcome, before `onClose`. */
  onDone?(): void;
  /** No answer came. What is behind loads anew by itself; this is for filters that would hide what was saved. */
  onLost?(): void;
  children: ReactNode;
}

const tellProblem = (problem: string) => notifyUser("error", problem);

/**
 * A form at the side of a list; it is open as long as it is mounted. One save runs at a time and
 * can't be walked away from, unless it hangs; a failed one says why and keeps the entries.
 */
export class FormDrawer extends Component<Props, { stoppedAt?: number }> {
  /** The step: the next one begins without a complaint. */
  override state: { stoppedAt?: number } = {};
  private readonly fields = createRef<HTMLDivElement>();
  private readonly sending = createRef<Sending>();
  /** Each key draws the drawer anew, but not the fields of rows that stay as they are. */
  private readonly sameProblems = keepEqual<Problems>();

  /** For the button, and for the answer to a question that the first press has led to. */
  readonly send = async () => {
    const { isIncomplete, problems, onStopped = tellProblem, stepsBehind = 0 } = this.props;
    const { submit, doneText, onDone, onLost, onClose } = this.props;
    const problem = firstProblem(problems);
    if (problem) onStopped(problem);
    if (problem || isIncomplete)
      return this.setState({ stoppedAt: stepsBehind }, () => showFirstProblem(this.fields.current));
    const close = () => {
      onDone?.();
      onClose();
    };
    await this.sending.current?.send(submit, { doneText, onDone: close, onLost });
  };

  /** For a form whose entries are taken back: it begins without a complaint again. */
  readonly beginAnew = () => this.setState({ stoppedAt: undefined });

  private drawer({ isBusy, isHeld, doubt }: Sender) {
    const { title, width, closable, okText = "Submit", cancelText = "Cancel" } = this.props;
    const {
      busyText = okText,
      okDisabled,
      stepsBehind = 0,
      onPrevious = noop,
      onClose,
      problems,
      children,
    } = this.props;
    const wasStopped = this.state.stoppedAt === stepsBehind;
    const close = () => isHeld || onClose();
    return (
      <FormDrawerFrame
        title={title}
        width={width}
        closable={closable}
        onClose={close}
        footer={
          <>
            {doubt && (
              <p className="form-drawer-doubt" role="alert">
                {doubt}
              </p>
            )}
            {this.props.note && <output className="form-drawer-note">{this.props.note}</output>}
            {this.props.action}
            {/* The second half of a double press would answer the next step unseen. */}
            <Button disabled={isHeld} onClick={onFirstPress(stepsBehind ? onPrevious : close)}>
              {stepsBehind ? "Previous" : cancelText}
            </Button>
            {/* A spinner that is fading out would stay a part of the button's name. */}
            <Button
              type="primary"
              aria-label={isBusy ? busyText : okText}
              // Other words than before are to be read: the spinner stands beside them, as an icon does.
              icon={isBusy && busyText !== okText && <LoadingOutlined />}
              loading={isBusy}
              disabled={okDisabled}
              onClick={onFirstPress(this.send)}
            >
              {isBusy ? busyText : okText}
            </Button>
          </>
        }
      >
        {range(stepsBehind).map((step) => (
          <BackCloses key={step} onBack={onPrevious} />
        ))}
        {/* A drawer that is open by its address would go with it. */}
        {isHeld && <BackCloses onBack={noop} />}
        <HeldFields isHeld={isHeld}>
          <div ref={this.fields} className="form-drawer-fields ant-form ant-form-vertical">
            <WasStopped value={wasStopped}>
              <StoppedBy value={this.sameProblems((wasStopped && problems) || {})}>{children}</StoppedBy>
            </WasStopped>
          </div>
        </HeldFields>
      </FormDrawerFrame>
    );
  }

  override render() {
    return (
      <Sending ref={this.sending} showsDoubt>
        {(sender) => this.drawer(sender)}
      </Sending>
    );
  }
}
