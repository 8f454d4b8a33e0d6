import type { UserDetail } from "@/data/records";

/** The ids of the things that a user may see; missing for who may see all. */
export function givenThingsOf({ things }: Pick<UserDetail, "things">): ReadonlySet<number> | undefined {
  // "All" comes as "*" or as ["*"].
  const isChosen = Array.isArray(things) && !things.some((id) => String(id) === "*");
  return isChosen ? new Set(things.map(Number)) : undefined;
}
