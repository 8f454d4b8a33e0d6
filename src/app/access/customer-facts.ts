import {
  type AppKind,
  ApplicationCode,
  CustomerSpecificIds,
  CustomerType,
  TemplateId,
  viewerOf,
} from "@/data/access";
import { kindOf } from "@/data/categories/kinds";
import { ThingCategoryId as Category } from "@/data/records";
import type { AccessState } from "./state";

/** Customers have things of any kind beside each other ("generic"), or of one kind, mostly generators. */
export type PageSet = "platform" | "store" | "generic" | "oneKind";

/** Which of the application's four sets of pages and menus the signed-in user has. */
export function pageSetOf(access: AccessState, isRentalStore = false): PageSet {
  if (viewerOf(access).side !== "customer") return "platform";
  if (isRentalStore) return "store";
  return access.isGenericApp ? "generic" : "oneKind";
}

/** What the menus and live views of a customer are made for. */
export type MenuConfiguration =
  | "dg_monitoring"
  | "fuel_sensor"
  | "cell_tower_monitoring"
  | "compressor"
  | "electrical_machines"
  | "fleet_monitoring"
  | "tanker_monitoring"
  | "energy_meter"
  | "delivery_tracking"
  | "pollution_monitoring"
  | "environment_monitoring";

const ofThings: Partial<Record<AppKind, MenuConfiguration>> = {
  compressor: "compressor",
  pollution: "pollution_monitoring",
  environment: "environment_monitoring",
};
const ofTemplate: Record<number, MenuConfiguration> = {
  [TemplateId.cellTower]: "cell_tower_monitoring",
  [TemplateId.fuelTank]: "fuel_sensor",
};
const ofMachines: Partial<Record<AppKind, MenuConfiguration>> = {
  electrical: "electrical_machines",
  fleet: "fleet_monitoring",
  tanker: "tanker_monitoring",
  energy: "energy_meter",
  delivery: "delivery_tracking",
};

/** Some things decide whatever the template is; for the others the template comes first. */
export function configurationOf({
  application_id,
  get_app = "dg",
  template_id,
}: AccessState): MenuConfiguration {
  if (ofThings[get_app]) return ofThings[get_app];
  if (Number(application_id) === ApplicationCode.environmentMonitoring) return "environment_monitoring";
  return ofTemplate[Number(template_id)] ?? ofMachines[get_app] ?? "dg_monitoring";
}

/**
 * Partners who rent things out, or lend them for test drives, live in their orders: on a phone these take
 * the place of the customers, who are behind "More".
 */
export const livesInOrders = ({
  client_id,
  customer_type,
}: Pick<AccessState, "client_id" | "customer_type">) =>
  customer_type?.includes(CustomerType.rentalPartner) ||
  CustomerSpecificIds.testDriveVendors.some((id) => id === Number(client_id));

/** One customer has pages of its own for its sites. */
export const isMultiSite = ({ client_id }: AccessState) =>
  Number(client_id) === CustomerSpecificIds.multiSiteClient;

export const hasSiteDashboard = (access: AccessState) =>
  isMultiSite(access) && Boolean(access.enabled_features?.includes("AccessData:SiteDashboard"));

/** What the things of a customer with things of any kind mean for the landing page and the menu. */
export function genericFacts({ client_id, vendor_id, things_list }: AccessState) {
  const things = things_list?.things ?? [];
  const pagesOf = new Map(
    (things_list?.things_categories ?? []).map((category) => [category.id, category.pages]),
  );
  const isPellmora = Number(vendor_id) === CustomerSpecificIds.pellmoraVendor;
  const isOnMap = (category: number) =>
    pagesOf.get(category)?.map &&
    (!kindOf(category)?.role || (isPellmora && category === Category.aaqmsStation));

  return {
    singleThing: things.length === 1 && !kindOf(things[0]!.category)?.beginsOnMap,
    onMap:
      Number(client_id) !== CustomerSpecificIds.panelViewClient &&
      things.some(({ category }) => isOnMap(Number(category))),
    hasAssetDashboard: things.some(({ category }) => pagesOf.get(Number(category))?.assetDashboard),
  };
}
