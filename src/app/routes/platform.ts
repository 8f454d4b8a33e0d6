import { CustomerType, RoleType, viewDataAccess, viewerOf } from "@/data/access";
import { isPhone } from "@/data/screen";
import type { AccessState } from "../access/state";
import { below, managementPaths, tableBelow } from "./paths";
import { routesOf, type PageRoute, type PathTable } from "./route";

const customer = "/customer-management/:customer_id";
const ofApplication = `${customer}/applications/:application_id`;

/** Customer management keeps its drawers, tabs and forms in the path. */
const customerPaths = [
  "/customer-management",
  "/customer-management/contacts/new",
  "/customer-management/customer-group/add",
  "/customer-management/customer-group/:customer_id/details/:mode",
  "/customer-management/:tab",
  `${customer}/details/:mode`,
  `${customer}/details/:section/edit`,
  `${customer}/applications/:mode`,
  `${customer}/applications/:app_id/users/:mode`,
  `${customer}/applications/:app_id/users/:user_id/:mode`,
  `${customer}/applications/:app_id/roles/:mode`,
  `${customer}/applications/:app_id/roles/:role_id/:mode`,
  `${customer}/applications/:app_id/user-groups/:mode`,
  `${ofApplication}/things/:mode`,
  `${ofApplication}/things/:thing_id/configuration/:section`,
  `${ofApplication}/devices/list`,
  `${ofApplication}/devices/:station_id/configuration`,
  `${ofApplication}/devices/:device_id/:tab`,
  `${ofApplication}/devices/:device_id/:tab/:form`,
  `${customer}/things/:thing_id/devices/:device_id/debug`,
  `${ofApplication}/rental-assets/:mode`,
  `${ofApplication}/rental-assets/:thing_id/configuration/:section`,
  `${customer}/rental-assets/:thing_id/devices/:device_id/debug`,
  `${customer}/:tab`,
];

const productionFolders = ["", "/circuits", "/composites", "/products", "/sensors"].flatMap((folder) => [
  `/production-inventory${folder}`,
  `/hardware-production/production-inventory${folder}`,
]);
const productionPaths = [
  "",
  "/details/:entity_type/:entity_id",
  "/test/:entity_type/:version_id/:entity_id",
  "/log/:entity_type/:entity_id",
];

const partnerReport = (key: string) => [`/partner-reports/${key}`, `/reports/${key}`];

/** The platform's pages below the path of its application. */
const platformPaths = {
  Dashboard: ["/dashboard"],
  DashboardClubbed: ["/iot-dashboard", "/rent-dashboard", "/application-dashboard"],
  RentalDashboard: ["/order-dashboard"],
  OrdersList: [
    "/rental-orders",
    "/rental-orders/:order_id/details",
    "/rental-orders/:order_id/edit",
    "/rental-orders/:order_id/doc-verification",
    "/rental-orders/:order_id/asset-assign",
  ],
  RentalInventory: ["/rental-inventory"],
  AssetAdd: ["/rental-assets/add"],
  AssetConfiguration: [
    "/customers/:customer_id/applications/:application_id/rental-assets/:thing_id/configuration/:section",
  ],
  AssetList: ["/rental-assets", "/rental-assets/:thing_id/devices/:device_id/debug"],
  ThingQuickAdd: ["/things/quick-add"],
  ...managementPaths,
  TerritoryPage: [...managementPaths.TerritoryPage, `${customer}/territory/view`],
  CustomerManagement: customerPaths,
  IotRuleManagement: ["/alerts-management"],
  ChangeLogView: ["/change-logs"],
  SubscriptionList: ["/subscriptions"],
  BillingManagement: ["/billing-management"],
  FirmwareManagement: [
    "/firmware-management",
    "/firmware-management/:device_type",
    "/firmware-management/:device_type/upload",
    "/firmware-management/:device_type/:version/:kind",
  ],
  ProductInventory: below(productionFolders, productionPaths),
  MorePage: ["/more"],
  MachineInforeport: partnerReport("machine-info-report"),
  AlertsSubscriptionCustomers: partnerReport("alert-delivery-report"),
  FuelDeliveryReport: partnerReport("fuel-delivery-report"),
  DataAvailabilityReport: partnerReport("data-availability-report"),
  DgStatusReport: partnerReport("dg-status-report"),
  NewReportTemplates: ["/reports"],
  DgInIotPages: ["/dg-monitoring/:page_name", "/dg-monitoring"],
} satisfies PathTable;

type PlatformTable = Record<keyof typeof platformPaths, string[]>;

function ownerTable(windowWidth: number): PlatformTable {
  const table: PlatformTable = tableBelow(["/kelvra-x"], platformPaths);
  const landing = isPhone(windowWidth) ? "DashboardClubbed" : "Dashboard";
  table[landing] = ["/", "/kelvra-x", ...table[landing]];
  return table;
}

function partnerTable(access: AccessState, windowWidth: number): PlatformTable {
  const features = access.enabled_features ?? [];
  const rents = features.includes("ThingsRental:ThingsRental");
  const hasDashboard = features.includes("Dashboard:Dashboard");
  const seesData = viewDataAccess(access);
  const table: PlatformTable = tableBelow(["/iot-platform"], {
    ...platformPaths,
    // The other pages know by themselves who may see them.
    ...(!hasDashboard && { Dashboard: [] }),
    ...(!rents && { OrdersList: [], AssetAdd: [], AssetConfiguration: [] }),
    ...(!features.includes("AlertManagement:AlertManagement") && { IotRuleManagement: [] }),
    ...(!features.includes("ServiceManagement:ServiceManagement") && { ServiceModule: [] }),
    ...(!(seesData && features.includes("AccessThingData:TripView")) && { TripView: [] }),
    // For the platform's owner.
    FuelDeliveryReport: [],
    ...(!features.includes("Reports:DataAvailability") && { DataAvailabilityReport: [] }),
    ...(!access.customer_type?.includes(CustomerType.rentalPartner) && { MachineInforeport: [] }),
    ...(!seesData && { DgInIotPages: ["/dg-monitoring/reports", "/dg-monitoring/oem-reports"] }),
  });

  let landing: keyof PlatformTable = "CustomerManagement";
  if (rents || hasDashboard || seesData) {
    if (isPhone(windowWidth)) landing = "DashboardClubbed";
    else if (rents) landing = "RentalDashboard";
    else if (hasDashboard) landing = "Dashboard";
  }
  table[landing].push("/", "/iot-platform");
  if (isSalesRepresentative(access) && rents) table.OrdersList.push("/", "/iot-platform");
  return table;
}

const isSalesRepresentative = (access: AccessState) =>
  Number(access.logged_in_user_role_type) === RoleType.salesRepresentative;

/** The pages of the platform's owner and of its partners. */
export function buildPlatformRoutes(access: AccessState, windowWidth: number): PageRoute[] {
  const isOwner = viewerOf(access).side === "owner";
  const table = isOwner ? ownerTable(windowWidth) : partnerTable(access, windowWidth);
  return routesOf(table, {
    windowWidth,
    prefixKeys: ["DgInIotPages", "NewReportTemplates"],
    only: isSalesRepresentative(access) ? "OrdersList" : undefined,
  });
}
