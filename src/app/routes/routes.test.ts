import { describe, expect, test } from "vitest";
import type { AccessKey } from "@/data/access";
import { type ThingCategory, ThingCategoryId } from "@/data/records";
import { tileGroupsOf } from "@/reports/landing/tiles";
import { noAccess, type AccessState } from "../access/state";
import { buildMenus } from "../menus";
import { buildRoutes } from "./build";
import { matchHubPath } from "./hub-paths";
import { isServed, matchRoute } from "./route";

const pageAt = (access: Partial<AccessState>, path: string, windowWidth = 1440) =>
  matchRoute(buildRoutes({ ...noAccess, ...access }, { windowWidth }), path)?.route.key;

const generic = (categories: number[], more: Partial<AccessState> = {}): Partial<AccessState> => ({
  application_id: 16,
  client_id: 5,
  isGenericApp: true,
  things_list: {
    things: categories.map((category, id) => ({ id, category, name: "" })),
    things_categories: [
      { id: 67, name: "Vehicle", pages: { map: {} } },
      { id: 86, name: "Flow Meter", pages: { map: {}, assetDashboard: {} } },
      { id: 22, name: "AAQMS", pages: { map: {} } },
      { id: 79, name: "Energy Meter", pages: { map: false } },
      { id: 18, name: "DG Set", pages: { map: {} } },
    ] satisfies ThingCategory[],
  },
  ...more,
});

describe("landing page of things of any kind", () => {
  test.each([
    ["a single flow meter", generic([86]), 1440, "GenericDetailedView"],
    ["a single generator, which is on the map, too", generic([18]), 1440, "GenericDetailedView"],
    ["a single vehicle has no detailed view to land on", generic([67]), 1440, "GenericMapView"],
    ["meters without a place on the map", generic([79, 79]), 1440, "GenericPanelView"],
    ["the same on a phone", generic([79, 79]), 576, "GenericMapView"],
    ["a meter and a vehicle, which has its place there", generic([79, 67]), 1440, "GenericMapView"],
    ["air-quality stations", generic([22, 22]), 1440, "GenericPanelView"],
    [
      "air-quality stations of the Pellmora brand",
      generic([22, 22], { vendor_id: 1819 }),
      1440,
      "GenericMapView",
    ],
    ["vehicles of client 2156", generic([67, 67], { client_id: 2156 }), 1440, "GenericPanelView"],
  ])("%s", (_name, access, windowWidth, page) => {
    expect(pageAt(access, "/", windowWidth)).toBe(page);
    expect(pageAt(access, "/dg-monitoring/generic/", windowWidth)).toBe(page);
  });
});

test.each([
  ["/", "ServiceModule"],
  ["/dg-monitoring/map-view", "ServiceModule"],
  ["/environment-monitoring", "ServiceModule"],
  // Notifications lead to the thing's map where there is one.
  ["/map-view", undefined],
])(
  "who only carries out work orders is led to them by the sign-in, and by no notification: %s",
  (path, page) => expect(pageAt(generic([67], { logged_in_user_role_type: 6 }), path)).toBe(page),
);

