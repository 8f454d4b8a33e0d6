import { expect, test } from "vitest";
import type { Thing } from "../records";
import {
  filterDgInIotThings,
  filterDgInIotThingsByProps,
  getPagePath,
  hubCustomerOf,
  readIdList,
  readQuery,
  readQueryId,
  writeQuery,
  type HubProps,
} from ".";

const hub = {
  dg_in_iot_mode: true,
  application_id: 17,
  client_id: 5,
  location: {
    pathname: "/kelvra-x/dg-monitoring/map-view",
    search: "?thing_type=18&client_id=5&end_iot_views=1&thing_id=9",
  },
};
const carried = "?thing_type=18&client_id=5&end_iot_views=1";
const user = { application_id: 16, client_id: 5, logged_in_user_client_id: 5 };

test.each([
  ["in the hub", hub, "dashboard", false, `/kelvra-x/dg-monitoring/dashboard${carried}`],
  [
    "with a query of its own",
    hub,
    "detailed-view/?thing_id=7",
    false,
    `/kelvra-x/dg-monitoring/detailed-view/?thing_id=7${carried}`,
  ],
  [
    "from a page that had a query of its own",
    { ...hub, location: { ...hub.location, search: `?thing_id=9${carried}` } },
    "detailed-view?thing_id=7",
    false,
    `/kelvra-x/dg-monitoring/detailed-view?thing_id=7${carried}`,
  ],
  [
    "from a path without a query",
    { ...hub, location: { pathname: "/iot-platform/x", search: "" } },
    "reports",
    false,
    "/iot-platform/dg-monitoring/reports",
  ],
  [
    "from a query without the hub's end",
    {
      ...hub,
      new_partner_reports: true,
      location: { pathname: "/iot-platform/x", search: "?thing_type=18" },
    },
    "reports",
    false,
    "/iot-platform/reports?thing_type=18&end_iot_views=1",
  ],
  ["of the platform's owner", { ...user, application_id: 12 }, "things", false, "/kelvra-x/things"],
  ["of a partner", { ...user, application_id: 17 }, "things", false, "/iot-platform/things"],
  ["of an end customer", user, "reports", true, "/reports"],
  [
    "of somebody else's customer",
    { ...user, client_id: 8 },
    "panel-view",
    true,
    "/dg-monitoring/generic/panel-view",
  ],
])("path of a page %s", (_, props, page, generic, path) => {
  expect(getPagePath(props, page, generic)).toBe(path);
});

test("a query of several pieces is read as one", () => {
  expect(
    readQuery("?view=list?filter=category:18,search:a%20b?thing_id=7&thing_id=9&q=100%&x=a=b&flag"),
  ).toEqual({
    view: "list",
    filter: "category:18,search:a b",
    thing_id: "7",
    q: "100%",
    x: "a=b",
    flag: "",
  });
  expect(readQuery("")).toEqual({});
});

test("what an address holds is read back as it was written", () => {
  const search = writeQuery({ things: [4, 9], none: [], search: "A&B #1?", unset: "", thing_id: 7 });
  expect(search).toBe("?things=[4,9]&search=A%26B%20%231%3F&thing_id=7");
  expect(readQuery(search)).toEqual({ things: "[4,9]", search: "A&B #1?", thing_id: "7" });
  expect([readQueryId(search, "thing_id"), readQueryId(search, "client_id")]).toEqual([7, undefined]);
  expect(["[4,9]", "[4,x]", undefined].map(readIdList)).toEqual([[4, 9], [], []]);
  expect(writeQuery({ unset: undefined, none: [] })).toBe("");
});

test.each<[string, HubProps, "" | "reports" | "map-view", number[]]>([
  ["of the chosen category", { thing_type: 18, is_rental_selected: "all" }, "", [1, 2, 3]],
  ["for rent", { thing_type: 18, is_rental_selected: true }, "", [1, 2]],
  ["for sale", { thing_type: 18, is_rental_selected: false }, "", [3]],
  ["of all categories in reports", { thing_type: 18, is_rental_selected: false }, "reports", [3, 4]],
  [
    "of one customer, rented or not",
    { thing_type: 18, is_rental_selected: true, filter_client_id: "8" },
    "",
    [2, 3],
  ],
  [
    "in a state, on the map",
    { thing_type: 18, is_rental_selected: "all", functional_status: "breakdown" },
    "map-view",
    [2],
  ],
  [
    "available, on the map",
    { thing_type: 18, is_rental_selected: "all", rental_status: "available" },
    "map-view",
    [1],
  ],
  [
    "in a state, elsewhere",
    { thing_type: 18, is_rental_selected: "all", functional_status: "breakdown" },
    "",
    [1, 2, 3],
  ],
])("the hub leaves things %s", (_, filters, view, ids) => {
  const things: Thing[] = [
    {
      id: 1,
      name: "A",
      category: 18,
      is_rental: 1,
      functional_status: "functional",
      rental_status: "available",
    },
    {
      id: 2,
      name: "B",
      category: 18,
      is_rental: true,
      functional_status: "breakdown",
      current_assigned_customer: 8,
    },
    { id: 3, name: "C", category: 18, current_assigned_customer: 8 },
    { id: 4, name: "D", category: 71 },
  ];
  const reply = { things };
  const page = { props: { ...filters, dg_in_iot_mode: true } };
  expect(filterDgInIotThings.call(page, reply, view)).toBe(reply);
  expect(reply.things.map(({ id }) => id)).toEqual(ids);
  expect(filterDgInIotThingsByProps({ things }, filters, view).things).toBe(things);
});

test.each([
  ["who rents it", { is_rental: 1, current_assigned_customer: 8, customer_id: 5 }, 8],
  ["its owner while nobody does", { is_rental: 1, customer_id: 5 }, 5],
  ["its owner, where it isn't for rent", { is_rental: 0, current_assigned_customer: 8, customer_id: 5 }, 5],
  ["the partner itself", { is_rental: 0, vendor_id: 1100 }, 1100],
])("the hub shows a thing under %s", (_, thing, customer) => expect(hubCustomerOf(thing)).toBe(customer));

test("a reply without things stays as it is", () => {
  expect(filterDgInIotThingsByProps(null, { dg_in_iot_mode: true })).toBeNull();
});
