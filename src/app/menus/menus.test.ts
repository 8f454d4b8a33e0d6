import { describe, expect, test } from "vitest";
import { defaultDgPlanDescription, type AccessKey, type MenuEntry } from "@/data/access";
import { noAccess, type AccessState } from "../access/state";
import { buildMenus } from "./build";

const customer: AccessState = {
  ...noAccess,
  application_id: 16,
  client_id: 5,
  logged_in_user_client_id: 5,
  template_id: 17,
  plan_description: defaultDgPlanDescription,
  enabled_features: ["ServiceManagement:ServiceManagement"],
};
const generic: AccessState = {
  ...customer,
  isGenericApp: true,
  things_list: {
    things: [67, 67].map((category, id) => ({ id, category, name: "" })),
    things_categories: [{ id: 67, name: "Vehicle", pages: { map: {} } }],
  },
};
/** Has things of these categories, of which vehicles are on the map and meters are not. */
const withMeters = (...categories: number[]): AccessState => ({
  ...generic,
  things_list: {
    things: categories.map((category, id) => ({ id, category, name: "" })),
    things_categories: [
      { id: 67, name: "Vehicle", pages: { map: {} } },
      { id: 79, name: "Energy Meter", pages: { map: false } },
    ],
  },
});
const partner: AccessState = {
  ...noAccess,
  application_id: 17,
  client_id: 1100,
  customer_type: [4],
  is_iot_enabled: true,
  availableThingCats: [18],
  enabled_features: ["ThingsRental:ThingsRental"],
};

const entriesOf = (access: AccessState) => {
  const { sider, mobile_menu } = buildMenus(access).head_side_object_data.header_component;
  return { side: sider.menu_items, phone: mobile_menu };
};
const linkTo = (access: AccessState, key: string) =>
  entriesOf(access).side.find((entry) => entry.key === key)?.url;

test.each([
  ["view", generic, "map-view", "/dg-monitoring/generic/map-view"],
  ["work orders", generic, "work-orders", "/dg-monitoring/work-orders"],
  ["generators", customer, "dashboard", "/dg-monitoring/dashboard/?type=all_things"],
])("a partner finds a customer's %s at an address of their own", (_name, access, key, url) => {
  const visited = { ...access, logged_in_user_client_id: 1100 };
  expect(linkTo(visited, key)).toBe(url);
  // So are all others: at the root the partner has pages of its own.
  const { side, phone } = entriesOf(visited);
  expect([...side, ...phone].filter((entry) => !entry.url.startsWith("/dg-monitoring/"))).toEqual([]);
});

