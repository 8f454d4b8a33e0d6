import { openPage } from "./browser";
import { type Figure, measure, type TakenFigure } from "./measure";

const kit = await openPage("fleet-map/kit.tsx");
const library = await openPage("fleet-map/library.ts");

/** Until the next picture of the page is drawn. */
const move =
  "Promise.resolve(move()).then(() => new Promise((done) => requestAnimationFrame(() => setTimeout(done))))";

/** Enough to measure, and few enough for many samples: something else may hold up the browser for a second. */
const PATHS = 5;
const SAMPLES = 200;
const draw = (page: typeof kit, count = PATHS) => page.evaluate(`drawPaths(${count})`);

export default [
  {
    name: "a flush of 2,000 moving vehicles against moving as many bare markers",
    work: () => kit.evaluate(move),
    against: () => library.evaluate(move),
    atMost: 1,
  },
  {
    name: "drawing a path of 10,000 points against the bare map library",
    async take() {
      // Of the first ones some take twice as long, until the browser has settled how it runs them.
      for (const page of [kit, library]) await draw(page, 300);
      const { ratio, time } = await measure({ work: () => draw(kit), against: () => draw(library) }, SAMPLES);
      return { ratio, time: time / PATHS };
    },
    atMost: 1.5,
  },
] satisfies (Figure | TakenFigure)[];
