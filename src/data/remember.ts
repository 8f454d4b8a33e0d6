import { isEqual } from "es-toolkit";

interface Remembered<Arguments, Result> {
  given: Arguments;
  result: Result;
}

const isSame = (one: readonly unknown[], other: readonly unknown[]) =>
  one.length === other.length && one.every((value, index) => value === other[index]);

/**
 * Computes again only when an argument is another one than last time. Screens keep what they
 * derive from large lists this way, because a live value renders them several times a second.
 */
export function remember<Arguments extends unknown[], Result>(compute: (...given: Arguments) => Result) {
  let last: Remembered<Arguments, Result> | undefined;
  return (...given: Arguments): Result => {
    if (!last || !isSame(last.given, given)) last = { given, result: compute(...given) };
    return last.result;
  };
}

/**
 * The same for each entry of a list: what a live value leaves alone stays the same object, so
 * that nothing has to be drawn for it.
 */
export function rememberEach<Entry extends object, Arguments extends unknown[], Result>(
  compute: (entry: Entry, ...given: Arguments) => Result,
) {
  const known = new WeakMap<Entry, Remembered<Arguments, Result>>();
  return (entry: Entry, ...given: Arguments): Result => {
    let last = known.get(entry);
    if (!last || !isSame(last.given, given)) {
      last = { given, result: compute(entry, ...given) };
      known.set(entry, last);
    }
    return last.result;
  };
}

/** Gives the former value as long as the new one is equal: for what follows from it by `remember`. */
export function keepEqual<Value>() {
  let last: Value | undefined;
  return (value: Value): Value => (last = isEqual(last, value) ? last! : value);
}
