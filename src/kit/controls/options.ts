/** A named record as a choice of a select. Filter bars take `asFilterOption`. */
export const asOption = <Entry extends { id: unknown; name?: unknown }>(
  entry: Entry,
): { value: Entry["id"]; label: Entry["name"] } => ({ value: entry.id, label: entry.name });

/** For `showSearch`: what is typed is looked for in the labels, not in the ids. */
export const searchByLabel = { optionFilterProp: "label" };
