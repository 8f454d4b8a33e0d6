import type { ReactNode } from "react";
import type { LegacyButtonType } from "antd/es/button/Button";
import { services } from "./services";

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
  return services.modal[kind]({
    title: title ?? "Information !!!",
    content: content ?? "",
    centered: true,
    okText: okText ?? "Ok",
    okType: okType ?? "primary",
    onOk: () => void onOk?.(),
  });
}