describe("one address, several candidates: the order decides", () => {
  const partner = { application_id: 17, client_id: 1100 };
  test.each([
    [
      "a partner report below the reports section",
      partner,
      "/iot-platform/reports/dg-status-report",
      "DgStatusReport",
    ],
    [
      "one that only the owner has",
      partner,
      "/iot-platform/reports/fuel-delivery-report",
      "NewReportTemplates",
    ],
    [
      "any other address below it",
      partner,
      "/iot-platform/reports/fleet/daily-reports",
      "NewReportTemplates",
    ],
    [
      "a customer's territories",
      partner,
      "/iot-platform/customer-management/7/territory/view",
      "TerritoryPage",
    ],
    [
      "a customer's device health",
      partner,
      "/iot-platform/customer-management/7/applications/16/devices/3/health",
      "CustomerManagement",
    ],
    [
      "a customer's device calibration",
      partner,
      "/iot-platform/customer-management/7/applications/16/devices/3/calibration",
      "CustomerManagement",
    ],
    ["a live view in the hub", partner, "/iot-platform/dg-monitoring/oem-reports/trips", "DgInIotPages"],
    ["the landing map before the filtered one", generic([67, 67]), "/map-view", "GenericMapView"],
    ["the other of the two views", generic([67, 67]), "/panel-view", "QueryStringInUrlGeneric"],
    [
      "calibration inside the workflow page",
      generic([22], { enabled_features: ["Workflow:Workflow", "RemoteCalibration:RemoteCalibration"] }),
      "/workflow/calibration",
      "WorkFlow",
    ],
    [
      "calibration on its own",
      generic([22], { enabled_features: ["RemoteCalibration:RemoteCalibration"] }),
      "/workflow/calibration",
      "RemoteCalibration",
    ],
    [
      "no calibration without its feature",
      generic([22], { enabled_features: ["Workflow:Workflow"] }),
      "/workflow/calibration",
      undefined,
    ],
    ["no compliance without its feature", generic([22]), "/workflow/compliance", undefined],
    ["no DDS without its feature", generic([22]), "/dds", undefined],
    ["DDS with its feature", generic([22], { enabled_features: ["DDS:DDS"] }), "/dds", "DDS"],
    ["the asset dashboard of flow meters", generic([67, 86]), "/asset-dashboard", "GenericAssetDashboard"],
    ["no asset dashboard for vehicles", generic([67, 67]), "/asset-dashboard", undefined],
    [
      "all reports, where the plan names none",
      generic([67, 67], { plan_description: { dashboard: true } }),
      "/reports/fleet/daily-reports",
      "FleetDailyReports",
    ],
    ["panel view of client 1381", { application_id: 16, client_id: 1381 }, "/panel-view", "SitePanelView"],
    [
      "panel view of any other client",
      { application_id: 16, client_id: 5, template_id: 24 },
      "/panel-view",
      "GeneratorPanelView",
    ],
  ] as [string, Partial<AccessState>, string, string][])("%s", (_name, access, path, page) => {
    expect(pageAt(access, path)).toBe(page);
  });
});

describe("an address opens only what the customer's plan and features have", () => {
  const customer: Partial<AccessState> = {
    application_id: 16,
    client_id: 5,
    template_id: 17,
    enabled_features: ["View:View"],
    plan_description: { reports: { fault_report: true }, dashboard: true, alert_management: true },
  };
  test.each<[string, string | undefined]>([
    ["/", "GeneratorDashboard"],
    ["/panel-view", undefined],
    ["/dg-monitoring/detailed-view", undefined],
    ["/real-time", undefined],
    ["/trip-view/trips", undefined],
    ["/things", undefined],
    ["/things/add", undefined],
    ["/customers/5/applications/16/things/9/thing-details", undefined],
    ["/customers/5/applications/16/things/9/configuration/general", undefined],
    ["/alerts", "RuleManagement"],
    ["/user-notifications", undefined],
    ["/user-management/users/view", undefined],
    ["/user-management/territory/view", undefined],
    ["/work-orders", undefined],
    ["/rental-summary", undefined],
    ["/reports/fault-reports", "FaultReports"],
    ["/reports/dg-run-reports", undefined],
    ["/reports/fuel-fill-drain", "FuelFillDrainReport"],
  ])("%s", (path, page) => expect(pageAt(customer, path)).toBe(page));

  test("a plan with users has their page", () => {
    const plan_description = { user_management: true };
    expect(pageAt({ ...customer, plan_description }, "/user-management/users/view")).toBe("UsersManagement");
  });

  test("a plan without reports has none of their pages", () => {
    const plan_description = { ...customer.plan_description, reports: false as const };
    for (const access of [{ ...customer, plan_description }, generic([67, 67], { plan_description })]) {
      expect(pageAt(access, "/reports")).toBeUndefined();
      expect(pageAt(access, "/reports/fuel-fill-drain")).toBeUndefined();
    }
  });
});

