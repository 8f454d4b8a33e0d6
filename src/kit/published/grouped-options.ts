/** Choices under group titles: `{ Vehicles: [{ id, name }], ... }`. */
export type GroupedOptions = Record<string, { id: string | number; name: string }[]>;

const composite = (id: string | number, name: string) => `${id}$${name}`;

/** The id in a choice's value: what stands before the first "$". */
export const idOf = (value: string) => value.split("$", 1)[0] ?? "";

export const groupsOf = (grouped: GroupedOptions) =>
  Object.entries(grouped).map(([title, entries]) => ({
    label: title,
    title,
    options: entries.map(({ id, name }) => ({ value: composite(id, name), label: name })),
  }));

/** Ids as the values of their choices. Of choices with the same id the last one counts. */
export function shownValues(grouped: GroupedOptions, ids: unknown): string[] | undefined {
  const groups = Object.values(grouped);
  if (!groups.length || !Array.isArray(ids)) return undefined;
  const names = new Map(groups.flat().map(({ id, name }) => [String(id), name]));
  return ids.map((id: string | number) => composite(id, names.get(String(id)) ?? ""));
}
