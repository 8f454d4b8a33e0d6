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