describe("features, plan and role decide what is offered", () => {
  const withFeatures = (access: AccessState, ...enabled_features: AccessKey[]) => ({
    ...access,
    enabled_features,
  });
  const withoutReports = { ...defaultDgPlanDescription, reports: false as const };
  test.each([
    ["no work orders without their feature", withFeatures(customer), "work-orders", undefined],
    ["nor at cell towers", { ...customer, template_id: 19 }, "work-orders", undefined],
    [
      "but for a compressor there",
      { ...customer, template_id: 19, get_app: "compressor" as const },
      "work-orders",
      "/dg-monitoring/work-orders",
    ],
    [
      "no reports without any in the plan",
      { ...generic, plan_description: withoutReports },
      "reports",
      undefined,
    ],
    [
      "no reports with an empty list of them in the plan",
      { ...generic, plan_description: { ...defaultDgPlanDescription, reports: {} } },
      "reports",
      undefined,
    ],
    [
      "nor any for generators without them",
      { ...customer, plan_description: withoutReports },
      "reports",
      undefined,
    ],
    [
      "nor any for generators with other pages, which are the same in every plan",
      { ...customer, template_id: 24, plan_description: { ...defaultDgPlanDescription, reports: {} } },
      "reports",
      undefined,
    ],
    [
      "what a customer has rented",
      withFeatures(customer, "ThingsRental:ThingsRental"),
      "rental-summary",
      "/rental-summary",
    ],
    [
      "reports for generators without a plan",
      { ...customer, plan_description: undefined },
      "reports",
      "/reports",
    ],
    [
      "no live values that the plan leaves out",
      { ...customer, plan_description: { ...defaultDgPlanDescription, realtime: false } },
      "real-time",
      undefined,
    ],
    [
      "compliance before calibration",
      withFeatures(generic, "Workflow:Workflow", "RemoteCalibration:RemoteCalibration"),
      "workflow",
      "/workflow/compliance",
    ],
    ["compliance alone", withFeatures(generic, "Workflow:Workflow"), "workflow", "/workflow/compliance"],
    [
      "calibration alone",
      withFeatures(generic, "RemoteCalibration:RemoteCalibration"),
      "workflow",
      "/workflow/calibration?page=1",
    ],
    [
      "the trips of vehicles with their feature",
      withFeatures({ ...customer, get_app: "fleet" }, "AccessThingData:TripView"),
      "trip-view",
      "/trip-view/trips",
    ],
    ["trips for two partners' customers", { ...generic, vendor_id: 1820 }, "trip-view", "/trip-view/trips"],
    [
      "trips for the customers of the second of these partners, also with another kind of vehicle",
      { ...withMeters(88, 88), vendor_id: 1074 },
      "trip-view",
      "/trip-view/trips",
    ],
    [
      "no trips for the customers of any other partner",
      { ...generic, vendor_id: 1100 },
      "trip-view",
      undefined,
    ],
    [
      "trips also where there are meters, too",
      { ...withMeters(79, 67), vendor_id: 1820 },
      "trip-view",
      "/trip-view/trips",
    ],
    ["a map where only some of the things are on it", withMeters(79, 67), "map-view", "/map-view"],
    ["no map where there are only meters, which are not on it", withMeters(79, 79), "map-view", undefined],
    ["a partner who only rents sees no data without the feature", partner, "dg-monitoring", undefined],
    ["a partner's only dashboard needs no submenu", partner, "dashboard", "/iot-platform/order-dashboard"],
    [
      "a partner's things, where its people may only list them",
      withFeatures(partner, "ThingManagement:ThingList"),
      "things",
      "/iot-platform/things",
    ],
    [
      "a partner's things, where its people may only add them",
      withFeatures(partner, "ThingManagement:ThingAdd"),
      "things",
      "/iot-platform/things",
    ],
    [
      "a partner's devices, where its people may only view them",
      withFeatures(partner, "DeviceManagement:View"),
      "devices",
      "/iot-platform/devices/assigned",
    ],
    [
      "billing for staff who may only see its templates",
      { ...partner, application_id: 12, customer_access: ["SubscriptionTemplateManagement:View"] },
      "Billing",
      "/kelvra-x/subscriptions",
    ],
    ["billing only for those who may see it", { ...partner, application_id: 12 }, "Billing", undefined],
  ] as [string, AccessState, string, string | undefined][])("%s", (_name, access, key, url) => {
    expect(linkTo(access, key)).toBe(url);
  });

  test("somebody who only carries out work orders sees nothing else", () => {
    const { side, phone } = entriesOf({ ...generic, logged_in_user_role_type: 6 });
    expect([...side, ...phone].map((entry) => entry.key)).toEqual(["work-orders", "work-orders"]);
  });
});

test.each<[string, Partial<AccessState>]>([
  ["fuel tanks", { template_id: 21 }],
  ["electrical machines", { get_app: "electrical" }],
  ["energy meters", { get_app: "energy" }],
  ["tankers", { get_app: "tanker" }],
])("a customer with %s finds the work orders in the menu and in the phone's bar", (_name, facts) => {
  const { side, phone } = entriesOf({ ...customer, ...facts });
  expect([side.at(-1)?.key, phone.at(-1)?.key]).toEqual(["work-orders", "work-orders"]);
});

test("the rental store keeps its own menu, whatever vehicles the rider has rented", () => {
  const menus = buildMenus(generic, true);
  expect(menus.app_name).toBe("rental-store");
  expect(
    menus.head_side_object_data.header_component.mobile_menu.map((entry) => [entry.page_name, entry.url]),
  ).toEqual([
    ["Home", "/store/home"],
    ["Rides", "/store/bookings"],
    ["Account", "/store/account"],
    ["Help", "/store/help"],
  ]);
});

