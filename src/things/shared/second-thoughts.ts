import { difference, isEqual, isPlainObject, omit } from "es-toolkit";

/**
 * A template, a type or a protocol changes much at once, and whoever goes back to what stood there
 * before must find everything as it was. So a choice isn't undone: the choices that are left are made
 * again from where the first one started, and what was edited by hand is laid over that.
 */
interface Choice {
  /** The field that was chosen in. */
  name: string;
  /** What stood there first. */
  from: string;
  choose(state: object): object;
}

export interface Chosen {
  choices?: {
    /** The state before the first choice. */
    start: object;
    made: readonly Choice[];
  };
}

const isList = (value: unknown): value is unknown[] => Array.isArray(value);

/** The present value, edited by hand since it was `after`, as if it had been `before`. */
function rebased(before: unknown, after: unknown, now: unknown): unknown {
  if (isEqual(before, after)) return now;
  if (isEqual(now, after)) return before;
  if (now === undefined) return undefined;
  if (isList(before) && isList(after) && isList(now)) {
    const kept = difference(before, difference(after, now));
    return [...kept, ...difference(difference(now, after), kept)];
  }
  if (isPlainObject(before) && isPlainObject(after) && isPlainObject(now)) {
    const keys = new Set([before, after, now].flatMap(Object.keys));
    const values = [...keys].map((key) => [key, rebased(before[key], after[key], now[key])] as const);
    return Object.fromEntries(values.filter(([, value]) => value !== undefined));
  }
  // A record that a choice has brought goes whole, and one that it took away comes back whole.
  return isPlainObject(before) || isPlainObject(after) ? before : now;
}

const withoutChoices = (state: object): object => omit(state as Chosen, ["choices"]);

const remade = (start: object, made: readonly Choice[]) =>
  made.reduce((state, { choose }) => withoutChoices(choose(state)), start);

/** Each further choice in the same field takes the place of the last one. */
export function withChoice<State extends Chosen>(
  state: State,
  name: string,
  { from, to }: { from: string; to: string },
  choose: (state: State) => State,
): State {
  const now = withoutChoices(state);
  const { start, made } = state.choices ?? { start: now, made: [] };
  const last = made.find((choice) => choice.name === name);
  const others = made.filter((choice) => choice !== last);
  const former = last ? rebased(remade(start, others), remade(start, made), now) : now;
  const settled = (next: object, choices: readonly Choice[]) =>
    (choices.length > 0 ? { ...next, choices: { start, made: choices } } : next) as State;
  if (last?.from === to) return settled(former as object, others);
  const next = withoutChoices(choose(former as State));
  // The same again, like a template that is applied once its device is there, is no other choice.
  if (!last && from === to) return settled(next, others);
  const choice = { name, from: last?.from ?? from, choose: choose as Choice["choose"] };
  return settled(next, [...others, choice]);
}