test.each<[string, string | undefined, string | undefined]>([
  ["dg-monitoring/real-time", undefined, "DgInIotPages"],
  ["dg-monitoring/reports/fault-reports", "DgInIotPages", "DgInIotPages"],
  ["dg-monitoring/oem-reports/trips", "DgInIotPages", "DgInIotPages"],
  ["trip-view/trips", undefined, undefined],
  ["alerts-management", undefined, "IotRuleManagement"],
  ["rental-orders", undefined, undefined],
  ["dashboard", undefined, undefined],
  ["work-orders", undefined, undefined],
  ["partner-reports/data-availability-report", undefined, "DataAvailabilityReport"],
])("%s opens to partners only with its feature", (path, without, withIt) => {
  const keys: AccessKey[] = [
    "AccessThingData:AccessThingData",
    "AlertManagement:AlertManagement",
    "Reports:DataAvailability",
  ];
  const shown = [[], [...keys]].map((enabled_features) =>
    pageAt({ application_id: 17, client_id: 1100, enabled_features }, `/iot-platform/${path}`),
  );
  expect(shown).toEqual([without, withIt]);
});

test.each<[string, string[]]>([
  [
    "CustomerManagement",
    [
      "customer-management",
      "customer-management/contacts/new",
      "customer-management/customer-group/3/details/view",
      "customer-management/7/details/view",
      "customer-management/7/details/contact/edit",
      "customer-management/7/applications/add",
      "customer-management/7/things",
      "customer-management/7/applications/16/users/view",
      "customer-management/7/applications/16/users/add",
      "customer-management/7/applications/16/users/9/edit",
      "customer-management/7/applications/16/roles/add",
      "customer-management/7/applications/16/roles/3/edit",
      "customer-management/7/applications/16/user-groups/add",
      "customer-management/7/applications/16/things/list",
      "customer-management/7/applications/16/things/add",
      "customer-management/7/applications/16/things/9/configuration/general",
      "customer-management/7/applications/16/devices/list",
      "customer-management/7/applications/16/devices/3/debug",
      "customer-management/7/applications/16/devices/3/calibration/add",
      "customer-management/7/things/9/devices/3/debug",
      "customer-management/7/rental-assets/9/devices/3/debug",
      "customer-management/7/applications/17/rental-assets/add",
      "customer-management/7/applications/17/rental-assets/9/configuration/general",
    ],
  ],
  [
    "OrdersList",
    [
      "rental-orders",
      "rental-orders/4/details",
      "rental-orders/4/edit",
      "rental-orders/4/doc-verification",
      "rental-orders/4/asset-assign",
    ],
  ],
  ["AssetList", ["rental-assets", "rental-assets/9/devices/3/debug"]],
  ["AlertsSubscriptionCustomers", ["partner-reports/alert-delivery-report"]],
  ["DgStatusReport", ["partner-reports/dg-status-report", "reports/dg-status-report"]],
  ["AssetAdd", ["rental-assets/add"]],
  ["AssetConfiguration", ["customers/5/applications/17/rental-assets/9/configuration/general"]],
  ["ThingQuickAdd", ["things/quick-add"]],
  [
    "FirmwareManagement",
    [
      "firmware-management",
      "firmware-management/2",
      "firmware-management/2/upload",
      "firmware-management/2/1.4.0/bugs",
    ],
  ],
  [
    "ProductInventory",
    [
      "hardware-production/production-inventory/circuits",
      "hardware-production/production-inventory/circuits/details/circuit/7",
      "production-inventory/products/details/product/7",
      "production-inventory/products/test/product/3/7",
      "production-inventory/products/log/product/7",
    ],
  ],
])("partners and staff reach %s at the addresses of all that it opens", (page, paths) => {
  const partner = {
    application_id: 17,
    client_id: 1100,
    enabled_features: ["ThingsRental:ThingsRental"] satisfies AccessKey[],
  };
  const opened = paths.map((path) => [
    path,
    pageAt(partner, `/iot-platform/${path}`),
    pageAt({ application_id: 12 }, `/kelvra-x/${path}`),
  ]);
  expect(opened).toEqual(paths.map((path) => [path, page, page]));
});

