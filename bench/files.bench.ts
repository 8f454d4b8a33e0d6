/*
 * Measures exports of 50,000 rows to three formats in a browser, against the bare libraries, and
 * how long they hold up the page.
 */
import { openServedPage } from "./browser";
import type { Run } from "./files/page";
import type { TakenFigure } from "./measure";

const page = await openServedPage("files/page.ts");

/**
 * Sorts the array it is given, so callers pass a fresh one. It takes the middle value: index 12 of
 * 25, 1 of 3 and 0 of 1.
 */
const median = (values: number[]) => values.sort((one, other) => one - other)[Math.floor(values.length / 2)]!;

/** Files take long, so each is written only as often as its figures need, and both come from the same runs. */
function figuresOf(format: string, name: string, count: number): TakenFigure[] {
  let runs: Promise<Run[]> | undefined;
  const taken = (ratioOf: (run: Run) => number, timeOf: (run: Run) => number) => async () => {
    // The promise is kept rather than its result, so the second figure joins a batch that is still
    // running.
    const all = await (runs ??= page.evaluate<Run[]>(`runs("${format}", ${count})`));
    return { ratio: median(all.map(ratioOf)), time: median(all.map(timeOf)) };
  };
  return [
    {
      name: `50,000 rows to ${name} against the bare writer`,
      take: taken(
        ({ whole, bare }) => whole / bare,
        ({ whole }) => whole,
      ),
      atMost: 1.5,
    },
    {
      name: `the screen's longest wait against the whole export to ${name}`,
      take: taken(
        ({ whole, longestWait }) => longestWait / whole,
        ({ longestWait }) => longestWait,
      ),
      atMost: 0.1,
    },
  ];
}

export default [
  ...figuresOf("csv", "CSV", 25),
  ...figuresOf("xlsx", "a spreadsheet", 3),
  ...figuresOf("pdf", "PDF", 1),
];
