import { expect, test } from "vitest";
import { lastDays } from "@/data/time";
import { filterAddress } from "@/kit/filters/address";
import type { FilterValue } from "@/kit/filters/items";
import { addressFilters, withChoice } from "@/kit/filters/panel";
import { pageTypeOf } from "../kinds";
import { tripsQueryOf } from "../list/query";
import { createFilterData } from "./bar";
import type { Catalogue } from "./catalogue";
import { unset } from "./fields";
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

test("a named range goes into the address by its seconds", () => {
  const items = createFilterData(filter("date_range:Last_30_Days"), setting);
  expect(items.find(({ type }) => type === "date")?.selectValue).toBe(lastDays(30).join("-"));
});

const queryFor = (text: string, isTestDrive = false) =>
  tripsQueryOf(filter(text), { page: 1, pageSize: 25 }, { application_id: 16, isTestDrive }, false);

test.each([
  ["kva:between_100-200.5", "thing_kva", "between_100,200.5"],
  ["kva:between_100-", "thing_kva", undefined],
  ["kva:=", "thing_kva", undefined],
  ["kva:>_-5", "thing_kva", undefined],
  ["trip_runhour:notEmpty", "calculated_runhour", "notEmpty"],
  ["make:contains_empty tank%20", "thing_make", "contains_empty tank"],
  ["make:contains_%20", "thing_make", undefined],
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

test("a change clears what depends on it, and each choice narrows the options behind it", () => {
  const items = createFilterData(
    filter("vendor_id:10,client_id:11,thing_id:1,date_range:1-2,make:is_x,kva:>_5"),
    setting,
  );
  expect(items).toHaveLength(21);
  const after = (name: string, value: FilterValue) => {
    const chosen = withChoice(
      items,
      items.find(({ url_name }) => url_name === name)!,
      value,
    );
    const address = filterAddress("", addressFilters(chosen, Object.values(unset)));
    const next = createFilterData(filterOf(address, 18)!, setting);
    const optionsOf = (of: string) =>
      next.find(({ url_name }) => url_name === of)?.optionData?.map(({ value }) => value);
    return { address, options: ["vendor_id", "client_id", "thing_id"].map(optionsOf), next };
  };
  expect(after("vendor_id", 20)).toMatchObject({
    address: "?filter=category:18,vendor_id:20,date_range:1-2,make:is_x,kva:>_5",
    options: [[10, 20], [21], [3]],
  });
  const ofCategory = after("category", 67);
  expect(ofCategory).toMatchObject({
    address: "?filter=category:67,date_range:1-2",
    options: [[20], [21], [4]],
  });
  const hidden = ofCategory.next.filter(({ hideField }) => hideField).map(({ url_name }) => url_name);
  expect([hidden.includes("kva"), hidden.includes("make")]).toEqual([true, false]);
});

test("days are those of the chosen vendor's things", () => {
  expect(getSelectedThings(catalogue, filter("vendor_id:20")).map(({ id }) => id)).toEqual([3]);
});