test.each<[string, string, Partial<AccessState>]>([
  ["customers with things of any kind", "", generic([67, 67])],
  ["customers with generators", "", { application_id: 16, client_id: 5, template_id: 17 }],
  ["partners", "/iot-platform", { application_id: 17, client_id: 1100 }],
  ["staff", "/kelvra-x", { application_id: 12 }],
])("%s reach all that the lists of users, things, devices and alerts open", (_name, place, access) => {
  const pages = {
    "/user-management/users/view": "UsersManagement",
    "/user-management/users/add": "UsersManagement",
    "/user-management/users/9/view": "UsersManagement",
    "/user-management/users/9/edit": "UsersManagement",
    "/user-management/roles/view": "UsersManagement",
    "/user-management/roles/add": "UsersManagement",
    "/user-management/roles/3/edit": "UsersManagement",
    "/user-management/territory/view": "TerritoryPage",
    "/things/add": "ThingAdd",
    "/customer/7/things/add": "ThingAdd",
    "/things/9/devices/3/debug": "ThingList",
    "/customers/5/applications/16/things/9/configuration/general": "ThingConfigure",
    "/devices/assigned/3/debug": "AssignedDevice",
    "/devices/unassigned/3/edit": "UnassignedDevice",
    "/devices/unassigned/3/debug": "UnassignedDevice",
    "/devices/unassigned/3/configuration": "DeviceConfiguration",
    "/devices/unassigned/3/communication": "DeviceCommunication",
    "/devices/unassigned/3/custom-command": "DeviceCustomCommand",
    "/devices/unassigned/3/calibration": "DeviceCalibration",
    "/devices/unassigned/3/calibration/add": "DeviceCalibration",
    "/devices/unassigned/3/health": "DeviceHealth",
    "/devices/assigned/3/configuration": "DeviceConfiguration",
    "/devices/assigned/3/communication": "DeviceCommunication",
    "/devices/assigned/3/custom-command": "DeviceCustomCommand",
    "/devices/assigned/3/calibration": "DeviceCalibration",
    "/devices/assigned/3/calibration/add": "DeviceCalibration",
    "/devices/assigned/3/health": "DeviceHealth",
    // The latest alerts beside a dashboard lead there.
    "/notifications": "UserFullNotification",
  };
  const opened = Object.keys(pages).map((path) => [path, pageAt(access, place + path)]);
  expect(Object.fromEntries(opened)).toEqual(pages);
});

const everything: AccessKey[] = ["ThingsRental:ThingsRental", "ServiceManagement:ServiceManagement"];
const ofGenerators = { application_id: 16, client_id: 5, template_id: 17, enabled_features: everything };
const inSites = { client_id: 1381, enabled_features: everything };

