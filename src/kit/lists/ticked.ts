import { differenceBy } from "es-toolkit";
import { askFirst } from "../feedback/ask-first";

type Rows = readonly { id: number | string }[];

const hiddenAmong = (ticked: Rows, shown: Rows) => differenceBy(ticked, shown, ({ id }) => id).length;

/** Ticks outlast the filters: a question about the ticked rows says how many these are, and how many of them nobody sees. */
export function tickedText(ticked: Rows, shown: Rows): string {
  const hidden = hiddenAmong(ticked, shown);
  if (hidden > 0) return `${ticked.length} selected, ${hidden} hidden by the filters`;
  return ticked.length > 1 ? `${ticked.length} selected` : "";
}

/** For what is otherwise done without a question. What loses something for good (`isDangerous`) always has one. */
export function askIfHidden<Row extends Rows[number]>(
  title: string,
  ticked: readonly Row[],
  shown: Rows,
  nameOf: (row: Row) => string,
  onOk: () => void,
  isDangerous = false,
) {
  if (!isDangerous && hiddenAmong(ticked, shown) === 0) onOk();
  else askFirst({ title, about: ticked.map(nameOf), content: tickedText(ticked, shown), isDangerous, onOk });
}
