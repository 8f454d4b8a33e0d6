import { beforeEach, expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { getClientCustomersList, getCustomerInfo, getZohoCustomersList } from "@/data/endpoints/customers";
import { getClientThingsList } from "@/data/endpoints/things";
import { getClientUsersList, getTerritoriesList } from "@/data/endpoints/users";
import { customerRowsOf } from "../list/rows";
import { customersViewerOf } from "../viewer";
import { retrieveCustomerDetails } from "./load";
import { lookUp } from "./look-ups";

vi.mock("@/data/endpoints/customers");
vi.mock("@/data/endpoints/things");
vi.mock("@/data/endpoints/users");

const status = "success";
const customer = {
  id: 7,
  name: "Mill",
  vendor_id: 57,
  territory_id: 3,
  customer_type: [5],
  sales_owner_users: [8],
  customer_success_users: [9, 8],
};
const info = { status, account_type: "sandbox", zoho_id: 46 };
const viewer = customersViewerOf({
  client_id: 1,
  application_id: 12,
  enabled_features: [],
  getViewAccess: () => true,
} as unknown as PageProps);

beforeEach(() => {
  vi.mocked(getClientCustomersList).mockResolvedValue({ status, customers: [customer] });
  vi.mocked(getCustomerInfo).mockImplementation(async (id) =>
    id === 57 ? { status, account_type: "sandbox", client_preferences: { max_device_count: 12 } } : info,
  );
});

test("a customer's people, territory and limits are told by their names", async () => {
  vi.mocked(getZohoCustomersList).mockResolvedValue({
    status,
    zoho_customers: [
      { id: "45", name: "Other" },
      { id: "46", name: "Mill Ltd" },
    ],
  });
  const territories = [
    { id: 2, name: "India" },
    { id: 3, name: "Pune" },
  ];
  vi.mocked(getTerritoriesList).mockResolvedValue({ status, data: territories } as never);
  const user_details = [
    { contact_id: 8, first_name: "Olive", last_name: "Hart" },
    { contact_id: 9, first_name: "Sam", last_name: "Roy" },
  ];
  vi.mocked(getClientUsersList).mockResolvedValue({ status, user_details } as never);
  const names = {
    zohoName: "Mill Ltd",
    salesOwners: "Olive Hart",
    successUsers: "Sam Roy, Olive Hart",
    territoryName: "Pune",
    partnersDeviceCount: 12,
  };
  expect(await lookUp({ customer, info, viewer, showsTerritory: true })).toEqual(names);
  expect(vi.mocked(getTerritoriesList).mock.lastCall).toEqual([57]);
  expect(vi.mocked(getClientUsersList).mock.lastCall).toEqual([{ client_id: 1, application_id: 12 }]);
  // What can't be had says so in its own place.
  for (const [endpoint, ...missing] of [
    [getZohoCustomersList, "zohoName"],
    [getClientUsersList, "salesOwners", "successUsers"],
    [getTerritoriesList, "territoryName"],
    [getCustomerInfo, "partnersDeviceCount"],
  ] as const) {
    vi.mocked(endpoint).mockResolvedValueOnce({ status: "failure" } as never);
    // oxlint-disable-next-line no-await-in-loop -- one is refused at a time
    expect(await lookUp({ customer, info, viewer, showsTerritory: true })).toEqual({
      ...names,
      ...Object.fromEntries(missing.map((name) => [name, "Could not be loaded"])),
    });
  }
  // Nobody has said any of it yet.
  const unsaid = await lookUp({
    customer: { id: 8, name: "Dairy" },
    info: { status },
    viewer,
    showsTerritory: true,
  });
  expect(new Set(Object.values(unsaid))).toEqual(new Set(["NA", undefined]));
  // A real partner's limit isn't that of its customers' trials.
  const partner = { status, account_type: "production", client_preferences: { max_device_count: 12 } };
  vi.mocked(getCustomerInfo).mockResolvedValue(partner);
  const ofRealPartner = await lookUp({ customer, info, viewer, showsTerritory: true });
  expect(ofRealPartner.partnersDeviceCount).toBeUndefined();
});

test.each([
  ["generators of its own", [{ category: 18 }], { isPomoAvailable: false, hasOnlyRented: false }],
  ["rented ones alone", [{ category: 18, is_rental: 1 }], { isPomoAvailable: false, hasOnlyRented: true }],
  [
    "a station of the boards",
    [{ category: 18, is_rental: 1 }, { category: 21 }],
    { isPomoAvailable: true, hasOnlyRented: false },
  ],
])("the drawer of a customer with %s knows which links and cards to show", async (_, things, expected) => {
  vi.mocked(getClientThingsList).mockResolvedValue({ status, things } as never);
  const [row] = customerRowsOf({ status, customers: [customer] });
  const details = await retrieveCustomerDetails(viewer, row!);
  const availableThingCategories = things.map(({ category }) => category);
  expect(details).toEqual({ row, info, availableThingCategories, lacksThings: false, ...expected });
  expect(vi.mocked(getClientCustomersList).mock.lastCall).toEqual([1, { account_type: "all", clients: 7 }]);
  expect(vi.mocked(getCustomerInfo).mock.lastCall).toEqual([7]);
  expect(vi.mocked(getClientThingsList).mock.lastCall![0]).toEqual({ client_id: 7, application_id: 16 });
});

test("a partner, whose things are those of its customers, isn't said to lack any", async () => {
  const partner = { id: 57, name: "Northfield", is_vendor: 1, customer_type: [2] };
  vi.mocked(getClientCustomersList).mockResolvedValue({ status, customers: [partner] });
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "failure", message: "It has none." });
  const [row] = customerRowsOf({ status, customers: [partner] });
  expect(await retrieveCustomerDetails(viewer, row!)).toMatchObject({
    row: { id: 57 },
    availableThingCategories: [],
    hasOnlyRented: false,
    lacksThings: false,
  });
  // It is found among the partners, with its customers.
  expect(vi.mocked(getClientCustomersList).mock.lastCall).toEqual([1, { account_type: "all", vendors: 57 }]);
});
