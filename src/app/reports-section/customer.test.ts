import { expect, test } from "vitest";
import type { PageProps } from "@/data/access";
import { queryWithCustomer, selectedCustomer } from "./customer";

test.each([
  ["", [2], 31],
  ["", [4], 1100],
  ["?client_id=32", [4], 32],
  ["?thing_id=7?client_id=32&end_iot_views=1", [2], 32],
  ["?client_id=undefined", [2], 31],
])("at %j a partner of the types %j sees customer %i", (search, customer_type, id) => {
  const partner = { client_id: 1100, customer_type, location: { search } } as PageProps;
  const customers = [31, 32].map((id) => ({ id, name: "Customer" }));
  expect(selectedCustomer(partner, customers).id).toBe(id);
});

test("naming the customer keeps what a host asks for", () => {
  expect(queryWithCustomer("", 31)).toBe("?client_id=31");
  expect(queryWithCustomer("?download=true&client_id=x&thing_id=7", 31)).toBe(
    "?download=true&thing_id=7?client_id=31",
  );
});
