import type { AppKind } from "../access/codes";
import { ThingCategoryId } from "../records/codes";

export const views = [
  ...(["map-view", "dashboard", "real-time", "detailed-view"] as const),
  ...(["panel-view", "asset-dashboard", "trip-view", "reports"] as const),
];
export type View = (typeof views)[number];

/** What the application makes of things of one category; `base.ts` describes the category itself. */
export interface Kind {
  /** Stations are held to an authority's limits. Accessories stand beside them, and measure nothing themselves. */
  role?: "station" | "accessory";
  /** What the application of a customer is made for whose first thing is one of these. */
  application?: AppKind;
  /** One of these gives its customer the pages for things of any kind. */
  isGeneric?: boolean;
  /** The views that partners have of them. */
  views?: View[];
  /** Partners still can't choose these in the views hub. */
  isLeftOut?: boolean;
  /** Who has a single one still begins on the map, not in its details. */
  beginsOnMap?: boolean;
  /** It drives about, so it isn't where it was set up. */
  isVehicle?: boolean;
  /** Live lists begin with these, in the order in which they stand here. */
  isListedFirst?: boolean;
}

const station: Kind = {
  role: "station",
  application: "pollution",
  isGeneric: true,
  views: ["detailed-view", "panel-view", "reports"],
  isListedFirst: true,
};
const accessory: Kind = { ...station, role: "accessory" };

const equipment: Kind = {
  isGeneric: true,
  views: ["map-view", "real-time", "detailed-view", "panel-view", "reports"],
};

const vehicle: Kind = {
  application: "fleet",
  isGeneric: true,
  views: ["map-view", "panel-view", "trip-view", "reports"],
  beginsOnMap: true,
  isVehicle: true,
};

const kinds: Record<keyof typeof ThingCategoryId, Kind> = {
  cemsStation: station,
  aaqmsStation: station,
  eqmsStation: station,
  flowMeter: {
    isGeneric: true,
    views: ["real-time", "detailed-view", "panel-view", "asset-dashboard", "reports"],
    isListedFirst: true,
  },
  ipCamera: accessory,
  displayBoard: accessory,
  generator: {
    application: "dg",
    views,
  },
  fuelTank: {
    views: ["map-view", "dashboard", "panel-view", "reports"],
    beginsOnMap: true,
  },
  compressor: {
    application: "compressor",
    views: ["map-view", "dashboard", "real-time", "detailed-view", "panel-view", "reports"],
  },
  vehicle,
  electricVehicle: vehicle,
  tankerTruck: {
    application: "tanker",
    isGeneric: true,
    views: ["map-view", "panel-view", "reports"],
    beginsOnMap: true,
    isVehicle: true,
  },
  dcEnergyMeter: {
    application: "energy",
    isGeneric: true,
    views: ["map-view", "panel-view", "reports"],
    beginsOnMap: true,
  },
  electricalMachine: {
    application: "electrical",
    views: ["map-view", "real-time", "detailed-view", "panel-view"],
  },
  energyMeter: equipment,
  siteAsset: equipment,
  freezer: equipment,
  chiller: { ...equipment, views: ["real-time", "detailed-view", "panel-view", "reports"] },
  storageRoom: { isLeftOut: true, views: ["map-view", "real-time", "detailed-view", "panel-view"] },
  coldStorage: {
    isGeneric: true,
    views: ["map-view", "detailed-view", "panel-view", "reports"],
  },
  environmentStation: { application: "environment", views: ["dashboard", "reports"] },
  fuelDispenser: {
    application: "delivery",
    isLeftOut: true,
    views: ["map-view", "real-time", "detailed-view", "panel-view"],
  },
  beacon: { application: "delivery" },
  borewell: {},
  // These two are for the customers that own them: partners have no views of them.
  waterStation: { isGeneric: true },
  pellmoraMonitor: { isGeneric: true },
};

const kindsById = new Map<number, Kind>(
  Object.entries(kinds).map(([name, kind]) => [ThingCategoryId[name as keyof typeof kinds], kind]),
);

export const kindOf = (category: unknown) => kindsById.get(Number(category));

/** Can partners choose things of this category in the views hub? */
export function isInHub(category: unknown) {
  const kind = kindOf(category);
  return Boolean(kind?.views && !kind.isLeftOut);
}

/** The categories whose things are of such a kind. */
export const categoriesWhere = (fits: (kind: Kind) => unknown): number[] =>
  [...kindsById].filter(([, kind]) => fits(kind)).map(([category]) => category);

export const stationCategories = categoriesWhere(({ role }) => role === "station");
export const accessoryCategories = categoriesWhere(({ role }) => role === "accessory");
