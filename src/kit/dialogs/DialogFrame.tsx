import type { ReactNode } from "react";
import { Button, Divider, type ModalProps } from "antd";
import { noop } from "es-toolkit";
import { BackCloses } from "@/kit/controls/BackCloses";
import { BackModal } from "@/kit/controls/BackModal";
import { classes } from "@/kit/controls/classes";
import { onFirstPress } from "@/kit/controls/first-press";
import { HeldFields } from "@/kit/feedback/HeldFields";
import "./DialogFrame.css";

export interface DialogFrameProps {
  icon?: ReactNode;
  title?: ReactNode;
  /** The title only names the dialog for a screen reader. */
  hidesTitle?: boolean;
  /** In place of a narrow dialog's. */
  className?: string;
  okText?: ReactNode;
  okDisabled?: boolean;
  /** Without it there is nothing to answer. */
  onOk?(): void;
  cancelText?: ReactNode;
  /** What the other button does, if not close it. */
  onCancel?(): void;
  /** Also by Escape, Back or a press beside it. */
  onClose?(): void;
  isBusy?: boolean;
  /** Turns while it is busy, in place of the usual one. */
  busyIcon?: ReactNode;
  /** It can't be left, as long as it is busy unless said otherwise. */
  isHeld?: boolean;
  modal?: ModalProps;
  children?: ReactNode;
}

/** A dialog with its title under an icon, and one or two buttons. It is open as long as it is mounted. */
export function DialogFrame({
  icon,
  title,
  isBusy,
  isHeld = isBusy,
  onClose,
  children,
  ...look
}: DialogFrameProps) {
  const close = () => void (isHeld || onClose?.());
  return (
    <>
      <BackModal
        open
        footer={null}
        closable={false}
        centered
        className={classes("klvr-common-modal", look.className || "fixed-width")}
        // The modal's own title names the dialog for a screen reader.
        title={
          <>
            {icon && (
              <div className="schedule-icon-box" aria-hidden>
                {icon}
              </div>
            )}
            <div className={look.hidesTitle ? "klvr-spoken" : "password-title"}>
              <p>{title}</p>
              <Divider />
            </div>
          </>
        }
        onCancel={onClose && close}
        {...look.modal}
      >
        <HeldFields isHeld={isHeld}>{children}</HeldFields>
        <div className="password-back">
          <Button id="setting-go-back" onClick={look.onCancel ?? close}>
            {look.cancelText ?? "Close"}
          </Button>
          {look.onOk && (
            <Button
              id="setting-save"
              type="primary"
              loading={isBusy && { icon: look.busyIcon }}
              disabled={look.okDisabled}
              onClick={onFirstPress(look.onOk)}
            >
              {look.okText}
            </Button>
          )}
        </div>
      </BackModal>
      {/* A dialog that is open by its address would go with it. */}
      {isHeld && <BackCloses onBack={noop} />}
    </>
  );
}
