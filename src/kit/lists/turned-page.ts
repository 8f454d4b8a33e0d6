import { clamp } from "es-toolkit";

/** One page of a list; a list that has become shorter shows its last. `PagedRows` takes all of it from who keeps the page's number. */
export function turnedPage<Row>(all: readonly Row[], turned: number, pageSize: number) {
  const page = clamp(turned, 1, Math.max(1, Math.ceil(all.length / pageSize)));
  return { rows: all.slice((page - 1) * pageSize, page * pageSize), total: all.length, page, pageSize };
}
