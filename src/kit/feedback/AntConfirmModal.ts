import type { ReactNode } from "react";
import type { LegacyButtonType } from "antd/es/button/Button";
import { services } from "./services";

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
  return services.modal.confirm({
    title: question.title ?? "",
    icon: question.icon ?? null,
    content: question.content ?? "",
    centered: true,
    okText: question.okText ?? "Ok",
    okType: question.okType ?? "primary",
    cancelText: question.cancelText ?? "Cancel",
    className: question.className ?? "custom-modal",
    // Nothing is handed back: the dialog closes at once and never waits for the page.
    onOk: () => void question.onOk?.(),
    onCancel: () => void question.onCancel?.(),
  });
}
