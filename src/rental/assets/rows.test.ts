import { expect, test } from "vitest";
import type { Customer } from "@/data/records";
import { assetRowsOf } from "./rows";

test("a thing was rented to somebody also where the customers can't be had", () => {
  const things = [5, 0].map((last_assigned_customer) => ({
    id: 1,
    name: "DG",
    category: 18,
    last_assigned_customer,
  }));
  const rentersOf = (customers?: Customer[]) =>
    assetRowsOf(things, { customers, owner: { client_id: 9, application_id: 17 } }).map(
      (row) => row.last_assigned_customer_name,
    );
  expect(rentersOf()).toEqual(["#5", "-"]);
  expect(rentersOf([{ id: 5, name: "Karjat Hotel" } as Customer])).toEqual(["Karjat Hotel", "-"]);
});

test("a thing is on or off rent under both of the platform's names for it", () => {
  const told = ["ongoing", "on_rent", "completed", "available", "cancelled"].map(
    (rental_status) =>
      assetRowsOf([{ id: 1, name: "DG", category: 18, rental_status }], {
        owner: { client_id: 9, application_id: 17 },
      })[0]!.rental_status,
  );
  expect(told).toEqual(["on_rent", "on_rent", "off_rent", "off_rent", "-"]);
});
