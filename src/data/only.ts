/** The entry of a list that has no other: where there is nothing to choose, it is chosen at once. */
export const onlyOf = <Entry>(list: readonly Entry[]): Entry | undefined =>
  list.length === 1 ? list[0] : undefined;
