import { AntConfirmModal } from "./AntConfirmModal";

/** Asks before what was typed, and not saved, makes room for something else. */
export const confirmDiscard = (onOk: () => unknown) =>
  AntConfirmModal({
    title: "Discard Changes",
    content: "Are you sure you want to discard new changes?",
    okText: "Discard",
    okType: "danger",
    onOk,
  });
