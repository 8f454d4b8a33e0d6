import { openServedPage } from "./browser";
import type { TakenFigure } from "./measure";

const page = await openServedPage("trips/page.ts");

export default [
  {
    name: "10,000 trips to a report description, on a worker, against parsing their JSON",
    take: () => page.evaluate("take()"),
    atMost: 5,
  },
] satisfies TakenFigure[];
