/** A text as an address holds it, read back. */
export function decodeText(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    // a lone "%" that somebody typed
    return text;
  }
}

/**
 * The values of a page's query. It may consist of several queries, each with its own "?", such as
 * "?thing_id=7?thing_type=18&client_id=5"; of a key that comes twice the first value counts.
 */
export function readQuery(search: string): Partial<Record<string, string>> {
  const values = new Map<string, string>();
  for (const part of search.split(/[?&]/)) {
    const [key, ...value] = part.split("=");
    if (key && !values.has(key)) values.set(key, decodeText(value.join("=")));
  }
  return Object.fromEntries(values);
}

/** The id that a query names under a key. */
export const readQueryId = (search: string, key: string): number | undefined =>
  Number.parseInt(readQuery(search)[key] ?? "", 10) || undefined;

/** Ids as an address holds them, "[4,9]". A broken list reads as none. */
export function readIdList(text: string | undefined): number[] {
  return /^\[\s*\d+\s*(,\s*\d+\s*)*\]$/.test(text ?? "") ? text!.slice(1, -1).split(",").map(Number) : [];
}

type QueryValue = string | number | readonly number[] | null | undefined;

/** A query with its "?", keys in the given order. What is empty is left out; with nothing left it is "". */
export function writeQuery(values: Readonly<Record<string, QueryValue>>): string {
  const parts = Object.entries(values).flatMap(([key, value]) => {
    if (value === undefined || value === null || value === "") return [];
    if (typeof value !== "object") return [`${key}=${encodeURIComponent(value)}`];
    return value.length > 0 ? [`${key}=[${value.join(",")}]`] : [];
  });
  return parts.length > 0 ? `?${parts.join("&")}` : "";
}
