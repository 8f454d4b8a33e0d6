import { openPage } from "./browser";
import type { Figure } from "./measure";

const kit = await openPage("map/kit.tsx");
const library = await openPage("map/library.ts");

/** Until the next picture of the page is drawn. */
const drawn = "move(); new Promise((done) => requestAnimationFrame(() => setTimeout(done)))";

export default [
  {
    name: "moving 5,000 live things on a map against moving as many bare markers",
    work: () => kit.evaluate(drawn),
    against: () => library.evaluate(drawn),
    atMost: 1 / 2,
  },
] satisfies Figure[];
