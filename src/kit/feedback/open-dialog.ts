import type { ModalFuncProps } from "antd";
import { noop, once } from "es-toolkit";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { coverPage } from "@/kit/controls/covers";
import { noteQuestion } from "@/kit/controls/first-press";
import { services } from "./services";
import { PATIENCE } from "./use-is-slow";

interface Dialog extends Omit<ModalFuncProps, "onOk" | "onCancel"> {
  /** The dialog stays while this works, but lets go of work that hangs. After "again" it is opened anew, unless it was left. */
  onOk?: (endIfLeft: () => void) => unknown;
  /** The second button is an answer, too: then leaving the dialog is none. */
  onOther?: () => unknown;
  /** Whoever leaves it, also by that button, Escape or Back, has said no. */
  onCancel?: () => unknown;
}

const held = (isHeld: boolean) => ({ keyboard: !isHeld, cancelButtonProps: { disabled: isHeld } });

/** One of the control kit's own dialogs. Back closes it, as Escape does. */
export function openDialog(kind: keyof typeof services.modal, options: Dialog) {
  const { onOk, onOther, onCancel, ...look } = options;
  let uncover = noop;
  let isHeld = false;
  let isAnswered = false;
  let isLeft = false;
  const endIfLeft = () => {
    if (isLeft) throw new RequestFailure("failed", "Nothing was sent.");
  };
  const leave = () => {
    isLeft = true;
    uncover();
    if (!isAnswered) void onCancel?.();
  };
  const answer = (tell?: typeof onOk) => () => {
    isAnswered = true;
    const work = tell?.(endIfLeft);
    if (!(work instanceof Promise)) return uncover();
    const hold = (now: boolean) => dialog.update(held((isHeld = now)));
    hold(true);
    const patience = setTimeout(() => hold(false), PATIENCE);
    const end = (result?: unknown) => void (result === "again" && !isLeft && openDialog(kind, options));
    return work.then(end).finally(() => clearTimeout(patience));
  };
  noteQuestion();
  const dialog = services.modal[kind]({
    ...look,
    centered: true,
    onOk: answer(onOk),
    onCancel: leave,
    ...(onOther && { cancelButtonProps: { onClick: answer(onOther) } }),
    afterClose: () => uncover(),
  });
  uncover = once(
    coverPage(() => {
      if (isHeld) return;
      dialog.destroy();
      leave();
    }),
  );
  return dialog;
}
