import { isEqual } from "es-toolkit";
import { isLongList } from "@/data/checks/lists";
import { listOf } from "@/data/lenient";
import type { Thing } from "@/data/records";
import { thingsByIds } from "@/data/things";
import type { ChosenPeriod, TimeRange } from "@/data/time";
import type { DownloadRequest } from "@/kit/report/headless";
import type { ReportDefinition, Selection } from "./definition";

type Rules = Pick<ReportDefinition, "selects" | "shows" | "firstChoice" | "host">;

/** Those of the things that are selected, in the order of the list. */
export function selectedOf(things: readonly Thing[], ids: readonly number[]): Thing[] {
  const selected = new Set(ids);
  return things.filter(({ id }) => selected.has(id));
}

/** Whether all of the things are selected, and as they are listed. */
export const isWholeList = (ids: readonly number[], things: readonly Thing[]) =>
  isEqual(
    ids,
    things.map(({ id }) => id),
  );

export const inOrder = ({ order }: Pick<ReportDefinition, "order">, selection: Selection): Selection =>
  order === "byId" ? { ...selection, ids: [...selection.ids].sort((one, other) => one - other) } : selection;

/** A long list begins with nothing selected, unless the address names a thing: the user says first what to load. */
const waitsForChoice = ({ selects = "few" }: Rules, things: readonly Thing[], named?: number) =>
  selects === "few" && isLongList(things) && !things.some(({ id }) => id === named);

const selectionOf = (rules: Rules, things: Thing[], range: ChosenPeriod): Selection => ({
  range,
  ids: things.map(({ id }) => id),
  choice: rules.firstChoice?.(things),
});

/** `named` is the thing in the address. */
export function firstSelection(
  rules: Rules,
  things: Thing[],
  range: ChosenPeriod,
  named?: number,
): Selection {
  if (waitsForChoice(rules, things, named)) return selectionOf(rules, [], range);
  const isForAll = named === undefined || rules.selects === "all";
  return selectionOf(rules, isForAll ? things : selectedOf(things, [named]), range);
}

/** What a host asks for. A report that is only a file has its own things and period. */
export function hostSelection(
  rules: Rules,
  things: Thing[],
  first: Selection,
  [from, upto]: TimeRange,
  input: DownloadRequest,
): Selection {
  if (rules.shows === "nothing") return first;
  const isForAll = rules.selects === "all" || !input.things;
  const asked = isForAll ? things : thingsByIds(things, listOf(input.things).map(Number));
  const range: TimeRange = [Number(input.from_time) || from, Number(input.upto_time) || upto];
  const selection = selectionOf(rules, asked, range);
  return rules.host && rules.host.choice
    ? { ...selection, choice: rules.host.choice(input, asked) }
    : selection;
}
