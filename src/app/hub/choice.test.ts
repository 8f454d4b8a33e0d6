import { describe, expect, test } from "vitest";
import type { PageProps, UserAccess } from "@/data/access";
import type { Customer, Thing, ThingCategory } from "@/data/records";
import { hubQuery, saysChoice, tailOf } from "./address";
import { getFilteredData } from "./catalogue";
import { changeChoice, customersOf, readChoice, validateFilters, type HubChoice } from "./choice";
import { createDGProps } from "./page-of-choice";

const customers: Customer[] = [
  { id: 5, name: "Mills", applications: [16] },
  { id: 6, name: "Air", applications: [6] },
  { id: 7, name: "Towers", applications: [16] },
  { id: 8, name: "Cold stores only", applications: [18] },
  { id: 9, name: "Hire", applications: [17], customer_type: [4] },
  { id: 10, name: "Stores and gensets", applications: [18, 16] },
  { id: 11, name: "Renter", applications: [16] },
];
const plain = { name: "", vendor_id: 1100, is_iot_enabled: 1 };
const things = (
  [
    [18, 5],
    [18, 7],
    [18, 9],
    [67, 7],
    [42, 6],
    [18, 8],
    [18, 1100],
    [18, 0],
    [18, 10],
  ] as const
).map(([category, customer_id], id): Thing => ({ ...plain, id, category, customer_id }));
things.push({ ...plain, id: 9, category: 73, customer_id: 5, is_iot_enabled: 0 });
// One that is rented out at the moment.
things.push({ ...plain, id: 10, category: 18, customer_id: 1100, current_assigned_customer: 11 });
const things_categories: ThingCategory[] = [67, 18, 42, 71, 73, 999].map((id) => ({ id, name: `${id}` }));

const settingOf = (application_id: number, customer_type: number[]) => ({
  props: { client_id: application_id === 12 ? 1 : 1100, application_id, customer_type } as PageProps,
  catalogue: getFilteredData({ things, things_categories }, customers, application_id === 12),
});
const owner = settingOf(12, [2]);
const partner = settingOf(17, [2]);
const renter = settingOf(17, [4, 2]);
const onlyRenter = settingOf(17, [4]);

test("there is to choose what has things that send data", () => {
  expect(partner.catalogue.things_categories.map(({ value }) => value)).toEqual([67, 18, 42]);
  const choosable = (setting: typeof owner, page_name: string) =>
    customersOf({ page_name, thing_type: 18, is_rental: "false" }, setting).map(({ value }) => value);
  expect(choosable(partner, "map-view")).toEqual([5, 7, 10, 11]);
  expect(choosable(partner, "reports")).toEqual([5, 6, 7, 10, 11]);
  // The platform's owner also looks at what partners rent out.
  expect(choosable(owner, "map-view")).toEqual([5, 7, 9, 10, 11]);
});

describe("what an address shows", () => {
  test.each([
    ["nothing given, on the map", partner, "map-view", "", "?thing_type=67&client_id=undefined"],
    ["nothing given, elsewhere", partner, "real-time", "", "?thing_type=18&client_id=5"],
    ["the owner always has a customer", owner, "map-view", "", "?thing_type=67&client_id=7"],
    [
      "who only rents out needs none",
      onlyRenter,
      "real-time",
      "",
      "?thing_type=18&is_rental=true&client_id=undefined",
    ],
    [
      "who rents out and sells begins with what was sold",
      renter,
      "real-time",
      "",
      "?thing_type=18&is_rental=false&client_id=5",
    ],
    [
      "all filters of a rental partner",
      renter,
      "map-view",
      "?thing_type=18&is_rental=true&client_id=7&functional_status=breakdown&rental_status=undefined",
      "?thing_type=18&is_rental=true&client_id=7&functional_status=breakdown&rental_status=undefined",
    ],
    [
      "in reports who rents out tells rental things from sellable ones",
      renter,
      "reports",
      "?is_rental=true&client_id=6",
      "?is_rental=true&client_id=6",
    ],
    ["in reports others choose a customer alone", partner, "reports", "?client_id=6", "?client_id=6"],
    [
      "the partner itself is no customer",
      partner,
      "real-time",
      "?client_id=1100",
      "?thing_type=18&client_id=5",
    ],
    [
      "the partner's own machine",
      partner,
      "detailed-view",
      "?thing_type=18&client_id=1100&thing_id=6",
      "?thing_type=18&client_id=undefined",
    ],
    [
      "the partner's own machine that names no customer",
      partner,
      "detailed-view",
      "?thing_type=18&client_id=1100&thing_id=7",
      "?thing_type=18&client_id=undefined",
    ],
    [
      "a customer's machine beside it",
      partner,
      "detailed-view",
      "?thing_type=18&client_id=undefined&thing_id=1",
      "?thing_type=18&client_id=7",
    ],
    [
      "behind the page's own query",
      partner,
      "detailed-view",
      "?thing_id=3?thing_type=18&client_id=7",
      "?thing_type=18&client_id=7",
    ],
  ])("%s", (_name, setting, page_name, search, query) => {
    const choice = readChoice(page_name, search, setting);
    expect(validateFilters(choice, setting)).toBe("");
    const written = hubQuery(choice, setting.props) + tailOf(search);
    expect(written).toBe(`${query}&end_iot_views=1${tailOf(search)}`);
    // A copied address shows the same, and is not written again.
    expect(readChoice(page_name, written, setting)).toEqual(choice);
    expect(saysChoice(written, choice, setting.props)).toBe(true);
  });
});

