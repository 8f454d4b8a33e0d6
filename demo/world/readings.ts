import type { Behaviour, Parameter, Place, Value } from "./asset";
import { MINUTE } from "./calendar";
import { round, wave } from "./noise";
import type { Run, Schedule } from "./schedule";

/** What the readings of a kind of thing are taken from. */
export interface Machine {
  place: Place;
  /** Missing for what never stands still. */
  schedule?: Schedule;
}

export interface Moment<Kind> {
  machine: Kind;
  time: number;
  /** The run that goes on. */
  run?: Run;
  /** Share of the machine's full output. */
  load: number;
}

/** A parameter of a kind of machine, and how its value follows from the machine's state. */
export interface Reading<Kind> extends Parameter {
  at(moment: Moment<Kind>): Value;
  /** The amount of a span, for what adds up; everything else is averaged. */
  sum?(machine: Kind, from: number, upto: number): number;
  /** Means something only while the machine runs: standing times don't count in its averages. */
  whileRunning?: boolean;
}

const curve = ["raw", "average"];
const amount = ["raw", "cumulative"];

/** A small, steady unrest that differs from thing to thing and from reading to reading. */
export const unrest = ({ time, machine }: { time: number; machine: Machine }, turn: number) =>
  wave(time * 5, (machine.place.id % 97) / 97 + turn / 10);

/** Ways to write down the readings of one kind of machine. */
export function readingsOf<Kind extends Machine>() {
  type At<Answer> = (moment: Moment<Kind>) => Answer;
  type Sum = NonNullable<Reading<Kind>["sum"]>;

  const reading = (
    key: string,
    name: string,
    unit: string,
    at: At<Value>,
    more: Partial<Reading<Kind>> = {},
  ): Reading<Kind> => ({ key, name, unit, at, allowed_visualizations: curve, ...more });

  return {
    reading,

    /** Nothing that could be drawn. */
    state: (key: string, name: string, at: At<Value>, more: Partial<Reading<Kind>> = {}) =>
      reading(key, name, "", at, { allowed_visualizations: [], ...more }),

    /** Zero as soon as the machine stands. */
    running: (key: string, name: string, unit: string, at: At<number>) =>
      reading(key, name, unit, (moment) => (moment.run ? round(at(moment)) : 0), { whileRunning: true }),

    /** An amount of a span; its value is what came within the last minute. */
    summed: (key: string, name: string, unit: string, sum: Sum) =>
      reading(key, name, unit, ({ machine, time }) => round(sum(machine, time - MINUTE, time), 3), {
        sum,
        allowed_visualizations: amount,
        source: "derived_optional",
      }),

    /** A meter that only counts up. */
    counter: (key: string, name: string, unit: string, sum: Sum) =>
      reading(key, name, unit, ({ machine, time }) => round(sum(machine, machine.place.commissioned, time)), {
        sum,
        allowed_visualizations: amount,
      }),
  };
}

/** A row of readings of the same kind, such as "gpow_r", "gpow_y" and "gpow_b" for the phases. */
export const phases = ["r", "y", "b"] as const;

/** The same reading of every phase, made by the given maker of single readings. */
export const forEachPhase =
  <At, Made>(make: (key: string, name: string, unit: string, at: (moment: At) => number) => Made) =>
  (
    key: string,
    name: string,
    unit: string,
    at: (moment: At, phase: number) => number,
    names: readonly string[] = phases,
  ): Made[] =>
    names.map((phase, index) =>
      make(`${key}${phase}`, `${name} (${phase.toUpperCase()})`, unit, (moment) => at(moment, index)),
    );
export const lines = ["ry", "yb", "br"] as const;

function momentOf<Kind extends Machine>(machine: Kind, time: number): Moment<Kind> {
  const run = machine.schedule?.at(time);
  return { machine, time, run, load: machine.schedule?.outputAt(time, run) ?? 0 };
}

/** The measuring part of a thing's behaviour, from the table of its readings. */
export function measure<Kind extends Machine>(
  machine: Kind,
  readings: readonly Reading<Kind>[],
): Pick<Behaviour, "parameters" | "values" | "sum" | "moments"> {
  const find = (key: string) => readings.find((reading) => reading.key === key);
  let known: { keys: readonly string[]; readings: (Reading<Kind> | undefined)[] } | undefined;

  return {
    parameters: readings,

    values(keys, time) {
      // Rows of one request ask for the same keys again and again.
      if (known?.keys !== keys) known = { keys, readings: keys.map(find) };
      const moment = momentOf(machine, time);
      return known.readings.map((reading): Value => reading?.at(moment) ?? null);
    },

    sum: (key, from, upto) => find(key)?.sum?.(machine, from, upto),

    moments(key, from, upto, count) {
      const { schedule } = machine;
      if (!schedule || !find(key)?.whileRunning) return spread(from, upto, count);
      const ran = schedule.ran(from, upto);
      return schedule.between(from, upto).flatMap((run) => {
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

type Measuring = ReturnType<typeof measure>;

/** One thing with the readings of two machines. */
export function joined(first: Measuring, second: Measuring): Measuring {
  const belongsToSecond = (key: string) => second.parameters.some((parameter) => parameter.key === key);
  return {
    parameters: [...first.parameters, ...second.parameters],
    values(keys, time) {
      const others = second.values(keys, time);
      return first.values(keys, time).map((value, index) => value ?? others[index] ?? null);
    },
    sum: (key, from, upto) => first.sum?.(key, from, upto) ?? second.sum?.(key, from, upto),
    moments: (key, from, upto, count) =>
      (belongsToSecond(key) ? second : first).moments(key, from, upto, count),
  };
}
