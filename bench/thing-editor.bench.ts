import { openServedPage } from "./browser";
import type { Figure } from "./measure";

const page = await openServedPage("thing-editor/page.tsx");
await page.waitForFunction("globalThis.typed");

export default [
  {
    name: "keystrokes in the thing editor with 100 parameters against one with 5",
    work: () => page.evaluate("typed.many()"),
    against: () => page.evaluate("typed.few()"),
    atMost: 2,
  },
] satisfies Figure[];
