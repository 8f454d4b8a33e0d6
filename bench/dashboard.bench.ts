/*
 * Times opening, live messages and scrolling on a dashboard of 2,000 generators, against a
 * dashboard of 20 or a plain parse of the list.
 */
import { openPage } from "./browser";
import type { Figure } from "./measure";

const page = await openPage("dashboard/page.tsx");
// The charts come on their own.
await page.locator(".trend-card").nth(5).waitFor();

export default [
  {
    name: "opening a dashboard of 2,000 generators against reading their list",
    work: () => page.evaluate("open()"),
    // The trailing 0 becomes the result, so the parsed list is not sent back to this process
    // within the timed call.
    against: () => page.evaluate("read(), 0"),
    atMost: 8,
  },
  {
    name: "a live message to a dashboard of 2,000 generators against one of 20",
    work: () => page.evaluate("large.receive()"),
    against: () => page.evaluate("small.receive()"),
    atMost: 3,
  },
  {
    name: "scrolling a list of 2,000 generators against one of 20",
    work: () => page.evaluate("large.scroll()"),
    against: () => page.evaluate("small.scroll()"),
    atMost: 2,
  },
] satisfies Figure[];