test("an address that names another customer than the page shows is put right", () => {
  const choice: HubChoice = { page_name: "panel-view", thing_type: 18, is_rental: "false", client_id: 7 };
  const says = (client_id: number) =>
    saysChoice(`?thing_type=18&client_id=${client_id}&end_iot_views=1`, choice, partner.props);
  expect([says(5), says(7)]).toEqual([false, true]);
});

describe("an address that can't be shown says why", () => {
  const none = { ...partner, catalogue: getFilteredData({ things_categories }, customers, false) };
  const nobody = { ...partner, catalogue: getFilteredData({ things }, [], false) };
  test.each([
    ["somewhere", "", "Invalid Page !", partner],
    ["map-view", "?thing_type=71", "Thing type is invalid !", partner],
    ["map-view", "?thing_type=pumps", "Thing type is invalid !", partner],
    ["map-view", "", "No things found !", none],
    ["map-view", "", "Please add a customer first !", nobody],
    ["map-view", "?is_rental=maybe", "Rental filter is invalid !", renter],
    ["map-view", "?is_rental=true&functional_status=fine", "Functional status is invalid !", renter],
    ["map-view", "?is_rental=true&rental_status=toString", "Rental status is invalid !", renter],
    ["real-time", "?thing_type=18&client_id=6", "Customer Id is invalid !", partner],
    ["dashboard", "?thing_type=67", "Dashboard is not supported for selected thing type !", partner],
  ])("%s%s: %s", (page_name, search, message, setting) => {
    expect(validateFilters(readChoice(page_name, search, setting), setting)).toBe(message);
  });
});

describe("another page without a query of its own", () => {
  const vehicles: HubChoice = { page_name: "panel-view", thing_type: 67, is_rental: "false", client_id: 7 };
  test.each([
    ["keeps things and customer", "trip-view", vehicles, 7],
    ["begins a partner's map with all customers", "map-view", vehicles, undefined],
    ["keeps the customer of the same map", "map-view", { ...vehicles, page_name: "map-view" }, 7],
    ["chooses a customer after a map of all", "panel-view", { ...vehicles, client_id: undefined }, 7],
    [
      "drops a customer without such things",
      "panel-view",
      { ...vehicles, page_name: "reports", client_id: 5 },
      7,
    ],
  ])("%s", (_name, page_name, before, client_id) => {
    expect(readChoice(page_name, "", partner, before)).toMatchObject({ thing_type: 67, client_id });
  });

  test("goes on with what is rented out", () => {
    const rented = readChoice("map-view", "?thing_type=18&is_rental=true&client_id=7", renter);
    expect(readChoice("real-time", "", renter, rented)).toMatchObject({
      thing_type: 18,
      is_rental: "true",
      client_id: 7,
    });
  });

  test("goes on with the machines' states that were chosen, but not with those that were cleared", () => {
    const before = readChoice(
      "map-view",
      "?thing_type=18&is_rental=true&client_id=7&functional_status=breakdown&rental_status=on_rent",
      renter,
    );
    const statesAt = (search: string) => {
      const { functional_status, rental_status } = readChoice("map-view", search, renter, before);
      return [functional_status, rental_status];
    };
    expect(statesAt("")).toEqual(["breakdown", "on_rent"]);
    expect(statesAt("?functional_status=undefined&rental_status=on_rent")).toEqual([undefined, "on_rent"]);
    expect(statesAt("?functional_status=breakdown&rental_status=undefined")).toEqual([
      "breakdown",
      undefined,
    ]);
  });

  test("the owner's map shows the customer of the page before", () => {
    const generators = { ...vehicles, thing_type: 18 };
    expect(readChoice("map-view", "", owner, { ...generators, client_id: 9 }).client_id).toBe(9);
  });
});

