import { AntConfirmModal } from "@/kit/feedback/AntConfirmModal";

/** Asks before something that was entered is lost. */
export const askFirst = (title: string, content: string, onOk: () => void, okText = "Ok") =>
  void AntConfirmModal({ title, content, okText, okType: "danger", onOk });
