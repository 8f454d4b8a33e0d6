/**
 * A hot path against the least that the same data costs anyway. Both run in turn on the same
 * machine, so their ratio means the same everywhere.
 */
export interface Figure {
  name: string;
  work(): unknown;
  against(): unknown;
  /** The highest ratio that still is quick enough. */
  atMost: number;
}

/** A figure that takes its own measure: work too long for many pairs, a ratio of something else, or a count. */
export interface TakenFigure extends Pick<Figure, "name" | "atMost"> {
  take(): Promise<{ ratio: number; time?: number }>;
}

const PAIRS = 15;
/** Shorter samples would measure the timer. */
const SAMPLE_MS = 10;

async function timeOf(work: () => unknown, rounds: number): Promise<number> {
  const start = performance.now();
  for (let round = 0; round < rounds; round++) {
    const result = work();
    if (result instanceof Promise) await result;
  }
  return (performance.now() - start) / rounds;
}

/** Runs the work until it is warm, then tells how often it fits into one sample. */
async function roundsOf(work: () => unknown): Promise<number> {
  let rounds = 1;
  for (;;) {
    const time = (await timeOf(work, rounds)) * rounds;
    if (time >= SAMPLE_MS) return rounds;
    rounds *= 2;
  }
}

/** The ratio, and how many milliseconds the work itself takes on this machine. */
export async function measure(
  { work, against }: Pick<Figure, "work" | "against">,
  count = PAIRS,
): Promise<{ ratio: number; time: number }> {
  const rounds = { work: await roundsOf(work), against: await roundsOf(against) };
  const pairs: { ratio: number; time: number }[] = [];
  for (let pair = 0; pair < count; pair++) {
    const time = await timeOf(work, rounds.work);
    pairs.push({ ratio: time / (await timeOf(against, rounds.against)), time });
  }
  return pairs.sort((a, b) => a.ratio - b.ratio)[Math.floor(count / 2)]!;
}
