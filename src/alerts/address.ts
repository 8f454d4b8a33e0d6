import type { RouteProps } from "@/data/access";
import { readQuery, writeQuery } from "@/data/page-paths";

export type AddressChanges = Record<string, string | number | undefined>;

/** The page's own address with some keys changed: inside a customer's tab the path is not ours. */
export const addressWith = (
  { location, history }: Pick<RouteProps, "location" | "history">,
  changes: AddressChanges,
) => location.pathname + writeQuery({ ...readQuery(history.location.search), ...changes });

/** The entry that the address names, else the first. */
export const namedOrFirst = <Entry extends { id: number }>(entries: readonly Entry[], named?: string) =>
  entries.find(({ id }) => String(id) === named) ?? entries[0];
