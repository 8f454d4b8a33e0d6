/** Of things, customers or categories, by id. */
export const namesOf = (all: readonly { id: number; name: string }[]) =>
  new Map(all.map(({ id, name }) => [Number(id), name]));
