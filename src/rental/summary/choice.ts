import { wholeOf } from "@/data/lenient";
import { readQuery } from "@/data/page-paths";

const keys = [
  "page",
  "page_size",
  "order_id",
  "thing_id",
  "from",
  "upto",
  "run_page",
  "run_page_size",
] as const;

/** What is chosen on the summary. It stands in the address: who comes back from a run finds it as it was. */
export type Choice = Partial<Record<(typeof keys)[number], number>>;

export function readChoice(search: string): Choice {
  const query = readQuery(search);
  const named = keys.filter((key) => wholeOf(query[key]) > 0);
  return Object.fromEntries(named.map((key) => [key, wholeOf(query[key])]));
}

/** Another rental, and another page of them, begin with all of their generators and days. */
export const noRuns: Choice = {
  thing_id: undefined,
  from: undefined,
  upto: undefined,
  run_page: undefined,
};
