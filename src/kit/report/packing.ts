import { nextTurn } from "@/data/backyard/next-turn";
import type { BlockData, ReportDescriptor } from "./description";
import { type ShapedBlock, shapeReport } from "./shape-report";

/**
 * A description on its way to a worker. Handing over tens of thousands of rows at once would
 * hold the screen while they are copied; their text is made in turns, and is far quicker to copy.
 */
export interface PackedReport {
  /** JSON of the description's `conf` and `data`, in pieces. */
  texts: string[];
  zone?: string;
}

/** Few, since `Backyard` sends a list some hundred items at a time, however big they are. */
const ROWS_AT_ONCE = 40;
/** Milliseconds of work after which the screen gets its turn. */
const TURN = 8;

/** The JSON of lists inside lists, so many levels deep, in short pieces. */
function* piecesOf(value: unknown, levels: number): Generator<string> {
  if (!Array.isArray(value)) {
    yield JSON.stringify(value ?? null);
    return;
  }
  yield "[";
  for (let at = 0; at < value.length; at += levels > 1 ? 1 : ROWS_AT_ONCE) {
    if (at > 0) yield ",";
    if (levels > 1) yield* piecesOf(value[at], levels - 1);
    else yield JSON.stringify(value.slice(at, at + ROWS_AT_ONCE)).slice(1, -1);
  }
  yield "]";
}

export async function pack({ conf, data, zone }: ReportDescriptor): Promise<PackedReport> {
  // Writers get pictures of charts, not their points.
  const written = conf.map(({ child }, row) =>
    child.map(({ compo }, place) => (compo === "Graph" ? {} : data[row]?.[place])),
  );
  const texts: string[] = [];
  let began = performance.now();
  for (const piece of piecesOf([conf, written], 4)) {
    texts.push(piece);
    if (performance.now() - began < TURN) continue;
    await nextTurn();
    began = performance.now();
  }
  return { texts, zone };
}

/** The blocks of a packed report from top to bottom, ready to be written. */
export function unpack({ texts, zone }: PackedReport): ShapedBlock[] {
  const [conf, data] = JSON.parse(texts.join("")) as [ReportDescriptor["conf"], BlockData[][]];
  return shapeReport({ conf, data, zone }).flat();
}