test("a changed filter takes along what depends on it", () => {
  const choice = readChoice(
    "map-view",
    "?thing_type=18&is_rental=true&client_id=5&rental_status=on_rent",
    renter,
  );
  expect(changeChoice(choice, "is_rental", "false", renter).rental_status).toBeUndefined();
  expect(changeChoice(choice, "thing_type", 67, renter)).toMatchObject({ client_id: undefined });
  const panel = { ...choice, page_name: "panel-view" };
  for (const setting of [renter, onlyRenter]) {
    expect(changeChoice(panel, "thing_type", 67, setting).client_id).toBe(7);
  }
  expect(changeChoice(choice, "client_id", "", renter).client_id).toBeUndefined();
});

test.each([
  ["?thing_type=18&client_id=5&end_iot_views=1&thing_id=9", "&thing_id=9"],
  ["?thing_id=9&from=map?thing_type=18&client_id=5&end_iot_views=1", "&thing_id=9&from=map"],
  ["?thing_id=9", "&thing_id=9"],
  ["", ""],
])("the page's own part of %s", (search, tail) => {
  expect(tailOf(search)).toBe(tail);
});

test.each([
  [17, 18],
  [19, false],
])("a generator under template %i has real-time values: %s", (template_id, served) => {
  const choice: HubChoice = { page_name: "map-view", thing_type: 18, is_rental: "false", client_id: 7 };
  const setting = { ...partner, props: { ...partner.props, user_preferences: {} } };
  const { supportedViewsPage } = createDGProps(choice, setting, { template_id });
  expect(supportedViewsPage!("real-time", [18])).toBe(served);
});

describe("a page of the hub begins with", () => {
  const user_preferences = { timezone: "Asia/Kolkata", time_format: "12_hr" as const };
  const own = { client_name: "Hire", app_name: "iot-platform", user_preferences };
  const setting = { ...renter, props: { ...renter.props, ...own } };
  const access: UserAccess = {
    status: "success",
    application_id: 16,
    client_name: "Towers",
    vendor_id: 1100,
    template_id: 17,
    plan_details: { realtime: true, remote_lock: true },
    features: ["ServiceManagement:ServiceManagement"],
    access_list: ["Things:Edit"],
    logged_in_user: 7,
    logged_in_user_client_id: 1100,
    user_preferences: { timezone: "Asia/Dubai" },
  };
  const customers = {
    client_name: "Towers",
    user_preferences: { timezone: "Asia/Dubai", time_format: "12_hr" },
  };
  test.each([
    ["a customer", "map-view?thing_type=18&client_id=7", { client_id: 7, application_id: 16, ...customers }],
    [
      "an air-quality customer",
      "dashboard?thing_type=42&client_id=6",
      { client_id: 6, application_id: 6, ...customers },
    ],
    [
      "all customers together, under the partner's own name and clock",
      "map-view?thing_type=18",
      { client_id: 1100, application_id: 16, client_name: "Hire", user_preferences, fetch_vendor_list: true },
    ],
  ])("the rights that the platform gives for %s", (_name, address, facts) => {
    const [page_name = "", search] = address.split("?");
    const page = createDGProps(readChoice(page_name, `?${search}`, setting), setting, access);
    expect(page).toMatchObject({
      ...{ fetch_vendor_list: false, dg_in_iot_mode: true, iotViewsVendorId: 1100, vendor_id: 1100 },
      ...{ host_app_name: "iot-platform", template_id: 17, user_id: 7, logged_in_user_client_id: 1100 },
      plan_description: access.plan_details,
      enabled_features: access.features,
      ...facts,
    });
    const { getViewAccess, getRemoteAccess, getRemoteLockAccess } = page;
    const rights = [getViewAccess(["Things:Edit"]), getViewAccess(["Things:Add"])];
    expect([...rights, getRemoteAccess(), getRemoteLockAccess?.()]).toEqual([true, false, false, true]);
  });
});

test("the platform's owner sees what is rented out beside what was sold", () => {
  const setting = { ...owner, props: { ...owner.props, user_preferences: {} } };
  const choice = readChoice("map-view", "?thing_type=18&client_id=9", setting);
  const page = { client_id: 9, is_rental_selected: "all", fetch_vendor_list: false };
  expect(createDGProps(choice, setting, {})).toMatchObject(page);
});

test("the page gets the customer and every filter that is chosen", () => {
  const chosen =
    "?thing_type=18&is_rental=true&client_id=7&functional_status=breakdown&rental_status=on_rent";
  const setting = { ...renter, props: { ...renter.props, user_preferences: {} } };
  expect(createDGProps(readChoice("map-view", chosen, setting), setting, {})).toMatchObject({
    client_id: 7,
    page_name: "map-view",
    thing_type: 18,
    is_rental: "true",
    is_rental_selected: true,
    fetch_vendor_list: false,
    functional_status: "breakdown",
    rental_status: "on_rent",
  });
});
