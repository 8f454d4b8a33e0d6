import type { ThingCategory } from "../records";

/** An entry as tree selects take it. */
export interface CategoryTreeEntry {
  title: string;
  /** "0-" and the id. */
  value: string;
  key: string;
  /** Sub-categories carry their bare id. */
  children: { title: string; value: number; key: number }[];
}

export function buildCategoryTree(
  categories: readonly ThingCategory[],
  isTopLevel: (category: ThingCategory) => boolean,
) {
  const category_list_tree: CategoryTreeEntry[] = [];
  const sub_category_object: Record<number, string> = {};
  for (const { id, name } of categories.filter(isTopLevel)) {
    const below = categories.filter(
      ({ parent_id }) => Number(parent_id) > 0 && Number(parent_id) === Number(id),
    );
    const value = `0-${id}`;
    category_list_tree.push({
      title: name,
      value,
      key: value,
      children: below.map((category) => ({ title: category.name, value: category.id, key: category.id })),
    });
    for (const category of below) sub_category_object[category.id] = category.name;
  }
  return { category_list_tree, sub_category_object };
}
