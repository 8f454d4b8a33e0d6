import { openPage } from "./browser";
import type { TakenFigure } from "./measure";

const page = await openPage("one-thing/page.tsx");

export default [
  {
    name: "new sockets and lists for each change of machine among 2,000",
    take: () => page.evaluate<{ ratio: number; time: number }>("change()"),
    atMost: 0,
  },
] satisfies TakenFigure[];
