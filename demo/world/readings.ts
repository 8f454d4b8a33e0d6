import type { Behaviour, Reading, Value } from "./asset";
import type { Schedule } from "./schedule";

interface Machine<State> {
  stateAt(time: number): State;
  /** Missing for what never stands still. */
  schedule?: Schedule;
}

/** The measuring part of a thing's behaviour, from the table of its readings. */
export function measure<State, Kind extends Machine<State>>(
  machine: Kind,
  readings: readonly Reading<Kind, State>[],
): Pick<Behaviour, "parameters" | "values" | "sum" | "moments"> {
  const find = (key: string) => readings.find((reading) => reading.key === key);
  let known: { keys: readonly string[]; readings: (Reading<Kind, State> | undefined)[] } | undefined;

  return {
    parameters: readings,

    values(keys, time) {
      // Rows of one request ask for the same keys again and again.
      if (known?.keys !== keys) known = { keys, readings: keys.map(find) };
      const state = machine.stateAt(time);
      return known.readings.map((reading): Value => reading?.at(state) ?? null);
    },

    sum: (key, from, upto) => find(key)?.sum?.(machine, from, upto),

    moments(key, from, upto, count) {
      if (!machine.schedule || !find(key)?.whileRunning) return spread(from, upto, count);
      const ran = machine.schedule.ran(from, upto);
      return machine.schedule.between(from, upto).flatMap((run) => {
        const [start, end] = [Math.max(run.start, from), Math.min(run.end, upto)];
        return spread(start, end, Math.max(1, Math.round((count * (end - start)) / ran)));
      });
    },
  };
}

/** Moments in the middles of equal parts. */
function spread(from: number, upto: number, count: number): number[] {
  return Array.from({ length: count }, (_, index) =>
    Math.floor(from + ((index + 0.5) * (upto - from)) / count),
  );
}