test.each([
  ["a customer with generators", customer, "dg-monitoring"],
  ["a customer with vehicles", generic, "dg-monitoring"],
  [
    "a customer of the environment's application",
    { ...customer, application_id: 6 },
    "environment-monitoring",
  ],
  ["a partner", partner, "iot-platform"],
  ["the owner", { ...partner, application_id: 12 }, "kelvra-x"],
])("the pages of %s lead to addresses of their own application", (_name, access, app_name) => {
  expect(buildMenus(access).app_name).toBe(app_name);
});

test.each([
  ["the Pellmora brand", { isPellmora: true }, "./images/pellmora-logo.svg"],
  ["another partner", {}, "customer.png"],
  ["a partner, if it has no logo itself,", { client_logo: undefined, vendor_logo: "hire.png" }, "hire.png"],
])("the logo that a white-labelled customer of %s sees", (_name, facts, logo) => {
  const menus = buildMenus({ ...customer, is_white_label: true, client_logo: "customer.png", ...facts });
  expect(menus.head_side_object_data.header_component.sider.non_collapse_logo).toBe(logo);
});

test.each([
  ["a customer with generators", customer],
  ["a customer with vehicles", generic],
  ["a partner", partner],
])("the header of %s has its name, its logo and that of who serves it", (_name, access) => {
  const facts = {
    client_name: "Mills",
    client_logo: "mills.png",
    vendor_name: "Hire",
    vendor_logo: "hire.png",
  };
  expect(buildMenus({ ...access, ...facts }).head_side_object_data.header_component.header).toEqual({
    logo: "mills.png",
    vendor_logo: "hire.png",
    company_name: "Mills",
    change_pass_link: "/accounts/forgot",
    logout: true,
    preference: true,
  });
});

test.each([
  ["who rents machines out", {}, "rental-orders"],
  ["who lends cars for test drives", { client_id: 2325, customer_type: [1] }, "rental-orders"],
  ["who does neither", { customer_type: [1] }, "customer-management"],
])("the phone's bar of a partner %s", (_name, facts, key) => {
  expect(entriesOf({ ...partner, ...facts }).phone.map((entry) => entry.key)).toContain(key);
});

test.each<[string, AccessKey[], string | undefined, number?]>([
  ["its own business", ["Dashboard:Dashboard"], "/iot-platform/iot-dashboard"],
  ["its customers' machines", ["AccessThingData:AccessThingData"], "/iot-platform/application-dashboard"],
  ["its customers' vehicles, which have none", ["AccessThingData:AccessThingData"], undefined, 67],
  ["neither", [], undefined],
])("the dashboard on the phone of a partner who sees %s", (_name, enabled_features, url, category = 18) => {
  const facts = { customer_type: [2], availableThingCats: [category], enabled_features };
  const { phone } = entriesOf({ ...partner, ...facts });
  expect(phone.find(({ key }) => key === "dashboard")?.url).toBe(url);
});

test("a customer with a single meter is led to its details instead of a panel of all things", () => {
  const { side, phone } = entriesOf(withMeters(79));
  const pages = side.map(({ page_name, url }) => `${page_name}: ${url}`);
  expect(pages[0]).toBe("Detailed View: /detailed-view");
  expect(pages.join()).not.toContain("panel-view");
  // A phone finds it among its views, though the menu has no map.
  expect(phone.map(({ key }) => key)).toContain("map-view");
});

