import type { ModalFuncProps } from "antd";
import { noop, once } from "es-toolkit";
import { coverPage } from "@/kit/controls/covers";
import { services } from "./services";

interface Dialog extends Omit<ModalFuncProps, "onOk" | "onCancel"> {
  onOk?: () => unknown;
  onCancel?: () => unknown;
}

/** One of the control kit's own dialogs. Back closes it, as Escape does. */
export function openDialog(kind: keyof typeof services.modal, { onOk, onCancel, ...look }: Dialog) {
  let uncover = noop;
  // Nothing is handed back: the dialog closes at once and never waits for the page.
  const answer = (tell?: () => unknown) => () => {
    uncover();
    void tell?.();
  };
  const dialog = services.modal[kind]({
    ...look,
    centered: true,
    onOk: answer(onOk),
    onCancel: answer(onCancel),
    afterClose: () => uncover(),
  });
  uncover = once(
    coverPage(() => {
      dialog.destroy();
      answer(onCancel)();
    }),
  );
  return dialog;
}
