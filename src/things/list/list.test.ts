import { difference, noop } from "es-toolkit";
import { expect, test, vi } from "vitest";
import type { AccessKey } from "@/data/access";
import type { Customer, ParameterEntry, Thing } from "@/data/records";
import { keptRows } from "@/kit/filters/named";
import { deviceTagsOf, getThingParams, machineInfoItems } from "../details/items";
import { dataPushOf } from "../shared/data-push";
import { columnsOf } from "./columns";
import { filtersOf, reducedStatus, type ThingFilterValues } from "./filters";
import { createDashboardUrl, debugPath } from "./links";
import { listViewOf, type ThingPageProps } from "./list-view";
import { deleteObstacle, missingOf, rowsOf } from "./rows";

const viewOf = (application_id: number, more: Partial<ThingPageProps> = {}, selected_app?: number) => {
  const page = {
    application_id,
    client_id: 7,
    customer_type: [2, 4],
    enabled_features: ["ThingsRental:ThingsRental", "AccessThingData:AccessThingData"],
    user_preferences: {},
    getViewAccess: () => true,
    ...more,
  };
  return listViewOf(page as unknown as ThingPageProps, selected_app);
};

const thingOf = (thing: Partial<Thing>): Thing => ({
  id: 1,
  name: "DG",
  category: 18,
  active_status: "active",
  is_iot_enabled: 1,
  customer_id: 20,
  ...thing,
});
const rowOf = (thing: Partial<Thing>) =>
  rowsOf([thingOf(thing)], { owner: { client_id: 7, application_id: 16 } })[0];

const rows = [
  rowOf({
    id: 1,
    vendor_id: 7,
    status_code: 1,
    curr_month_data_availability: 89.6,
    functional_status: "breakdown",
  }),
  rowOf({
    id: 2,
    is_rental: true,
    customer_id: 7,
    current_assigned_customer: 20,
    functional_status: "breakdown",
    rental_status: "on_rent",
  }),
  rowOf({
    id: 3,
    category: 86,
    customer_id: 21,
    active_status: "inactive",
    is_rental: false,
    is_iot_enabled: false,
    curr_month_data_availability: 100,
  }),
];

test.each<[number, ThingFilterValues, number[]]>([
  [12, { vendor: 7 }, [1, 2]],
  [12, { client: 20 }, [1, 2]],
  [12, { availability: "60-90" }, [1]],
  [12, { availability: "<60" }, [2]],
  [12, { availability: ">90" }, [3]],
  [12, { availability: "100" }, [3]],
  [12, { status: ["online"] }, [1]],
  [12, { status: ["inactive"] }, [3]],
  [12, { status: ["active", "offline", 1] }, [2]],
  [12, { status: [0] }, [3]],
  [12, { status: [1, 0] }, []],
  [17, { rental: 0 }, [1, 3]],
  [17, { rental: 1 }, [2]],
  [17, { functional: "breakdown" }, [2]],
  [17, { rentalStatus: "on_rent" }, [2]],
  [17, { category: 86 }, [3]],
])("in application %i the filters %j keep %j", (application, values, ids) => {
  expect(keptRows(rows, filtersOf(viewOf(application), rows), values).map(({ id }) => id)).toEqual(ids);
});

test("whoever looks at the list of things has the columns that are for him, in their order", () => {
  const columns = (view: ReturnType<typeof viewOf>, hasStations = false) =>
    columnsOf(view, { onChanged: noop }, hasStations)
      .map(({ key }) => key)
      .join(", ");
  const partner = "thing_name, devices, customer_name, data_availability, debug, configure, dashboard";
  expect({
    staff: columns(viewOf(12)),
    "staff, of stations": columns(viewOf(12), true),
    partner: columns(viewOf(17, { enabled_features: [] })),
    "partner who rents things out": columns(viewOf(17)),
    customer: columns(viewOf(16)),
    "partner, inside a customer": columns(viewOf(17, { is_application_filter: true })),
  }).toEqual({
    staff: `${partner}, subscribed_on, action, delete`,
    "staff, of stations": `${partner}, subscribed_on, action, other_status, delete`,
    partner: `${partner}, action, delete`,
    "partner who rents things out": `${partner}, functional_status, rental_status, action, delete`,
    customer: "thing_name, devices, vendor_name, configure, delete",
    "partner, inside a customer": "thing_name, debug, configure, dashboard",
  });
});

