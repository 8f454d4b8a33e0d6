import type { ReactNode } from "react";
import type { LegacyButtonType } from "antd/es/button/Button";
import { openDialog } from "@/kit/feedback/open-dialog";

interface Question {
  title?: ReactNode;
  icon?: ReactNode;
  content?: ReactNode;
  okText?: ReactNode;
  okType?: LegacyButtonType;
  cancelText?: ReactNode;
  className?: string;
  onOk?: () => unknown;
  onCancel?: () => unknown;
}

/** Asks the user to confirm an action. Gives back the dialog's handle (`update`, `destroy`). */
export function AntConfirmModal(question: Question) {
  return openDialog("confirm", {
    title: question.title ?? "",
    icon: question.icon ?? null,
    content: question.content ?? "",
    okText: question.okText ?? "Ok",
    okType: question.okType ?? "primary",
    cancelText: question.cancelText ?? "Cancel",
    className: question.className ?? "custom-modal",
    // `openDialog` would hand it an argument.
    onOk: () => question.onOk?.(),
    onCancel: question.onCancel,
  });
}
