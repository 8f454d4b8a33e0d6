import { openPage } from "./browser";
import type { Figure } from "./measure";

const page = await openPage("table/page.tsx");

export default [
  {
    name: "sorting a table of 10,000 rows against the bare control",
    work: () => page.evaluate("sort('kit')"),
    against: () => page.evaluate("sort('bare')"),
    atMost: 1.5,
  },
  {
    name: "turning the page of 10,000 rows against the bare control",
    work: () => page.evaluate("turn('kit')"),
    against: () => page.evaluate("turn('bare')"),
    atMost: 1.5,
  },
  {
    name: "scrolling on in 10,000 rows without pages against the bare control turning a page",
    work: () => page.evaluate("scroll()"),
    against: () => page.evaluate("turn('bare')"),
    atMost: 1,
  },
] satisfies Figure[];
