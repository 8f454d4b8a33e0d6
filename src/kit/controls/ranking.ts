import { minBy } from "es-toolkit";
import { remember } from "@/data/remember";
import { forSearch } from "@/data/searching";

/** How well a text answers what was typed. */
const IS_IT = 0;
const BEGINS_WITH_IT = 1;
const HOLDS_IT = 2;
/** It holds a longer number: "DG 10" where "DG 1" was typed. */
const GOES_ON = 3;
/** An id is meant only where no name answers: it comes after them, ranked the same way. */
const AN_ID = 4;
const LACKS_IT = 8;

const joints = /[\s!-/:-@[-`{-~]+/g;

/** "PB-0027" as "pb 27 ": in this form no number holds another one. */
const withNumbersApart = (text: string) => text.replace(/0*(\d+)/g, " $1 ").replace(joints, " ");

/** Ranks the fields of choices, each once: sorting asks for them many times. */
const rankingBy = remember((typed: string) => {
  const wanted = forSearch(typed);
  const wantedApart = withNumbersApart(wanted);
  const hasNumber = /\d/.test(wanted);
  const rankOf = (text: string) => {
    if (!text.includes(wanted)) return LACKS_IT;
    if (text === wanted) return IS_IT;
    if (hasNumber && !withNumbersApart(text).includes(wantedApart)) return GOES_ON;
    return text.startsWith(wanted) ? BEGINS_WITH_IT : HOLDS_IT;
  };
  const known = new Map<unknown, number>();
  return (field: unknown) => {
    const rank = known.get(field) ?? rankOf(forSearch(String(field ?? "")));
    known.set(field, rank);
    return rank;
  };
});

/** A choice of a select, a group of them, or a node of a tree. */
type Choice = Readonly<Record<string, unknown>>;

/**
 * Finds choices by what stands in these fields of them, and then, where somebody may know those, by their ids.
 * Another field holds the choices within one.
 */
export function rankedBy(fields: readonly string[], innerField: "options" | "children", withIds = false) {
  const bestField = (choice: Choice, typed: string) =>
    minBy(
      // Without a label the value is shown. Beside one it may be an id, which hardly anybody means.
      fields.map((field) => choice[field] ?? choice["value"]),
      rankingBy(typed),
    );
  const rankOf = (choice: Choice, typed: string) => {
    const rank = rankingBy(typed)(bestField(choice, typed));
    const idRank = withIds && rank === LACKS_IT ? rankingBy(typed)(choice["value"]) : LACKS_IT;
    return idRank === LACKS_IT ? rank : AN_ID + idRank;
  };
  const withInner = (choice: Choice): Choice[] => [
    choice,
    ...((choice[innerField] as Choice[] | undefined) ?? []).flatMap(withInner),
  ];
  const rankWithin = (choice: Choice, typed: string) =>
    Math.min(...withInner(choice).map((inner) => rankOf(inner, typed)));
  const finds = (typed: string, choice: Choice = {}) => rankOf(choice, typed) < LACKS_IT;
  return {
    finds,
    /** The exact text comes first, then what begins with it, then the rest. */
    compare: (one: Choice, other: Choice, { searchValue: typed }: { searchValue: string }) =>
      typed ? rankWithin(one, typed) - rankWithin(other, typed) : 0,
    /**
     * What somebody means who types or scans this and presses Enter. A part of a number means none, and
     * a part of a serial number only the last one that is left.
     */
    meant(choices: readonly Choice[], typed: string): Choice | undefined {
      const found = choices
        .flatMap(withInner)
        .filter((choice) => finds(typed, choice) && !choice["disabled"]);
      const first = minBy(found, (choice) => rankOf(choice, typed));
      if (!first) return undefined;
      const rank = rankOf(first, typed);
      // Nobody means a part of an id.
      if (rank >= AN_ID) return rank === AN_ID + IS_IT ? first : undefined;
      const isSerial = /^\S*\d\S*$/.test(String(bestField(first, typed)));
      const isClear = rank === IS_IT || (rank < GOES_ON && (!isSerial || found.length === 1));
      return isClear ? first : undefined;
    },
  };
}
