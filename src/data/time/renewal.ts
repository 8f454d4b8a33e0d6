/** Milliseconds after which an open page asks again for what no live message tells it. */
export const RENEWAL = 5 * 60_000;
