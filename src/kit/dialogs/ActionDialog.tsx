import type { ReactNode } from "react";
import type { ModalProps } from "antd";
import { type About, AboutLine } from "@/kit/feedback/ask-first";
import type { NoticePlace } from "@/kit/feedback/notify-user";
import { type Job, Sending } from "@/kit/feedback/Sending";
import { DialogFrame, type DialogFrameProps } from "./DialogFrame";

interface Props extends Pick<
  DialogFrameProps,
  "icon" | "okText" | "cancelText" | "okDisabled" | "className"
> {
  title: ReactNode;
  about: About;
  modal?: Pick<ModalProps, "width" | "keyboard" | "closable">;
  /** Without an outcome the dialog just stays. */
  submit: Job;
  /** For a question with two answers: the first button gives the other, and a cross leaves it. */
  submitOther?: Job;
  /** Told to the user after a good outcome. */
  doneText?: string;
  noticePlace?: NoticePlace;
  /** After a good outcome, before `onClose`. */
  onDone?(): void;
  onClose(): void;
  /** The fields. Enter may be the answer in one that stands alone. */
  children: ReactNode | ((answer: () => void) => ReactNode);
}

/**
 * A question with fields; it is open as long as it is mounted. It stays until it was done, or is left because that
 * hangs. A press beside it, such as the second half of a double click, leaves it alone.
 */
export function ActionDialog({
  about,
  submit,
  submitOther,
  doneText,
  noticePlace,
  onDone,
  children,
  ...frame
}: Props) {
  const { title, okText = "Ok", cancelText = "Cancel", modal, onClose } = frame;
  const done = () => {
    onDone?.();
    onClose();
  };
  return (
    <Sending showsDoubt noticePlace={noticePlace}>
      {({ isBusy, isHeld, doubt, send }) => {
        const answer = (job: Job) => () => void send(job, { doneText, onDone: done });
        const fields = typeof children === "function" ? children(answer(submit)) : children;
        return (
          <DialogFrame
            {...frame}
            okText={okText}
            onOk={answer(submit)}
            cancelText={cancelText}
            onCancel={submitOther && answer(submitOther)}
            isBusy={isBusy}
            isHeld={isHeld}
            modal={{ mask: { closable: false }, ...modal }}
          >
            <AboutLine about={about} words={[title, fields]} />
            {fields}
            {doubt && (
              <p className="form-drawer-doubt" role="alert">
                {doubt}
              </p>
            )}
          </DialogFrame>
        );
      }}
    </Sending>
  );
}
