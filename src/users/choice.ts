import type { Choice, Named } from "@/data/records";

export const isAll = (choice: Choice | undefined) => choice === "*" || Boolean(choice?.includes("*"));

export const idsOf = (choice: Choice | undefined): number[] =>
  Array.isArray(choice) ? choice.filter((id) => id !== "*").map(Number) : [];

/** As the users service takes it. */
export const plainChoice = (choice: Choice | undefined) => (isAll(choice) ? "*" : idsOf(choice));

export const nameIn = (list: readonly Named[], id: number | undefined) =>
  list.find((entry) => entry.id === Number(id))?.name;
