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
