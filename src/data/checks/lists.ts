export const isInList = <Value>(list: readonly Value[] | null | undefined, value: Value): boolean =>
  Array.isArray(list) && list.includes(value);

/** Report pages open their filters at once when there is much to choose from. */
export const isLongList = (list?: readonly unknown[] | null): boolean => (list?.length ?? 0) > 6;
