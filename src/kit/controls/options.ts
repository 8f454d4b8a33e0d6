import { countBy } from "es-toolkit";
import { forSearch } from "@/data/searching";

/** A named record as a choice of a select. Filter bars take `asFilterOption`. */
export const asOption = <Entry extends { id: unknown; name?: unknown }>(
  entry: Entry,
): { value: Entry["id"]; label: Entry["name"] } => ({ value: entry.id, label: entry.name });

/** Records as choices where a wrong one does harm: those whose names look alike also show their ids. */
export function namedApart(records: readonly { id: number; name: string }[]) {
  const texts = records.map(({ name }) => forSearch(String(name)));
  const counts = countBy(texts, (text) => text);
  return records.map(({ id, name }, place) => ({
    value: id,
    label: counts[texts[place]!]! > 1 ? `${name} #${id}` : name,
  }));
}

/** The same records, named like those choices. */
export function withNumbers<Named extends { id: number; name: string }>(records: readonly Named[]): Named[] {
  const choices = namedApart(records);
  return records.map((record, place) => ({ ...record, name: choices[place]!.label }));
}

/** For `showSearch`: what is typed is looked for in these fields of the choices, as lists look for names. */
export const searchIn = (...fields: string[]) => ({ optionFilterProp: fields });
export const searchByLabel = searchIn("label");
export const searchByLabelOrValue = searchIn("label", "value");
/** Whatever has the name comes first: "30" means "EM-30" before the entry with that id. */
export const searchByLabelOrId = { ...searchByLabel, withIds: true };
export const searchByTitle = searchIn("title");
/** For trees, whose nodes have titles. */
export const searchTree = { treeNodeFilterProp: "title" };
