/*
 * Times one keystroke in a search over 2,000 things against the same keystroke over 20, both in
 * one served browser page.
 */
import { openServedPage } from "./browser";
import type { Figure } from "./measure";

const page = await openServedPage("alerts/page.tsx");
for (const id of ["many", "few"]) await page.locator(`#${id}`).getByLabel("Search the things").click();

export default [
  {
    name: "a keystroke in the alert settings' search of 2,000 things against one at 20",
    work: () => page.evaluate("type('many')"),
    against: () => page.evaluate("type('few')"),
    atMost: 3,
  },
] satisfies Figure[];