const owners = ["Account Type: Production, Sandbox, Development", "All Vendors: Norval", "All Clients: Mill"];
const types = "All Asset Types: DG Set, Flow meter";
const ofThings = [
  "Data Availability: Data Availability 100%, Data Availability > 90%, Data Availability 60 - 90%, Data Availability < 60%",
  "Asset Status: Active, Inactive, Online, Offline, IoT, Non-IoT",
];
const rentals = [
  "All Asset: Rental Things, Sellable Things",
  "Functional Status: Functional, Maintenance, Breakdown, Disposed",
  "Rental Status: On rent, Available, Unavailable",
];
test.each<[string, ReturnType<typeof viewOf>, string[]]>([
  ["the platform's staff", viewOf(12), [...owners, `${types}, Lift`, ...ofThings]],
  ["a partner", viewOf(17, { customer_type: [2] }), ["All Clients: Norval, Mill", types]],
  ["a partner who also rents things out", viewOf(17), ["All Clients: Norval, Mill", types, ...rentals]],
  [
    "a partner who only rents things out",
    viewOf(17, { customer_type: [4] }),
    ["All Clients: Norval, Mill", types, ...rentals.slice(1)],
  ],
  ["a customer", viewOf(16), []],
])("%s may filter the list by what it holds", (_, view, filters) => {
  const customers = [
    { id: 7, name: "Norval", is_vendor: 1 },
    { id: 20, name: "Mill", vendor_id: 7 },
  ] as Customer[];
  const categories = [
    { id: 18, name: "DG Set" },
    { id: 86, name: "Flow meter" },
    { id: 30, name: "Lift" },
  ];
  const offered = filtersOf(view, rows, customers, categories).flatMap(({ item }) => {
    const titles = item.optionData!.map(({ title }) => title);
    // Without a choice it isn't shown.
    return titles.length > 0 ? `${item.placeholder}: ${titles.join(", ")}` : [];
  });
  expect(offered).toEqual(filters);
});

test("inside a customer the things are filtered on a phone only", () => {
  const filters = () => filtersOf(viewOf(17, { is_application_filter: true, customer_id: 20 }), rows).length;
  expect(filters()).toBe(0);
  vi.stubGlobal("innerWidth", 390);
  expect(filters()).toBeGreaterThan(0);
  vi.unstubAllGlobals();
});

test("the owner's filters offer the customers of the chosen account type and partner", () => {
  const customers = [
    { id: 7, name: "Norval", is_vendor: 1, account_type: "production" },
    { id: 20, name: "Mill", vendor_id: 7, account_type: "production" },
    { id: 21, name: "Dairy", vendor_id: 8, account_type: "production" },
    { id: 22, name: "Trial", vendor_id: 7, account_type: "sandbox" },
  ] as Customer[];
  const offered = (account?: string, vendor?: number) =>
    filtersOf(viewOf(12), rows, customers, [], account, vendor)
      .filter(({ name }) => name === "vendor" || name === "client")
      .map(({ item }) => (item as { optionData: { title: string }[] }).optionData.map(({ title }) => title));
  expect(offered("production")).toEqual([["Norval"], ["Mill", "Dairy"]]);
  expect(offered("production", 7)).toEqual([["Norval"], ["Mill"]]);
  expect(offered(undefined, 7)).toEqual([["Norval"], ["Mill", "Trial"]]);
});

test.each<[AccessKey, string[], string[], string[]]>([
  ["ThingManagement:Add", ["add"], ["add"], ["add"]],
  ["ThingManagement:Edit", ["configure", "switchStatus"], ["configure"], ["configure"]],
  ["ThingManagement:Delete", ["delete", "switchStatus"], ["delete", "switchStatus"], ["delete"]],
  ["Analytics:DataAvailability", [], ["seeAvailability"], []],
])("%s lets the owner, a partner and a customer do %j, %j and %j", (key, ...allowed) => {
  const mayIn = (application: number, keys: AccessKey[]) =>
    Object.entries(
      viewOf(application, { getViewAccess: (asked = []) => asked.some((one) => keys.includes(one)) }).may,
    ).flatMap(([name, may]) => (may ? name : []));
  expect(
    [12, 17, 16].map((application) => difference(mayIn(application, [key]), mayIn(application, []))),
  ).toEqual(allowed);
});

test("of two states that exclude each other the later one stays", () => {
  expect(reducedStatus([0, "active", "offline", "inactive", "online", 1])).toEqual([
    "inactive",
    "online",
    1,
    0,
  ]);
});

test.each<[Partial<Thing>, boolean, boolean, string | undefined]>([
  [{}, true, false, undefined],
  [{}, true, true, "Please deactivate thing to delete"],
  [{ active_status: "inactive" }, true, true, undefined],
  [{ active_status: "inactive" }, false, false, "You don't have access to it"],
  [{ active_status: "inactive", devices: [{ id: 1 }] }, false, false, "Please delink device to delete"],
  [{ devices: [{ id: 1 }] }, true, false, "Please delink device and deactivate thing to delete"],
])("deleting %j (right: %s, customer: %s): %s", (thing, may, isCustomer, obstacle) => {
  expect(deleteObstacle(rowOf(thing), may, isCustomer)).toBe(obstacle);
});

test("a rented thing stands under its renter's name, and its days are its owner's", () => {
  const customers = [
    { id: 7, name: "Norval", client_time_zone: "Asia/Kolkata" },
    { id: 20, name: "Mill", client_time_zone: "Europe/London" },
  ] as Customer[];
  const thing = thingOf({ customer_id: 7, is_rental: 1, current_assigned_customer: 20 });
  const sources = { customers, owner: { client_id: 7, application_id: 17 } };
  expect(rowsOf([thing], sources)).toMatchObject([
    { customer_id: 7, customer_name: "Mill", client_time_zone: "Asia/Kolkata" },
  ]);
});

