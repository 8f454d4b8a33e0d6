import type { RouteProps } from "@/data/access";
import { decodeText } from "@/data/page-paths";

/**
 * Filters in a page's address: "?filter=category:18,search:pump". Views carry the text behind
 * "filter=" on to the next view as it is.
 */
export const filterTextOf = (search: string): string => /[?&]filter=([^?&]*)/.exec(search)?.[1] ?? "";

export const filterPiecesOf = (search: string): string[] => filterTextOf(search).split(",").filter(Boolean);

/** The value of a filter by its name, read back as the user chose it; nothing when the address has none. */
export function readFilter(search: string, name: string): string | undefined {
  const piece = filterPiecesOf(search).find((text) => text.startsWith(`${name}:`));
  if (piece === undefined) return undefined;
  const value = decodeText(piece.slice(name.length + 1));
  return value === "undefined" ? "" : value;
}

/** The same, bound to a page: reads the address as it stands now. */
export function getUrlFilterValue(
  this: { props: { history: Pick<RouteProps["history"], "location"> } },
  name: string,
): string | undefined {
  return readFilter(this.props.history.location.search, name);
}

interface Addressed {
  location: Pick<RouteProps["location"], "search">;
  history: Pick<RouteProps["history"], "location">;
}

/**
 * The query by which a page chooses. The page follows its address a moment later: what it has just `written` counts
 * at once, or the next choice, or letter, would forget the last one.
 */
export function presentSearch({ location, history }: Addressed, written?: string): string {
  const now = history.location.search;
  return now === written ? now : location.search;
}

/** Only what would end the value, or the query, is encoded: addresses stay readable. Browsers drop a last blank. */
const encodeValue = (value: string) => value.replace(/[%,:?&#]|\s$/g, encodeURIComponent);

/** What follows an operator, such as "contains_", may hold anything. */
function encodeComparison(value: string): string {
  const start = value.indexOf("_") + 1;
  return value.slice(0, start) + (start ? encodeURIComponent(value.slice(start)) : value);
}

export interface AddressFilter {
  name: string;
  value: string;
  /** An operator and what it compares with. */
  isComparison?: boolean;
}

export function filterAddress(url: string, filters: AddressFilter[]): string {
  const pieces = filters.map(
    ({ name, value, isComparison }) => `${name}:${(isComparison ? encodeComparison : encodeValue)(value)}`,
  );
  return pieces.length ? `${url}?filter=${pieces.join(",")}` : url;
}
