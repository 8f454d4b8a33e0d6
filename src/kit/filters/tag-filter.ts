/** Stands for every value of a category. */
export const ALL = "all";

type ValueId = string | number;

export interface TagCategory {
  key?: string;
  /** Where its values are kept in the selection; several categories may share one. */
  type: string;
  color?: string;
  select_arr?: { id: ValueId; name: string; color?: string }[];
}

/** Categories by the label that is shown. */
export type TagConfig = Record<string, TagCategory>;

/** Ids of the chosen values by the type of their category. */
export type TagSelection = Record<string, ValueId[]>;

/** "All" and single values replace each other; an emptied list leaves what was chosen before. */
export function withValues(selection: TagSelection, type: string, values: ValueId[]): TagSelection {
  if (!values.length) return { ...selection, [type]: selection[type] ?? [] };
  const isAll = values[values.length - 1] === ALL;
  return { ...selection, [type]: isAll ? [ALL] : values.filter((value) => value !== ALL) };
}

export interface FilterTag {
  type: string;
  text: string;
  colour: string;
  /** The category's own tag has none. */
  id?: ValueId;
}

export function withoutTag(
  selection: TagSelection,
  { type, id }: Pick<FilterTag, "type" | "id">,
): TagSelection {
  const { [type]: values = [], ...others } = selection;
  const left = id === undefined ? [] : values.filter((value) => value !== id);
  return left.some((value) => value !== ALL) ? { ...selection, [type]: left } : others;
}

/** The categories' own tags show for "all", or always. */
export function tagsOf(config: TagConfig, selection: TagSelection, majorFilter?: boolean): FilterTag[] {
  return Object.entries(config).flatMap(([label, { type, color = "#EEEEEE", select_arr = [] }]) => {
    const values = selection[type];
    if (!values) return [];
    const own = majorFilter || (values.length === 1 && values[0] === ALL);
    return [
      ...(own ? [{ type, text: label, colour: color }] : []),
      ...select_arr
        .filter(({ id }) => values.includes(id))
        .map(({ id, name, color: colour = color }) => ({ type, text: name, colour, id })),
    ];
  });
}

/** Labels of the categories that keep their values under a type. */
export const labelsOf = (config: TagConfig, type: string | undefined): string[] =>
  Object.keys(config).filter((label) => config[label]!.type === type);
