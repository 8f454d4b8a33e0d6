import { remember } from "./remember";

const accents = /[\u0300-\u036F]/g;

/** A text as searches compare it: who types "alibag " looks for Alībāg, too. Long lists keep their texts like this. */
export const forSearch = (text: string) => text.normalize("NFD").replace(accents, "").toLowerCase().trim();

const sought = remember(forSearch);

/** Does the text hold what somebody typed? */
export function matches(text: string, typed: string): boolean {
  const wanted = sought(typed);
  return !wanted || forSearch(text).includes(wanted);
}
