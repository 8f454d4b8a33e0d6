import { openPage, openServedPage } from "./browser";
import type { Figure, TakenFigure } from "./measure";

const page = await openServedPage("orders/page.ts");

export default [
  {
    name: "the report of 200 orders against the bare writer",
    work: () => page.evaluate("report()"),
    against: () => page.evaluate("bare()"),
    atMost: 1.5,
  },
  {
    name: "addresses that a drive of 72 hours waits for before it is drawn",
    take: async () =>
      (await openPage("orders/drive.tsx")).evaluate<{ ratio: number; time: number }>("draw()"),
    atMost: 0,
  },
] satisfies (Figure | TakenFigure)[];
