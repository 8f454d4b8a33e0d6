/**
 * Computes again only when an argument is another one than last time. Screens keep what they
 * derive from large lists this way, because a live value renders them several times a second.
 */
export function remember<Arguments extends unknown[], Result>(compute: (...given: Arguments) => Result) {
  let last: { given: Arguments; result: Result } | undefined;
  return (...given: Arguments): Result => {
    if (!last || given.some((value, index) => value !== last!.given[index])) {
      last = { given, result: compute(...given) };
    }
    return last.result;
  };
}