describe("every page of the menu, in its order", () => {
  const linesOf = (entries: MenuEntry[], place: string) =>
    entries.flatMap(({ page_name, url, submenu_items }) => [
      `${page_name}: ${url.replace(place, "")}`,
      ...(submenu_items ?? []).map((line) => `- ${line.name}: ${line.url.replace(place, "")}`),
    ]);
  test.each<[string, string, AccessState, string[], string[]]>([
    [
      "a customer with vehicles",
      "",
      generic,
      [
        "Map View: /map-view",
        "Panel View: /panel-view?view=panel",
        "Work Orders: /work-orders",
        "Reports: /reports",
        "Thing Management: /things",
        "Alert Management: /alerts",
        "User Management: /user-management/users/view",
        "Notifications: /user-notifications",
      ],
      ["Views: /map-view", "Reports: /reports", "More: /more"],
    ],
    [
      "a customer with vehicles and everything else",
      "",
      {
        ...generic,
        ...{ client_id: 1381, logged_in_user_client_id: 1381, vendor_id: 1820 },
        enabled_features: [
          ...["AccessData:SiteDashboard", "FuelManagement:FuelManagement", "DDS:DDS"],
          ...["Workflow:Workflow", "RemoteCalibration:RemoteCalibration"],
        ] as AccessKey[],
      },
      [
        "Dashboard: /dashboard",
        "Map View: /map-view",
        "Panel View: /panel-view?view=panel",
        "Trip View: /trip-view/trips",
        "Work Orders: /work-orders",
        "Work Flow: /workflow/compliance",
        "DDS: /dds",
        "Reports: /reports",
        "Thing Management: /things",
        "Alert Management: /alerts",
        "User Management: /user-management/users/view",
        "Notifications: /user-notifications",
      ],
      [
        "Dashboard: /dashboard",
        "Views: /map-view",
        "Work Flow: /workflow/compliance",
        "DDS: /dds",
        "Reports: /reports",
        "More: /more",
      ],
    ],
    [
      "a customer with generators",
      "",
      customer,
      [
        "Dashboard: /dashboard/?type=all_things",
        "Map View: /map-view",
        "Panel View: /panel-view",
        "Detailed View: /detailed-view",
        "Real Time: /real-time",
        "Reports: /reports",
        "Thing Management: /things",
        "Alert Management: /alerts",
        "User Management: /user-management/users/view",
        "Notifications: /user-notifications",
        "Work Orders: /dg-monitoring/work-orders",
      ],
      [
        "Dashboard: /dashboard/?type=all_things",
        "Map View: /map-view",
        "Panel View: /panel-view",
        "Reports: /reports",
        "Work Orders: /dg-monitoring/work-orders",
      ],
    ],
    [
      "a customer with a small plan",
      "",
      {
        ...customer,
        enabled_features: [],
        plan_description: { dashboard: true, user_management: true, reports: { fault_report: true } },
      },
      [
        "Dashboard: /dashboard/?type=all_things",
        "Map View: /map-view",
        "Reports: /reports",
        "User Management: /user-management/users/view",
      ],
      ["Dashboard: /dashboard/?type=all_things", "Map View: /map-view", "Reports: /reports"],
    ],
    [
      "a customer with a fleet",
      "",
      {
        ...customer,
        get_app: "fleet",
        enabled_features: ["AccessThingData:TripView", "ServiceManagement:ServiceManagement"],
      },
      [
        "Map View: /map-view",
        "Trip View: /trip-view/trips",
        "Reports: /reports",
        "Thing Management: /things",
        "Alert Management: /alerts",
        "User Management: /user-management/users/view",
        "Notifications: /user-notifications",
        "Work Orders: /dg-monitoring/work-orders",
      ],
      [
        "Map View: /map-view",
        "Trip View: /trip-view/trips",
        "Reports: /reports",
        "Work Orders: /dg-monitoring/work-orders",
      ],
    ],
    [
      "a customer of the air-quality application, which has no work orders",
      "",
      { ...customer, application_id: 6 },
      [
        "Dashboard: /dashboard",
        "Reports: /reports",
        "Thing Management: /things",
        "Alert Management: /alerts",
        "User Management: /user-management/users/view",
        "Notifications: /user-notifications",
      ],
      ["Dashboard: /dashboard", "Reports: /reports"],
    ],
    [
      "a partner's sales representative",
      "/iot-platform",
      {
        ...partner,
        ...{ logged_in_user_role_type: 7, customer_access: "*" },
        enabled_features: [
          "ThingsRental:ThingsRental",
          "Dashboard:Dashboard",
          "AccessThingData:AccessThingData",
        ],
      },
      ["Orders: /rental-orders"],
      ["Orders: /rental-orders"],
    ],
    [
      "a partner who only has customers",
      "/iot-platform",
      { ...partner, customer_type: [2], enabled_features: [], customer_access: [] },
      [
        "Customers: /customer-management/",
        "Reports: /reports",
        "Users: /user-management/users/view",
        "Audit: /change-logs",
        "Notifications: /user-notifications",
      ],
      ["Customers: /customer-management/", "Reports: /reports", "More: /more"],
    ],
    [
      "a partner whose customers have vehicles alone",
      "/iot-platform",
      {
        ...partner,
        customer_type: [2],
        customer_access: [],
        availableThingCats: [67],
        enabled_features: ["AccessThingData:AccessThingData", "AccessThingData:TripView"],
      },
      [
        "Views: ",
        "- Map View: /dg-monitoring/map-view",
        "- Panel View: /dg-monitoring/panel-view",
        "- Trip View: /dg-monitoring/trip-view",
        "Customers: /customer-management/",
        "Reports: /reports",
        "Users: /user-management/users/view",
        "Audit: /change-logs",
        "Notifications: /user-notifications",
      ],
      [
        "Views: /dg-monitoring/map-view",
        "Customers: /customer-management/",
        "Reports: /reports",
        "More: /more",
      ],
    ],
    [
      "a partner with everything",
      "/iot-platform",
      {
        ...partner,
        customer_access: "*",
        availableThingCats: [18, 67],
        enabled_features: [
          "ThingsRental:ThingsRental",
          "Dashboard:Dashboard",
          "AccessThingData:AccessThingData",
          "AccessThingData:TripView",
          "InventoryManagement:InventoryManagement",
          "DeviceManagement:DeviceManagement",
          "ThingManagement:ThingManagement",
          "FirmwareManagement:FirmwareManagement",
          "AlertManagement:AlertManagement",
          "ServiceManagement:ServiceManagement",
        ],
      },
      [
        "Dashboard: ",
        "- Order Dashboard: /order-dashboard",
        "- OEM Dashboard: /dashboard",
        "- Things Dashboard: /dg-monitoring/dashboard",
        "Views: ",
        "- Map View: /dg-monitoring/map-view",
        "- Real Time: /dg-monitoring/real-time",
        "- Detailed View: /dg-monitoring/detailed-view",
        "- Panel View: /dg-monitoring/panel-view",
        "- Asset Dashboard: /dg-monitoring/asset-dashboard",
        "- Trip View: /dg-monitoring/trip-view",
        "Orders: /rental-orders",
        "Rental Things: /rental-assets",
        "Inventory: /rental-inventory",
        "Customers: /customer-management/",
        "Reports: /reports",
        "Devices: /devices/assigned",
        "Things: /things",
        "Firmwares: /firmware-management/",
        "Alerts: /alerts-management",
        "Users: /user-management/users/view",
        "Audit: /change-logs",
        "Notifications: /user-notifications",
        "Services: /work-orders",
        "Billing: ",
        "- Subscriptions: /subscriptions",
        "- Invoices: /billing-management",
      ],
      [
        "Dashboards: /rent-dashboard",
        "Views: /dg-monitoring/map-view",
        "Orders: /rental-orders",
        "Reports: /reports",
        "More: /more",
      ],
    ],
    [
      "the owner",
      "/kelvra-x",
      { ...noAccess, application_id: 12, client_id: 1, customer_access: "*" },
      [
        "Dashboard: ",
        "- OEM Dashboard: /dashboard",
        "- Things Dashboard: /dg-monitoring/dashboard",
        "Views: ",
        "- Map View: /dg-monitoring/map-view",
        "- Real Time: /dg-monitoring/real-time",
        "- Detailed View: /dg-monitoring/detailed-view",
        "- Panel View: /dg-monitoring/panel-view",
        "- Asset Dashboard: /dg-monitoring/asset-dashboard",
        "- Trip View: /trip-view/trips",
        "Customers: /customer-management/",
        "Reports: /reports",
        "Devices: /devices",
        "Things: /things",
        "Firmwares: /firmware-management/",
        "Production: /hardware-production/production-inventory/circuits/",
        "Users: /user-management/users/view",
        "Audit: /change-logs",
        "Notifications: /user-notifications",
        "Services: /work-orders",
        "Billing: /subscriptions",
      ],
      [
        "Dashboards: /iot-dashboard",
        "Views: /dg-monitoring/map-view",
        "Customers: /customer-management/",
        "Reports: /reports",
        "More: /more",
      ],
    ],
  ])("%s", (_name, place, access, side, phone) => {
    const menus = entriesOf(access);
    expect([linesOf(menus.side, place), linesOf(menus.phone, place)]).toEqual([side, phone]);
  });
});