test.each<[string, Partial<AccessState>, Record<string, string | undefined>]>([
  [
    "generators",
    ofGenerators,
    {
      "/rental-summary": "RentalSummary",
      "/rental-summary/order/4/thing/9/run-details": "RentalOrderRunDetails",
      "/work-orders/4/details": "ServiceModule",
      "/warehouse-view": undefined,
    },
  ],
  [
    "deliveries",
    { ...ofGenerators, get_app: "delivery" },
    { "/dashboard/12/details": "DeliveryTrackingDashboard" },
  ],
  [
    "generators at several sites",
    { ...ofGenerators, ...inSites },
    { "/": "SiteDashboard", "/panel-view": "SitePanelView", "/warehouse-view": "SiteWarehouseView" },
  ],
  [
    "things of any kind at several sites",
    generic([67, 67], inSites),
    { "/site-panel-view": "SitePanelView", "/warehouse-view": "SiteWarehouseView" },
  ],
  [
    "things of any kind at one",
    generic([67, 67], { enabled_features: everything }),
    {
      "/site-panel-view": undefined,
      "/warehouse-view": undefined,
      "/work-orders/4/details": "ServiceModule",
      "/trip-view/trips": "TripView",
      "/trip-view/daily": "TripView",
      "/detailed-view": "GenericDetailedView",
      "/real-time": "GenericRealTime",
      "/reports/fleet/trip-reports/details": "FleetTripDetails",
      "/reports/tanker-truck/trip-reports/details": "TankerTruckTripDetails",
    },
  ],
  [
    "workflows",
    generic([22], { enabled_features: ["Workflow:Workflow", "RemoteCalibration:RemoteCalibration"] }),
    {
      "/workflow/compliance/add": "WorkFlow",
      "/workflow/compliance/details": "WorkFlow",
      "/workflow/calibration/details": "WorkFlow",
    },
  ],
])(
  "customers with %s open a single order, delivery, site, day or workflow, also from the hub",
  (_name, access, pages) => {
    const opened = (place: string) =>
      Object.fromEntries(Object.keys(pages).map((path) => [path, pageAt(access, place + path)]));
    expect([opened(""), opened("/dg-monitoring")]).toEqual([pages, pages]);
  },
);

test("every report that is offered has a page of its own, for customers as for partners who look at them", () => {
  const categories = new Set<number>(Object.values(ThingCategoryId));
  const offered = tileGroupsOf({ categories, sendsMessages: true }).flatMap(({ tiles }) =>
    tiles.map(({ page }) => `/reports/${page}`),
  );
  const hub = "/iot-platform/dg-monitoring";
  for (const pageOf of [
    (path: string) => pageAt(generic([67, 67]), path),
    (path: string) => pageAt(ofGenerators, path),
    (path: string) => matchHubPath(hub, hub + path)?.route.key,
  ]) {
    const pages = offered.map(pageOf);
    expect(offered.filter((_, place) => !pages[place])).toEqual([]);
    expect(new Set(pages).size).toBe(offered.length);
  }
});

test("a partner's own reports, its trips and its alert usage open among the views of its customers, too", () => {
  const pageAtHub = (path: string) =>
    matchHubPath("/iot-platform/dg-monitoring", `/iot-platform/dg-monitoring/oem-reports${path}`)?.route.key;
  expect(["", "/trips", "/alert-delivery-report", "/nowhere"].map(pageAtHub)).toEqual([
    "PartnerReportTemplates",
    "TripView",
    "AlertsSubscriptionCustomers",
    undefined,
  ]);
});

test.each([
  ["rents machines out", [1, 4], "MachineInforeport"],
  ["does not", [1], undefined],
])("the machine report of a partner who %s", (_name, customer_type, page) => {
  const partner = { application_id: 17, client_id: 1100, customer_type };
  expect(pageAt(partner, "/iot-platform/partner-reports/machine-info-report")).toBe(page);
});

test.each([
  ["vehicles", generic([67, 67])],
  ["generators", { application_id: 16, client_id: 5, template_id: 17 }],
])("customers with %s open work orders only with their feature", (_name, customer) => {
  const pageWith = (...enabled_features: AccessKey[]) =>
    pageAt({ ...customer, enabled_features }, "/work-orders");
  expect(pageWith()).toBeUndefined();
  expect(pageWith("ServiceManagement:ServiceManagement")).toBe("ServiceModule");
});

test.each<[string, AccessKey[], string, string]>([
  ["its own business", ["Dashboard:Dashboard"], "Dashboard", "DashboardClubbed"],
  ["its customers' machines", ["AccessThingData:AccessThingData"], "CustomerManagement", "DashboardClubbed"],
  [
    "its orders beside all others",
    ["ThingsRental:ThingsRental", "Dashboard:Dashboard", "AccessThingData:AccessThingData"],
    "RentalDashboard",
    "DashboardClubbed",
  ],
])("a partner who sees the figures of %s begins with them where they have a page", (...row) => {
  const [, enabled_features, ...pages] = row;
  const access = { application_id: 17, client_id: 1100, enabled_features };
  expect([1440, 390].map((width) => pageAt(access, "/iot-platform", width))).toEqual(pages);
});

