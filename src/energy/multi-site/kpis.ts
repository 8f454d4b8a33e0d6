import { isPlainObject } from "es-toolkit";
import type { UserPreferences } from "@/data/access";
import { figureText } from "@/data/generator-figures";

/** Which figure a tile shows, and what it is called. */
export interface KpiEntry {
  key: string;
  title: string;
}

export interface KpiTile extends KpiEntry {
  value: string;
  unit?: string;
  /** What the figure takes for granted. */
  hint?: string;
}

/** One line of a table of KPIs. */
export interface Kpi<Totals> {
  title: string;
  value(totals: Totals): number;
  unit?(totals: Totals): string;
  hint?: string;
}

const isEntry = (entry: unknown): entry is KpiEntry =>
  isPlainObject(entry) && typeof entry.key === "string" && typeof entry.title === "string";

/** The user's own list of tiles, else all of the table. */
export function chosenKpis(
  { pages }: UserPreferences,
  widget: "energy_asset" | "dg_set",
  table: Record<string, { title: string }>,
): KpiEntry[] {
  const lists = pages?.site_dashboard;
  const list: unknown = isPlainObject(lists) && lists[widget];
  const own = Array.isArray(list) ? list.filter(isEntry) : [];
  return own.length > 0 ? own : Object.entries(table).map(([key, { title }]) => ({ key, title }));
}

export const tilesOf = <Totals>(
  entries: readonly KpiEntry[],
  table: Partial<Record<string, Kpi<Totals>>>,
  totals: Totals,
): KpiTile[] =>
  entries.map(({ key, title }) => {
    const kpi = table[key];
    const value = kpi?.value(totals) ?? Number.NaN;
    if (!Number.isFinite(value)) return { key, title, value: "-", hint: kpi?.hint };
    return {
      key,
      title,
      value: value === 0 ? "0" : figureText(value),
      unit: kpi?.unit?.(totals),
      hint: kpi?.hint,
    };
  });
