import type { ReactNode } from "react";
import type { ModalProps } from "antd";
import { type About, AboutLine } from "@/kit/feedback/ask-first";
import { type Job, Sending } from "@/kit/feedback/Sending";
import { DialogFrame } from "./DialogFrame";

interface Props {
  title: string;
  icon?: ReactNode;
  about: About;
  okText?: string;
  cancelText?: string;
  okDisabled?: boolean;
  className?: string;
  /** For fields that need more room, or must not be lost by a press beside them. */
  modal?: Pick<ModalProps, "width" | "mask" | "keyboard">;
  /** Without an outcome the dialog just stays. */
  submit: Job;
  /** Told to the user after a good outcome. */
  doneText?: string;
  /** After a good outcome, before `onClose`. */
  onDone?(): void;
  onClose(): void;
  /** The fields. */
  children: ReactNode;
}

/** A question with fields; it is open as long as it is mounted. It stays until it was done, or is left because that hangs. */
export function ActionDialog({ title, about, submit, doneText, onDone, onClose, children, ...look }: Props) {
  const done = () => {
    onDone?.();
    onClose();
  };
  return (
    <Sending showsDoubt>
      {({ isBusy, isHeld, doubt, send }) => {
        const close = () => isHeld || onClose();
        return (
          <DialogFrame
            isVisible
            baseClass="klvr-common-modal"
            custom_body_className={look.className}
            icon={look.icon}
            heading={title}
            okTitle={look.okText ?? "Ok"}
            cancelTitle={look.cancelText ?? "Cancel"}
            okDisabled={look.okDisabled}
            closeLoading={isBusy}
            isHeld={isHeld}
            onOk={() => void send(submit, { doneText, onDone: done })}
            onCancel={close}
            modal={{ ...look.modal, onCancel: close }}
            customBody={
              <>
                <AboutLine about={about} words={[title]} />
                {children}
                {doubt && (
                  <p className="form-drawer-doubt" role="alert">
                    {doubt}
                  </p>
                )}
              </>
            }
          />
        );
      }}
    </Sending>
  );
}
