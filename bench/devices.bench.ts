/*
 * Times searching and sorting a list of 10,000 devices against a bare filter and sort over ready
 * rows, each followed by the draw of one page.
 */
import { openServedPage } from "./browser";
import type { Figure } from "./measure";

const page = await openServedPage("devices/page.tsx");
await page.waitForSelector("#list .ant-table-row");

export default [
  {
    name: "a keystroke in the search of 10,000 devices against a plain pass and the draw of a page",
    work: () => page.evaluate("type()"),
    against: () => page.evaluate("plainSearch()"),
    atMost: 2,
  },
  {
    name: "sorting 10,000 devices against a plain sort and the draw of a page",
    work: () => page.evaluate("sort()"),
    against: () => page.evaluate("plainSort()"),
    atMost: 2,
  },
] satisfies Figure[];
