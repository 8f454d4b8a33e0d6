import { openServedPage } from "./browser";
import type { Figure } from "./measure";

const page = await openServedPage("users/page.tsx");
await page.waitForFunction("document.querySelectorAll('.ant-table-row').length === 40");

export default [
  {
    name: "a keystroke in the search of 2,000 users against one at 20",
    work: () => page.evaluate("typeInto(2000)"),
    against: () => page.evaluate("typeInto(20)"),
    atMost: 3,
  },
] satisfies Figure[];
