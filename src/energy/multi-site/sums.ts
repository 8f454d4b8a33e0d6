/*
 * Reads single parameters out of rows and adds them up, keeping "nothing reported" apart from a
 * reported 0. A single row answers undefined, totalOf takes that as 0, and knownTotal turns it
 * into NaN only if no row has a value. The KPI tables rely on this to show a dash instead of a
 * false zero.
 */
import { sumBy } from "es-toolkit";
import { Values } from "@/data/days";
import type { SiteDataRow, Thing, ThingDataRow } from "@/data/records";

export const ENERGY = "calculated_energy";
export const FUEL = "fuel_consumption";
export const RUN_TIME = "calculated_runhour";
export const LOAD = "load_percentage";
export const MAINS_ENERGY = "calculated_mains_energy";

/** Rupees for a kWh. */
export const PRICE = 10;

/**
 * Only the values matter here, so rows of sites and rows of things both fit.
 */
type Row = Pick<ThingDataRow, "parameter_values">;

export const sumOf = (row: Row, key: string) => new Values(row.parameter_values).sum(key);
export const loadOf = (row: Row) => new Values(row.parameter_values).avg(LOAD);
export const totalOf = (rows: readonly Row[], key: string) => sumBy(rows, (row) => sumOf(row, key) ?? 0);

/** What no row tells is no number, and its tile shows none. */
export const knownTotal = (rows: readonly Row[], key: string) =>
  rows.some((row) => sumOf(row, key) !== undefined) ? totalOf(rows, key) : Number.NaN;

/** Sites count watt-hours. */
export const mainsKilowattHours = (rows: readonly SiteDataRow[]) => totalOf(rows, MAINS_ENERGY) / 1000;
export const hasMainsEnergy = (row: SiteDataRow) => sumOf(row, MAINS_ENERGY) !== undefined;

export function rowsOf(rows: readonly ThingDataRow[], things: readonly Thing[]) {
  const ids = new Set(things.map(({ id }) => id));
  return rows.filter(({ thing_id }) => ids.has(thing_id));
}

/** How many of the sites have a thing that reported this value. */
export function countSites(
  sites: readonly number[],
  things: readonly Thing[],
  rows: readonly ThingDataRow[],
  valueOf: (row: ThingDataRow) => number | undefined,
) {
  // A thing counts as soon as one of its rows has the value, and a site once however many of its
  // things reported.
  const reporting = new Set(rows.filter((row) => valueOf(row) !== undefined).map(({ thing_id }) => thing_id));
  return sites.filter((site) => things.some(({ id, site_id }) => site_id === site && reporting.has(id)))
    .length;
}
