import { differenceBy } from "es-toolkit";
import { AntConfirmModal } from "../feedback/AntConfirmModal";

type Rows = readonly { id: number | string }[];

const hiddenAmong = (ticked: Rows, shown: Rows) => differenceBy(ticked, shown, ({ id }) => id).length;

/** Ticks outlast the filters: a question about the ticked rows says how many these are, and how many of them nobody sees. */
export function tickedText(ticked: Rows, shown: Rows): string {
  const hidden = hiddenAmong(ticked, shown);
  if (hidden > 0) return `${ticked.length} selected, ${hidden} hidden by the filters`;
  return ticked.length > 1 ? `${ticked.length} selected` : "";
}

/** For what is otherwise done without a question. */
export function askIfHidden(title: string, ticked: Rows, shown: Rows, onOk: () => void) {
  if (hiddenAmong(ticked, shown) === 0) onOk();
  else AntConfirmModal({ title, content: tickedText(ticked, shown), onOk });
}
