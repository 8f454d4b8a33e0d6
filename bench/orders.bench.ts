import { openServedPage } from "./browser";
import type { Figure } from "./measure";

const page = await openServedPage("orders/page.ts");

export default [
  {
    name: "the report of 200 orders against the bare writer",
    work: () => page.evaluate("report()"),
    against: () => page.evaluate("bare()"),
    atMost: 1.5,
  },
] satisfies Figure[];
