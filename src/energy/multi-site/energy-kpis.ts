/*
 * Turns daily mains rows into the totals behind the energy tiles, and into a count of sites by
 * what they use on an average day. getEnergySetValues does the summing once, and the functions in
 * energyKpis work on what it returns. Where no site or no day is counted, a division ends in
 * Infinity or NaN, for which tilesOf shows a dash.
 */
import type { SiteDataRow, Thing } from "@/data/records";
import { startOf } from "@/data/time";
import type { Kpi } from "./kpis";
import { hasMainsEnergy, mainsKilowattHours, PRICE } from "./sums";
import { siteIds } from "./territories";

/**
 * Days are counted across all rows given, so two sites that report on the same day make one day.
 */
const daysWithEnergy = (rows: readonly SiteDataRow[]) =>
  new Set(rows.filter(hasMainsEnergy).map(({ time }) => startOf("day", time))).size;

const ofSite = (rows: readonly SiteDataRow[], site: number) => rows.filter(({ site_id }) => site_id === site);

/** Without any row the energy is no number, and the tiles show none. */
export const getEnergySetValues = (rows: readonly SiteDataRow[], assets: readonly Thing[]) => ({
  energy: rows.length > 0 ? mainsKilowattHours(rows) : Number.NaN,
  days: daysWithEnergy(rows),
  sites: siteIds.filter(
    (site) => assets.some(({ site_id }) => site_id === site) && ofSite(rows, site).some(hasMainsEnergy),
  ).length,
});

const unit = () => "kWh";

export const energyKpis: Record<string, Kpi<ReturnType<typeof getEnergySetValues>>> = {
  total_energy_con: { title: "Total Energy Consumption", unit, value: ({ energy }) => energy },
  avg_energy_con_per_site: {
    title: "Average Energy Consumption per Site",
    unit,
    value: ({ energy, sites }) => energy / sites,
  },
  avg_daily_con_per_site: {
    title: "Average Daily Consumption per Site",
    unit,
    // With 600 kWh over 3 days at 1 site this gives 600 / (1 * 3) = 200.
    value: ({ energy, sites, days }) => energy / (sites * days),
  },
  pred_cost_per_site: {
    title: "Predictive Cost per Site (INR)",
    hint: `Assuming Rs ${PRICE} as the cost per Unit, the cost has been calculated`,
    value: ({ energy, sites }) => (energy / sites) * PRICE,
  },
};

const bounds = [150, 200, 250, 300, 400];
const ranges = ["<100", ...bounds.map(String), ">400"];

/**
 * Each bound belongs to its own range: 100 and 150 fall into "150", 150.01 into "200", and 401
 * finds no bound and becomes ">400".
 */
const rangeOf = (daily: number) =>
  daily < 100 ? "<100" : String(bounds.find((bound) => daily <= bound) ?? ">400");

/** How many sites use how much on an average day. */
export function consumptionBuckets(rows: readonly SiteDataRow[]) {
  // A site without a day of energy is left out, as its average would divide by zero.
  const ofSites = siteIds.flatMap((site) => {
    const own = ofSite(rows, site);
    const days = daysWithEnergy(own);
    return days > 0 ? [rangeOf(mainsKilowattHours(own) / days)] : [];
  });
  return ranges.map((range) => ({ range, count: ofSites.filter((one) => one === range).length }));
}
