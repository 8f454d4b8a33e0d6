import { difference, isEqual, isPlainObject, omit } from "es-toolkit";

/**
 * A template, a type or a protocol changes much at once, and whoever goes back to what stood there
 * before must find everything as it was. So the state keeps what each choice has changed.
 */
export interface Choice {
  /** What stood there first. */
  from: string;
  before: object;
  after: object;
}

export interface Chosen {
  /** By the name of the field that was chosen in. */
  choices?: Partial<Record<string, Choice>>;
}

const isList = (value: unknown): value is unknown[] => Array.isArray(value);

/** The present value without what lay between `before` and `after`. What was changed since stays. */
function takenBack(before: unknown, after: unknown, now: unknown): unknown {
  if (isEqual(before, after)) return now;
  if (isEqual(now, after)) return before;
  if (now === undefined) return undefined;
  if (isList(before) && isList(after) && isList(now)) {
    const kept = difference(before, difference(after, now));
    return [...kept, ...difference(difference(now, after), kept)];
  }
  if (isPlainObject(before) && isPlainObject(after) && isPlainObject(now)) {
    const keys = new Set([before, after, now].flatMap(Object.keys));
    const values = [...keys].map((key) => [key, takenBack(before[key], after[key], now[key])] as const);
    return Object.fromEntries(values.filter(([, value]) => value !== undefined));
  }
  // A record that the choice has brought goes whole, and one that it took away comes back whole.
  return isPlainObject(before) || isPlainObject(after) ? before : now;
}

function withoutChoice<State extends Chosen>(state: State, name: string): State {
  const { choices, ...now } = state;
  const choice = choices?.[name];
  if (!choice) return state;
  const former = takenBack(choice.before, choice.after, now) as State;
  return { ...former, choices: omit(choices!, [name]) };
}

/** Each further choice in the same field starts from where the first one did. */
export function withChoice<State extends Chosen>(
  state: State,
  name: string,
  { from, to }: { from: string; to: string },
  choose: (state: State) => State,
): State {
  const last = state.choices?.[name];
  if (!last && from === to) return choose(state);
  const first = withoutChoice(state, name);
  if (last?.from === to) return first;
  const next = choose(first);
  const [before, after] = [first, next].map((one) => omit(one, ["choices"]));
  const choice: Choice = { from: last?.from ?? from, before: before!, after: after! };
  return { ...next, choices: { ...next.choices, [name]: choice } };
}
