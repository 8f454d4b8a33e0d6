import type { PageProps } from "@/data/access";
import { HUB_MARKER, readQuery } from "@/data/page-paths";
import { keysOf, type HubChoice } from "./choice";

const hubKeys = ["thing_type", "is_rental", "client_id", "functional_status", "rental_status"];

const partsOf = (choice: HubChoice, props: PageProps): [key: string, value: string][] =>
  keysOf(choice.page_name, props).map((key) => [key, String(choice[key])]);

export const hubQuery = (choice: HubChoice, props: PageProps): string =>
  `?${partsOf(choice, props)
    .map(([key, value]) => `${key}=${encodeURIComponent(value)}`)
    .join("&")}${HUB_MARKER}`;

/** Does the query say what is chosen? */
export function saysChoice(search: string, choice: HubChoice, props: PageProps): boolean {
  const query = readQuery(search);
  return search.includes(HUB_MARKER) && partsOf(choice, props).every(([key, value]) => query[key] === value);
}

/** The page's own part of a query, which may stand before the hub's, too. */
export function tailOf(search: string): string {
  const [before = "", ...after] = search.split(HUB_MARKER);
  const own = before.split(/[?&]/).filter((part) => part && !hubKeys.includes(part.split("=")[0]!));
  return own.map((part) => `&${part}`).join("") + after.join(HUB_MARKER);
}
