import { openServedPage } from "./browser";
import type { Figure } from "./measure";

const page = await openServedPage("things/page.tsx");
await page.waitForFunction("globalThis.openList");

export default [
  {
    name: "opening the list of 2,000 things against parsing its reply",
    work: () => page.evaluate("openList()"),
    against: () => page.evaluate("parseReply()"),
    atMost: 8,
  },
] satisfies Figure[];
