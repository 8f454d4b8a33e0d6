import { askFirst } from "./ask-first";

/** Asks before what was typed, and not saved, makes room for something else. */
export const confirmDiscard = (onOk: () => unknown) =>
  askFirst({
    title: "Discard Changes",
    about: null,
    content: "Are you sure you want to discard new changes?",
    okText: "Discard",
    isDangerous: true,
    onOk,
  });

/** Asks before another tab takes the place of one that holds what was typed and not saved. */
export const confirmTabChange = (onOk: () => unknown) =>
  askFirst({
    title: "Save or Discard Changes",
    about: null,
    content: "Are you sure you want to change Tab, all unsaved changes will be lost ?",
    isDangerous: true,
    onOk,
  });
