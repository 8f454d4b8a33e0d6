import { expect, test } from "vitest";
import { filterBarOf } from "@/kit/filters/named";
import { filterQueryOf, filtersOf } from "./filters";
import { customerNameOf, getDashBoardURL } from "./pointers";
import { monthsOf } from "./trend";

test.each([
  [true, 1, { applications: [16, 17], vendors: [9] }],
  [true, 3, { applications: [16, 17], clients: [5], device_types: [9], thing_types: [18] }],
  [false, 1, { applications: [16, 17], clients: [9] }],
])("a filter clears those that depend on it (owner: %s, field %i)", (isOwner, position, query) => {
  let asked = {};
  const values = { applications: [16, 17], clients: [5], thing_types: [18] };
  filterBarOf(
    filtersOf({}, isOwner, false),
    values,
    (next) => (asked = filterQueryOf(next)),
  ).applyFilterSelect([9], position);
  expect(asked).toEqual(query);
});

test("months are matched in the client's zone, and missing ones stay empty", () => {
  const octoberInAuckland = Date.UTC(2026, 8, 30, 11) / 1000;
  const monthly_data_count = [{ timestamp: octoberInAuckland, thing_count: 4, devices_count: 0 }];
  const months = monthsOf(
    { monthly_data_count, clep_timezone: "Pacific/Auckland" },
    Date.UTC(2026, 10, 17) / 1000,
  );
  expect(months).toHaveLength(12);
  expect(months.slice(-2)).toEqual([
    { name: "Oct 2026", things: 4, devices: null },
    { name: "Nov 2026", things: null, devices: null },
  ]);
});

test("a thing's card names its customer, and leads to the portal of a known application only", () => {
  const data = {
    apps_array: [{ id: 16, name: "DG", slug: "dg-monitoring" }],
    client_array: [{ id: 5, name: "Mill" }],
  };
  const thing = { id: 1, name: "DG 1", client_id: 5, application_id: 16 };
  expect(customerNameOf(thing, data)).toBe("Mill");
  expect(getDashBoardURL(thing, data)).toBe("/enterprise/5/dg-monitoring/");
  expect(getDashBoardURL({ ...thing, application_id: 4 }, data)).toBe("");
});
