import { sortBy } from "es-toolkit";
import {
  type ColumnPreference,
  type PagePreferences,
  type PageProps,
  type UserPreferences,
  viewerOf,
} from "@/data/access";

/** Where a table's choice is saved. */
export type PreferenceKeys = [page: string, table: string];

type Viewer = Partial<Pick<PageProps, "currentUserPreferences" | "logged_in_user_client_id" | "client_id">>;

/** A column takes part by the title that it has in reports. */
export interface PreferableColumn {
  dataIndex?: string | number;
  pdf_title?: string;
}

export interface ColumnChoice {
  /** In the order shown. */
  visible: ColumnPreference[];
  hidden: ColumnPreference[];
  fixedCount: number;
}

function savedColumns(preferences: UserPreferences | undefined, [page, table]: PreferenceKeys) {
  const saved = preferences?.page_preferences?.[page]?.[table];
  return Array.isArray(saved) ? saved : [];
}

/** The columns that the user has chosen to see, in the chosen order; columns without a report title come last. */
export function filterAndSortColumns<Column extends PreferableColumn>(
  props: Viewer,
  columns: Column[],
  keys: PreferenceKeys,
): Column[] {
  const saved = savedColumns(props.currentUserPreferences, keys);
  // A partner who looks at a customer's page sees it as it is.
  if (!saved.length || !viewerOf(props).isAtHome) return columns;
  const orders = new Map(
    saved.flatMap(({ dataIndex, checked, order = 0 }) => (checked ? [[dataIndex, order]] : [])),
  );
  const titled = columns.filter(({ pdf_title, dataIndex = "" }) => pdf_title && orders.has(dataIndex));
  return [
    ...sortBy(titled, [({ dataIndex = "" }) => orders.get(dataIndex)]),
    ...columns.filter(({ pdf_title }) => !pdf_title),
  ];
}

/** Every titled column visible, in the page's own order. */
export const defaultChoice = (columns: PreferableColumn[]): ColumnChoice => ({
  visible: columns.flatMap(({ pdf_title, dataIndex = "" }) =>
    pdf_title ? { title: pdf_title, dataIndex, checked: true } : [],
  ),
  hidden: [],
  fixedCount: 2,
});

/** What the user has saved for a table. Columns that are newer than that are hidden. */
export function savedChoice(
  preferences: UserPreferences | undefined,
  columns: PreferableColumn[],
  keys: PreferenceKeys,
): ColumnChoice {
  const saved = savedColumns(preferences, keys);
  const choice = defaultChoice(columns);
  const fixedCount =
    Number(preferences?.page_preferences?.[keys[0]]?.fixed_column_count) || choice.fixedCount;
  if (!saved.length) return { ...choice, fixedCount };
  const known = new Set(saved.map(({ dataIndex }) => dataIndex));
  const added = choice.visible.filter(({ dataIndex }) => !known.has(dataIndex));
  return {
    visible: sortBy(
      saved.filter(({ checked }) => checked),
      ["order"],
    ),
    hidden: [...saved.filter(({ checked }) => !checked), ...added],
    fixedCount,
  };
}

/** The page preferences with a table's new choice. */
export const withChoice = (
  preferences: PagePreferences | undefined,
  [page, table]: PreferenceKeys,
  { visible, hidden, fixedCount }: ColumnChoice,
): PagePreferences => ({
  ...preferences,
  [page]: {
    ...preferences?.[page],
    [table]: [
      ...visible.map(({ title, dataIndex }, index) => ({
        title,
        dataIndex,
        order: index + 1,
        checked: true,
      })),
      ...hidden.map(({ title, dataIndex }) => ({ title, dataIndex, checked: false })),
    ],
    fixed_column_count: String(fixedCount),
  },
});
