import { openPage } from "./browser";
import type { Figure } from "./measure";

const kit = await openPage("fleet-map/kit.tsx");
const library = await openPage("fleet-map/library.ts");

/** Until the next picture of the page is drawn. */
const drawn = (call: string) =>
  `Promise.resolve(${call}()).then(() => new Promise((done) => requestAnimationFrame(() => setTimeout(done))))`;

export default [
  {
    name: "a flush of 2,000 moving vehicles against moving as many bare markers",
    work: () => kit.evaluate(drawn("move")),
    against: () => library.evaluate(drawn("move")),
    atMost: 1,
  },
  {
    name: "drawing a path of 10,000 points against the bare map library",
    work: () => kit.evaluate(drawn("drawPath")),
    against: () => library.evaluate(drawn("drawPath")),
    atMost: 1.5,
  },
] satisfies Figure[];
