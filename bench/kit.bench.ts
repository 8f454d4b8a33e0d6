/*
 * Holds the kit's chart of 100,000 points to a third of the bare library's time.
 */
import { openPage } from "./browser";
import type { Figure } from "./measure";

const page = await openPage("kit/page.tsx");

export default [
  {
    name: "drawing a chart of 100,000 points against the bare library",
    work: () => page.evaluate("drawn.kit()"),
    against: () => page.evaluate("drawn.library()"),
    atMost: 1 / 3,
  },
] satisfies Figure[];
