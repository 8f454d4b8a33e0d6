import type { TableListColumn, TableRow } from "./columns";
import { hasValue } from "./rows";

/** A column whose values name groups, with the groups to choose from. */
export interface GroupOption {
  dataIndex: string | number;
  title: TableListColumn["title"];
  /** JSON texts, so that values of every kind can be chosen. */
  values: string[];
  chosen?: string;
}

/** The columns that the first rows of the outer `level` levels have values for. */
function groupColumns(rows: TableRow[], columns: TableListColumn[], level: number): TableListColumn[] {
  const [first] = rows;
  if (!first || level <= 0) return [];
  const named = columns.filter((column) => hasValue(first, column));
  return [...named, ...groupColumns(first.children ?? [], columns, level - 1)];
}

/**
 * The choices above grouped cards and the rows of the chosen group. Each choice offers what
 * lies within the ones above it; one that is no longer there gives way to the first.
 */
export function groupsOf(rows: TableRow[], columns: TableListColumn[], level: number, choices: string[]) {
  const options: GroupOption[] = [];
  let within = rows;
  for (const column of groupColumns(rows, columns, level)) {
    const { dataIndex = "", title } = column;
    const named = within
      .flatMap((row) => (hasValue(row, column) ? [row] : (row.children ?? [])))
      .filter((row) => hasValue(row, column));
    const textOf = (row: TableRow) => JSON.stringify(row[dataIndex]);
    const values = [...new Set(named.map(textOf))];
    const chosen = values.find((value) => value === choices[options.length]) ?? values[0];
    within = named.filter((row) => textOf(row) === chosen);
    options.push({ dataIndex, title, values, chosen });
  }
  // The group's own list, not a copy: sorting it lasts.
  return { options, rows: options.length ? (within[0]?.children ?? []) : rows };
}

/** What a value's JSON text says to people; of several lines the first. */
export function groupName(text: string): string {
  const value: unknown = JSON.parse(text);
  return String(Array.isArray(value) ? value[0] : value);
}