test.each<[string, Partial<AccessState>, object]>([
  [
    "a customer with schedules",
    { logged_in_user_client_id: 5, enabled_features: ["Reports:Scheduled"] },
    { isScheduledReport: true, application_name: undefined },
  ],
  [
    "a partner who looks at the customer",
    { logged_in_user_client_id: 1100, enabled_features: ["View:View"] },
    { isScheduledReport: false, application_name: "dg-monitoring" },
  ],
])("what the reports know of %s", (_name, facts, props) => {
  const plan_description = { reports: { fault_report: true } };
  const customer = { application_id: 16, client_id: 5, template_id: 17, plan_description, ...facts };
  for (const access of [customer, generic([67, 67], { plan_description, ...facts })]) {
    const routes = buildRoutes({ ...noAccess, ...access }, { windowWidth: 1440 });
    expect(matchRoute(routes, "/reports/fault-reports")?.route.props).toMatchObject({
      ...{ type: "custom", data_api: ["data"], report_disabled_cats: [44, 85] },
      ...props,
    });
  }
});

test("pages of one kind of things go by the customer's plan only in the template for generators", () => {
  const plan_description = { dashboard: true, detailed_view: true };
  const planAt = (template_id: number) => {
    const access = { ...noAccess, application_id: 16, client_id: 5, template_id, plan_description };
    return matchRoute(buildRoutes(access), "/detailed-view")?.route.props;
  };
  expect([planAt(17), planAt(24)]).toEqual([{ plan_description }, { plan_description: undefined }]);
});

test.each<[string, Partial<AccessState>, Record<string, string>]>([
  ["vehicles", { get_app: "fleet" }, { "/": "FleetMapView", "/map-view": "FleetMapView" }],
  [
    "tankers",
    { get_app: "tanker" },
    { "/": "VehicleTrackingMapView", "/map-view": "VehicleTrackingMapView" },
  ],
  [
    "energy meters",
    { get_app: "energy" },
    { "/": "MultiChannelEnergyMapView", "/map-view": "MultiChannelEnergyMapView" },
  ],
  [
    "electrical machines",
    { get_app: "electrical" },
    { "/": "EnergyMeterMapView", "/map-view": "EnergyMeterMapView", "/real-time": "MainsRealTimeView" },
  ],
  [
    "compressors",
    { get_app: "compressor" },
    {
      "/": "CompressorDashboard",
      "/dashboard": "CompressorDashboard",
      "/map-view": "GeneratorMapView",
      "/detailed-view": "CompressorDetailedView",
    },
  ],
  [
    "deliveries",
    { get_app: "delivery" },
    { "/": "DeliveryTrackingDashboard", "/dashboard": "DeliveryTrackingDashboard" },
  ],
  [
    "generators of the variant set",
    { template_id: 24 },
    {
      "/": "DashboardTemplate24",
      "/dashboard": "DashboardTemplate24",
      "/detailed-view": "DetailedViewTemplate24",
      "/real-time": "RealTimeViewTemplate24",
    },
  ],
])("a customer with %s begins with the first of their views, and has the others", (_name, facts, pages) => {
  const paths = ["/", "/dashboard", "/map-view", "/detailed-view", "/real-time"];
  const access = { application_id: 16, client_id: 5, template_id: 17, ...facts };
  expect(Object.fromEntries(paths.map((path) => [path, pageAt(access, path)]))).toEqual(pages);
});

test("riders have the pages of the store alone", () => {
  const routes = buildRoutes({ ...noAccess, ...generic([67]) }, { isRentalStore: true });
  const places = ["home", "bookings", "bookings/details", "account", "account/edit/name", "help"];
  expect(places.map((place) => matchRoute(routes, `/store/${place}`)?.route.key)).toEqual([
    "Home",
    "Bookings",
    "Bookings",
    "AccountDetails",
    "AccountDetails",
    "HelpDesk",
  ]);
  expect([isServed(routes, "/map-view"), isServed(routes, "/things")]).toEqual([false, false]);
});

