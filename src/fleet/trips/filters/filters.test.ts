import { expect, test } from "vitest";
import { lastDays } from "@/data/time";
import { pageTypeOf } from "../kinds";
import { tripsQueryOf } from "../list/query";
import { applyFilterSelect, createFilterData } from "./bar";
import type { Catalogue } from "./catalogue";
import { filterOf } from "./filter";
import { getSelectedThings } from "./options";

const catalogue: Catalogue = {
  categories: [{ value: 18 }, { value: 67 }],
  things: [
    { id: 1, name: "A", category: 18, vendor_id: 10, customer_id: 11 },
    { id: 2, name: "B", category: 18, vendor_id: 10, customer_id: 12 },
    { id: 3, name: "C", category: 18, vendor_id: 20, customer_id: 21 },
    { id: 4, name: "D", category: 67, vendor_id: 20, customer_id: 21 },
  ],
  customers: [
    { id: 10, name: "V1", is_vendor: 1, vendor_id: 1 },
    { id: 20, name: "V2", is_vendor: 1, vendor_id: 1 },
    ...[11, 12, 21].map((id) => ({ id, name: "C", is_vendor: 0 as const, vendor_id: id - (id % 10) })),
  ],
};
const setting = { catalogue, offersVendors: true, isNarrow: false, tags: {} };
const filter = (text: string) => filterOf(`?filter=${text}`, 18)!;

test.each([
  ["/trip-view/", "trips"],
  ["/oem-reports/trips", "trips"],
  ["/x/trip-view/daily/more", "daily"],
  ["/trip-view/monthly", undefined],
])("%s shows %s", (path, type) => expect(pageTypeOf(path)).toBe(type));

test("what the address gets wrong counts as not said, but for the category", () => {
  expect(filter("thing_id:x,date_range:5-y")).toMatchObject({
    category: 18,
    thing_id: undefined,
    range: lastDays(7),
  });
  expect(filter("category:74")).toBeUndefined();
});

const queryFor = (text: string, isTestDrive = false) =>
  tripsQueryOf(filter(text), { page: 1, pageSize: 25 }, { application_id: 16, isTestDrive }, false);

test.each([
  ["kva:between_100-200.5", "thing_kva", "between_100,200.5"],
  ["kva:between_100-", "thing_kva", undefined],
  ["kva:=", "thing_kva", undefined],
  ["kva:>_-5", "thing_kva", undefined],
  ["trip_runhour:notEmpty", "calculated_runhour", "notEmpty"],
  ["make:contains_empty tank", "thing_make", "contains_empty tank"],
  ["make:is_Tarrow%20%26%20Sons%20%231", "thing_make", "is_Tarrow & Sons #1"],
  ["make:is_5%", "thing_make", "is_5%"],
  ["tags:contains_%5B1%2C2%5D", "tags", "contains_[1,2]"],
  ["tags:contains_", "tags", undefined],
  ["dg_phase:three", "dg_phase", "is_three"],
  ["order_purpose:sales_demo", "order_purpose", undefined],
  ["", "summary_parameters", undefined],
])("%s asks with %s = %s", (text, key, value) => expect(queryFor(text)[key]).toBe(value));

test("a purpose filters test drives", () => {
  expect(queryFor("order_purpose:sales_demo", true)["order_purpose"]).toBe("sales_demo");
});

test("a change clears what depends on it, and narrows the options", () => {
  const items = createFilterData(
    filter("vendor_id:10,client_id:11,thing_id:1,date_range:1-2,make:is_x,kva:>_5"),
    setting,
  );
  const values = items.map(({ selectValue }) => selectValue);
  expect(items).toHaveLength(21);

  const ofVendor = applyFilterSelect(values, "vendor_id", setting);
  expect(ofVendor.selected_values.slice(0, 8)).toEqual([18, 10, "", "", "1-2", "is_x", "contains", ">_5"]);
  expect(ofVendor.total_options?.["client_id"]?.map(({ value }) => value)).toEqual([11, 12]);
  expect(ofVendor.total_options?.["thing_id"]?.map(({ value }) => value)).toEqual([1, 2]);

  const ofCategory = applyFilterSelect([67, ...values.slice(1)], "category", setting);
  expect(ofCategory.selected_values.slice(0, 8)).toEqual([
    67,
    "",
    "",
    "",
    "1-2",
    "contains",
    "contains",
    "=",
  ]);
  expect(ofCategory.total_options?.["vendor_id"]?.map(({ value }) => value)).toEqual([20]);
  expect(ofCategory.hide_field).toMatchObject({ kva: true, make: undefined });
});

test("days are those of the chosen vendor's things", () => {
  expect(getSelectedThings(catalogue, filter("vendor_id:20")).map(({ id }) => id)).toEqual([3]);
});
