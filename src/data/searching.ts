import { remember } from "./remember";

/** With those of Arabic, which hardly anybody types, and the unseen marks that iPhones copy with a number. */
const accents = /[\u0300-\u036F\u064B-\u065F\p{Cf}]/gu;
/** iPhones and office programs write these for a typed "'" and "-". */
const apostrophes = /[‘’]/g;
const dashes = /\p{Pd}/gu;
/** Within a line: several texts of a record stand below each other, and none goes on in the next. */
const blanks = /[^\S\n]+/g;

/**
 * A text as searches compare it: who pastes "alibag  dg " looks for Alībāg DG, too, and "so2" finds SO₂.
 * It is in capitals, as the small "I" of a Turkish keyboard is "ı". Long lists keep their texts like this.
 */
export const forSearch = (text: string) =>
  text
    .normalize("NFKD")
    .replace(accents, "")
    .replace(apostrophes, "'")
    .replace(dashes, "-")
    .replace(blanks, " ")
    .toUpperCase()
    .trim();

const sought = remember(forSearch);

/** Does the text hold what somebody typed? */
export function matches(text: string, typed: string): boolean {
  const wanted = sought(typed);
  return !wanted || forSearch(text).includes(wanted);
}