test("air-quality customers have their own dashboard, also before their first station", () => {
  const access = { application_id: 6, client_id: 5, app_name: "environment-monitoring" };
  expect(pageAt(access, "/environment-monitoring")).toBe("EnvironmentDashboard");
  expect(pageAt(access, "/environment-monitoring/user-notifications")).toBe("UserFullNotification");
});

test("a thing's details stand beside the list where there is room", () => {
  const path = "/customers/5/applications/16/things/9/thing-details";
  const access = generic([67, 67]);
  expect([577, 576].map((width) => pageAt(access, path, width))).toEqual(["ThingList", "ThingDetails"]);
});

test("a page learns what its address says", () => {
  const routes = buildRoutes({ ...noAccess, application_id: 12 });
  expect(matchRoute(routes, "/kelvra-x/dg-monitoring/map-view/")?.match).toMatchObject({
    url: "/kelvra-x/dg-monitoring/map-view",
    params: { page_name: "map-view" },
  });
});

test("an address that no page has is not served, a query does not matter", () => {
  const routes = buildRoutes({ ...noAccess, application_id: 12 });
  expect(isServed(routes, "/kelvra-x/things?search=pump")).toBe(true);
  expect(isServed(routes, "/kelvra-x/production-inventory/projects/")).toBe(false);
  expect(isServed(routes, "/iot-platform/things")).toBe(false);
  // Of the customers' machines there are only the views that have a page.
  const views = ["real-time", "nowhere"].map((view) => isServed(routes, `/kelvra-x/dg-monitoring/${view}`));
  expect(views).toEqual([true, false]);
});

test.each<[string, Partial<AccessState>, string[]]>([
  [
    "a partner with everything",
    {
      application_id: 17,
      client_id: 1100,
      customer_type: [4],
      customer_access: "*",
      is_iot_enabled: true,
      availableThingCats: [18, 67],
      enabled_features: [
        "ThingsRental:ThingsRental",
        "Dashboard:Dashboard",
        "AccessThingData:AccessThingData",
        "InventoryManagement:InventoryManagement",
        "DeviceManagement:DeviceManagement",
        "ThingManagement:ThingManagement",
        "FirmwareManagement:FirmwareManagement",
        "AlertManagement:AlertManagement",
        "ServiceManagement:ServiceManagement",
      ],
    },
    [
      "RentalDashboard",
      "Dashboard",
      "DgInIotPages",
      "OrdersList",
      "AssetList",
      "RentalInventory",
      "CustomerManagement",
      "NewReportTemplates",
      "AssignedDevice",
      "ThingList",
      "FirmwareManagement",
      "IotRuleManagement",
      "UsersManagement",
      "ChangeLogView",
      "UserFullNotification",
      "ServiceModule",
      "SubscriptionList",
      "BillingManagement",
    ],
  ],
  [
    "the owner's staff",
    { application_id: 12, client_id: 1, customer_access: "*" },
    [
      "Dashboard",
      "DgInIotPages",
      "TripView",
      "CustomerManagement",
      "NewReportTemplates",
      "AssignedDevice",
      "ThingList",
      "FirmwareManagement",
      "ProductInventory",
      "UsersManagement",
      "ChangeLogView",
      "UserFullNotification",
      "ServiceModule",
      "SubscriptionList",
    ],
  ],
])("the menu of %s leads to these pages", (_name, access, pages) => {
  const { menu_items } = buildMenus({ ...noAccess, ...access }).head_side_object_data.header_component.sider;
  const links = menu_items.flatMap(
    ({ url, submenu_items }) => submenu_items?.map((line) => line.url) ?? [url],
  );
  expect([...new Set(links.map((url) => pageAt(access, url)))]).toEqual(pages);
});
