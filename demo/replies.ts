export const failure = (message: string) => ({ status: "failure", message }) as const;

export const done = (message?: string) => ({ status: "success", ...(message && { message }) }) as const;

/** The reply to a change: what stands in its way, if anything does. */
export const replyTo = (objection: string | void, message?: string) =>
  objection ? failure(objection) : done(message);

/** The rows of the page that a query asks for; `usualSize` holds where it names no size. */
export function pageOf<Row>(rows: readonly Row[], query: URLSearchParams, usualSize: number): Row[] {
  const size = Number(query.get("results_per_page")) || usualSize;
  const first = (Math.max(Number(query.get("page_no")) || 1, 1) - 1) * size;
  return rows.slice(first, first + size);
}
