import type { ReactNode } from "react";
import type { LegacyButtonType } from "antd/es/button/Button";
import { openDialog } from "./open-dialog";

interface Information {
  type: string;
  title?: ReactNode;
  content?: ReactNode;
  okText?: ReactNode;
  okType?: LegacyButtonType;
  onOk?: () => unknown;
}

const kinds = ["info", "success", "error", "warning"] as const;

/** A message that the user has to confirm. Gives back the dialog's handle; other types open nothing. */
export function AntInfoModal({ type, title, content, okText, okType, onOk }: Information) {
  const kind = kinds.find((known) => known === type);
  if (!kind) return undefined;
  return openDialog(kind, {
    title: title ?? "Information !!!",
    content: content ?? "",
    okText: okText ?? "Ok",
    okType: okType ?? "primary",
    // `openDialog` would hand it an argument.
    onOk: () => onOk?.(),
  });
}
