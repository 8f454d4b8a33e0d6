/*
 * Holds the customer's sites and the tree of territories above them, with the functions that walk
 * this tree. Links are stored twice: childrenOf and buildBreadcrumb follow parent_id upwards,
 * while sitesBelow follows the children lists downwards, so both have to agree when a node is
 * added.
 */
import type { Territory } from "@/data/records";
import { settings } from "@/data/settings";
import { convertTerritoryDataToTreeData } from "@/data/territories";

/**
 * These ids also decide which sites are requested and counted, so a new site needs an entry here
 * and a node in the tree.
 */
export const siteIds = [1, 2];
export const rootNodeId = 1;

const siteName = (site_id: number) => settings.SITE_NAMES[site_id - 1] ?? `Site ${site_id}`;

/** The platform keeps no tree of this customer's sites. */
export const defaultTerritoryData = (client_name = ""): Territory[] => [
  { id: rootNodeId, parent_id: 0, name: client_name },
  { id: 2, parent_id: rootNodeId, name: "All Sites", children: [3, 4] },
  { id: 3, parent_id: 2, name: siteName(1), is_site: 1, site_ids: [1] },
  { id: 4, parent_id: 2, name: siteName(2), is_site: 1, site_ids: [2] },
];

export const childrenOf = (territories: readonly Territory[], id: number) =>
  territories.filter(({ parent_id }) => parent_id === id);

/** What lies below the customer itself. */
export const buildTreeData = (territories: readonly Territory[], withSites: boolean) =>
  convertTerritoryDataToTreeData(territories.filter(({ is_site }) => withSites || is_site !== 1))?.children ??
  [];

/** A territory and all above it, the topmost first. */
export function buildBreadcrumb(territories: readonly Territory[], id: number | undefined): Territory[] {
  // The walk ends at an id that no territory has, such as the root's parent 0; territory 3 gives
  // 1, 2, 3.
  const territory = territories.find((one) => one.id === id);
  return territory ? [...buildBreadcrumb(territories, territory.parent_id), territory] : [];
}

export function sitesBelow(territories: readonly Territory[], id: number): number[] {
  // An unknown id yields an empty list; territory 2 gathers [1, 2] from its children 3 and 4.
  const { site_ids = [], children = [] } = territories.find((one) => one.id === id) ?? {};
  return [...site_ids, ...children.flatMap((child) => sitesBelow(territories, child))];
}

/** What a territory filter holds. No types means all. */
export interface TerritoryChoice {
  territory_id?: number;
  types: number[];
}
