import { mapValues, round, sum, sumBy } from "es-toolkit";
import type { ServiceTicket, SiteDataRow, Territory, Thing, ThingDataRow } from "@/data/records";
import {
  complianceOf,
  devicesOf,
  getRemainingFuel,
  isEnergyAsset,
  isGenerator,
  isOffline,
  ofTypes,
} from "./site-things";
import {
  countSites,
  ENERGY,
  FUEL,
  hasMainsEnergy,
  mainsKilowattHours,
  PRICE,
  rowsOf,
  RUN_TIME,
  sumOf,
  totalOf,
} from "./sums";
import { childrenOf } from "./territories";
import { countOpen, ordersOf } from "./work-orders";

/** This month's days of the generators, of the energy assets, and of the sites as wholes. */
export interface Metrics {
  dg: ThingDataRow[];
  energy: ThingDataRow[];
  sites: SiteDataRow[];
}

export interface BreakupSources {
  territories: readonly Territory[];
  things: readonly Thing[];
  types: readonly number[];
  orders?: readonly ServiceTicket[];
  metrics?: Metrics;
}

const noMetrics: Metrics = { dg: [], energy: [], sites: [] };

function getEnergyAssetConsumption(sites: readonly number[], things: readonly Thing[], { energy }: Metrics) {
  const assets = things.filter(isEnergyAsset);
  const rows = rowsOf(energy, assets);
  return {
    energy: totalOf(rows, ENERGY),
    counted: countSites(sites, assets, rows, (row) => sumOf(row, ENERGY)),
  };
}

function getSiteMainsConsumption(sites: readonly number[], metrics: Metrics) {
  const rows = metrics.sites.filter((row) => sites.includes(row.site_id) && hasMainsEnergy(row));
  return { energy: mainsKilowattHours(rows), counted: new Set(rows.map(({ site_id }) => site_id)).size };
}

function ownFigures({ site_ids = [] }: Territory, sources: BreakupSources) {
  const { types, orders = [], metrics = noMetrics } = sources;
  const things = ofTypes(sources.things, types).filter(({ site_id = 0 }) => site_ids.includes(site_id));
  const devices = devicesOf(things);
  const days = rowsOf(metrics.dg, things);
  // The meter of a site can't tell the types of things apart.
  const { energy, counted } =
    types.length > 0
      ? getEnergyAssetConsumption(site_ids, things, metrics)
      : getSiteMainsConsumption(site_ids, metrics);
  return {
    total_things: things.length,
    offline_things: things.filter(isOffline).length,
    dg_sets: things.filter(isGenerator).length,
    energy_assets: things.filter(isEnergyAsset).length,
    compliance: things.filter((thing) => complianceOf(thing) === 1).length,
    non_compliance: things.filter((thing) => complianceOf(thing) === 0).length,
    total_devices: devices.length,
    offline_devices: devices.filter(({ online_status }) => online_status === 2).length,
    ...countOpen(ordersOf(orders, site_ids, types, things)),
    total_runhour: totalOf(days, RUN_TIME) / 3600,
    total_energy: totalOf(days, ENERGY),
    fuel_consumption: totalOf(days, FUEL),
    fuel_remaining: getRemainingFuel(things),
    energy_consumption: energy,
    cost_per_facility: counted > 0 ? (energy / counted) * PRICE : 0,
  };
}

export type Figures = ReturnType<typeof ownFigures>;
export type TerritoryRow = Figures & { key: number; territory: string };

function figuresOf(territory: Territory, sources: BreakupSources): Figures {
  const below = childrenOf(sources.territories, territory.id).map((child) => figuresOf(child, sources));
  return mapValues(ownFigures(territory, sources), (own, key) => {
    // Only the fuel in the tanks may be unknown: no level is no empty tank.
    const known = [own, ...below.map((child) => child[key])].filter((figure) => !Number.isNaN(figure));
    return known.length > 0 ? round(sum(known), 2) : Number.NaN;
  });
}

/** A row for each territory right below the given one, with all that lies below it added in. */
export const getTerritoryBreakup = (territory_id: number, sources: BreakupSources): TerritoryRow[] =>
  childrenOf(sources.territories, territory_id).map((territory) => ({
    key: territory.id,
    territory: territory.name,
    ...figuresOf(territory, sources),
  }));

export function piesOf(rows: readonly TerritoryRow[]) {
  const sum = (key: keyof Figures) => sumBy(rows, (row) => row[key]);
  return {
    devices: [
      { name: "Online Devices", y: sum("total_devices") - sum("offline_devices"), color: "#189FE1" },
      { name: "Offline Devices", y: sum("offline_devices"), color: "#BF5823" },
    ],
    things: [
      { name: "Compliant Things", y: sum("compliance"), color: "#FF8500" },
      { name: "Non Compliant Things", y: sum("non_compliance"), color: "#FF0000" },
    ],
  };
}
