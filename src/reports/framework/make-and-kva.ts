import { uniq } from "es-toolkit";
import type { Thing } from "@/data/records";
import { choiceTexts } from "@/kit/report/blocks";

export const ALL = "All";

export interface MakeAndKva {
  make: string;
  kva: string;
}

export const anyMakeAndKva = (): MakeAndKva => ({ make: ALL, kva: ALL });

/** The platform sends a rating as a number or as a text. */
const detailOf = (thing: Thing, key: keyof MakeAndKva) => String(thing.thing_details?.[key] || "");

export const thingsWith = (things: readonly Thing[], { make, kva }: MakeAndKva): Thing[] =>
  things.filter(
    (thing) =>
      (make === ALL || detailOf(thing, "make") === make) && (kva === ALL || detailOf(thing, "kva") === kva),
  );

/** "Make - Halden Power": of a choice, totals must not pass for those of all things. */
export const infoOfChoice = ({ make, kva }: MakeAndKva): string[] =>
  choiceTexts({ Make: make !== ALL && make, KVA: kva !== ALL && kva });

/** "All", and what the things have, in the order in which it is met. */
export const choicesOf = (things: readonly Thing[], key: keyof MakeAndKva): string[] => [
  ALL,
  ...uniq(things.map((thing) => detailOf(thing, key)).filter(Boolean)),
];
