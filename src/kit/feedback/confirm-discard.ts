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

/** Asks before another tab takes the place of one that holds what was typed and not saved. */
export const confirmTabChange = (onOk: () => unknown) =>
  AntConfirmModal({
    title: "Save or Discard Changes",
    content: "Are you sure you want to change Tab, all unsaved changes will be lost ?",
    okType: "danger",
    onOk,
  });