test("a thing that names neither its customer nor its application has those whose list it stands in", () => {
  const { customer_id: _, ...own } = thingOf({});
  const owner = { client_id: 20, application_id: 16 };
  expect(rowsOf([own], { owner })).toMatchObject([{ customer_id: 20, application_id: 16 }]);
  const named = thingOf({ customer_id: 21, application_id: 4 });
  expect(rowsOf([named], { owner })).toMatchObject([{ customer_id: 21, application_id: 4 }]);
});

test("missing details are told before a missing place, and a thing without the keys of a place lacks none", () => {
  const thing_details = { kva: "125" };
  const things = [{ latitude: 0 }, { thing_details, latitude: 0 }, { thing_details }];
  expect(things.map((thing) => missingOf(thingOf(thing)))).toEqual(["details", "location", undefined]);
});

test.each<[Partial<Thing>, string | undefined]>([
  [{}, "detailed-view?thing_type=18&is_rental=false&client_id=20&end_iot_views=1&thing_id=1"],
  [
    { customer_id: 7 },
    "map-view?thing_type=18&is_rental=false&client_id=undefined&end_iot_views=1&thing_id=1",
  ],
  [
    { category: 86, is_rental: 1, current_assigned_customer: 30 },
    "panel-view?thing_type=86&is_rental=true&client_id=30&end_iot_views=1",
  ],
  [{ is_iot_enabled: 0 }, undefined],
])("the dashboard of %j", (thing, page) => {
  expect(createDashboardUrl(viewOf(17), rowOf(thing))).toBe(page && `/iot-platform/dg-monitoring/${page}`);
});

test.each<[string, AccessKey[], string]>([
  ["who manages things", ["ThingManagement:ThingManagement"], "things/1/devices/5/debug"],
  ["who only manages customers", [], "customer-management/20/things/1/devices/5/debug?application_id=4"],
])("inside a customer, %s has the debug view at an address that opens", (_, enabled_features, path) => {
  const view = viewOf(17, { is_application_filter: true, customer_id: 20, enabled_features }, 4);
  const row = rowOf({ devices: [{ id: 5 }] });
  expect(debugPath(view, row)).toBe(`/iot-platform/${path}`);
  const rawLog = `/iot-platform/${path}${path.includes("?") ? "&" : "?"}tab=raw_log`;
  expect(debugPath(view, row, "raw_log")).toBe(rawLog);
});

test("a push that isn't set up is grey whatever its status", () => {
  const statuses = { spcb_status: 2, cpcb_status: 0 };
  expect(dataPushOf(statuses)).toEqual({ state: "grey", stateText: "S", central: "grey", board: "grey" });
  const thing_details = {
    spcb_data_push_details: { server_type: "3", data_push_medium: "0" },
    cpcb_data_push_details: { push_data: true },
  };
  expect(dataPushOf({ ...statuses, dmd_status: 1, thing_details })).toEqual({
    state: "yellow",
    stateText: "S 3s",
    central: "red",
    board: "green",
  });
});

test("the details name each device and configured parameter once, however many systems there are", () => {
  const parameters: ParameterEntry[] = ["rpm", "lat", "trip", "unknown", "volt", "hours"].map((key) => ({
    destination_key: key,
    // Some have been named for this thing.
    ...(["rpm", "trip"].includes(key) && { name: `Own ${key}` }),
    is_active: Number(key !== "volt"),
  }));
  const own: ParameterEntry = { destination_key: "temp", is_active: 1 };
  const record = {
    configurations: [1, 1, 2].map((source_id) => ({
      source_id,
      parameters: source_id === 2 ? [...parameters, own] : parameters,
    })),
  };
  const parameter_details = [
    ...["rpm", "lat", "trip", "volt", "temp"].map((key) => ({
      key,
      name: `Name of ${key}`,
      type: key === "trip" ? "fault" : "",
    })),
    { key: "hours", source: "derived_optional", derived_from: "rpm" },
  ];
  expect(getThingParams(record, { parameter_details })).toEqual({
    general: ["Own rpm", "Name of volt", "Name of temp"],
    fault: ["Own trip"],
    derived: ["hours"],
  });
  const devices = [1, 2].map((id) => ({ id, qr_code: `KQ${id}`, last_data_receive_time: 101 - id }));
  expect(deviceTagsOf(record, devices, 1000).map(({ online_status }) => online_status)).toEqual([1, 2]);
});

test("machine information shows labelled texts only", () => {
  const form = { Form: { compo: "Form.Item", props: { name: "commissioning_date", label: "Since" } } };
  const attributes = {
    commissioning_date: "2024-03-02T12:00:00.000Z",
    engine_sl_no: "E1",
    genset_sl_no: "",
    make: "x",
  };
  expect(machineInfoItems(attributes, form).map(({ label, value }) => [label, value])).toEqual([
    ["Since", "Mar 2nd 2024"],
    ["Engine Serial No.", "E1"],
  ]);
  const sinceOf = (commissioning_date: string) =>
    machineInfoItems({ commissioning_date }, form).map(({ value }) => value);
  expect(["1715472000", "0"].map(sinceOf)).toEqual([["May 12th 2024"], []]);
});
