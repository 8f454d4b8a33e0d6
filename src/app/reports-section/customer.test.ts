import { expect, test } from "vitest";
import type { PageProps } from "@/data/access";
import { createDGProps, queryWithCustomer, selectedCustomer } from "./customer";

test.each([
  ["", [2], 31],
  ["", [4], 1100],
  ["?client_id=32", [4], 32],
  ["?thing_id=7?client_id=32&end_iot_views=1", [2], 32],
  ["?client_id=undefined", [2], 31],
  ["", [2], 32, 32],
  ["", [4], 32, 32],
  ["?client_id=31", [2], 31, 32],
  ["", [2], 31, 99],
])(
  "at %j a partner of the types %j sees customer %i, after %j",
  (search, customer_type, id, last?: number) => {
    const partner = { client_id: 1100, customer_type, location: { search } } as PageProps;
    const customers = [31, 32].map((id) => ({ id, name: "Customer" }));
    expect(selectedCustomer(partner, customers, last).id).toBe(id);
  },
);

test("naming the customer keeps what a host asks for", () => {
  expect(queryWithCustomer("", 31)).toBe("?client_id=31");
  expect(queryWithCustomer("?thing_id=7?client_id=31&end_iot_views=1", 32)).toBe("?thing_id=7?client_id=32");
  expect(queryWithCustomer("?download=true&client_id=x&thing_id=7", 31)).toBe(
    "?download=true&thing_id=7?client_id=31",
  );
});

test("the platform's owner sees the reports of all of a customer's machines, and schedules them", () => {
  const owner = { client_id: 1, application_id: 12, customer_type: [2], user_preferences: {} };
  expect(createDGProps(owner as unknown as PageProps, { id: 31 }, {})).toMatchObject({
    ...{ client_id: 31, is_rental: "false", is_rental_selected: "all", fetch_vendor_list: false },
    isScheduledReport: true,
  });
});

test.each([
  ["a customer", 31, [2, 4], { is_rental: "false", is_rental_selected: false, fetch_vendor_list: false }],
  [
    "itself, who only rents",
    1100,
    [4],
    { is_rental: "true", is_rental_selected: true, fetch_vendor_list: true },
  ],
])("a partner sees the reports of %s", (_name, id, customer_type, props) => {
  const partner = {
    client_id: 1100,
    application_id: 17,
    customer_type,
    enabled_features: [],
    user_preferences: {},
  };
  expect(createDGProps(partner as unknown as PageProps, { id }, {})).toMatchObject({
    ...props,
    client_id: id,
    parent_client_id: 1100,
    parent_application_id: 17,
    isScheduledReport: false,
  });
});
