import { expect, test } from "vitest";
import { filterBarOf } from "@/kit/filters/named";
import { thingPin } from "@/kit/maps/pictures";
import { filterQueryOf, filtersOf } from "./filters";
import { customerNameOf, getDashBoardURL, getMapData } from "./pointers";
import { getThingDeviceTrendGraphStructure, monthsOf } from "./trend";

test.each([
  [true, 0, { applications: [9] }],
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

test("each filter offers what it is named after, by name", () => {
  const data = {
    apps_array: [{ id: 16, name: "DG", slug: "dg" }],
    vendor_array: [{ id: 57, name: "Northfield" }],
    client_array: [
      { id: 7, name: "mill" },
      { id: 8, name: "Bakery" },
    ],
    device_type_array: [{ id: 2, name: "Gateway" }],
    thing_type_array: [{ id: 18, name: "DG Set" }],
  };
  const offered = filtersOf(data, true, true).map(
    ({ name, item }) => `${name}, ${item.label}: ${item.optionData?.map(({ title }) => title).join(", ")}`,
  );
  expect(offered).toEqual([
    "applications, Application: DG",
    "vendors, Partner: Northfield",
    "clients, Customer: Bakery, mill",
    "device_types, Device type: Gateway",
    "thing_types, Thing type: DG Set",
  ]);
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

test("a year's new things and devices stand over their months", () => {
  const monthly_data_count = Array.from({ length: 12 }, (_, month) => ({
    timestamp: Date.UTC(2026, month, 1) / 1000,
    thing_count: month + 1,
    devices_count: month + 101,
  }));
  const { config, series_data } = getThingDeviceTrendGraphStructure({
    monthly_data_count,
    clep_timezone: "UTC",
  });
  const names = ["Jan", "Feb", "Mar", "Apr", "May", "Jun", "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"];
  expect(config).toMatchObject({ xAxis: { categories: names.map((name) => `${name} 2026`) } });
  expect(series_data).toMatchObject([
    { name: "Things Onboarded", data: [1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12] },
    { name: "Devices Connected", data: [101, 102, 103, 104, 105, 106, 107, 108, 109, 110, 111, 112] },
  ]);
});

test("a thing stands at its place on the map, in the colour of its connection", () => {
  const thing = { name: "DG", lat: 18.5, long: 73.8, client_id: 5, application_id: 16 };
  const things_array = [
    { ...thing, id: 1, status_code: 1 },
    { ...thing, id: 2, status_code: 2 },
  ];
  const at = { lat: 18.5, lng: 73.8, hoverText: "DG" };
  expect(getMapData({ things_array })).toMatchObject([
    { ...at, id: 1, icon: thingPin("dot", "running") },
    { ...at, id: 2, icon: thingPin("dot", "notConnected") },
  ]);
});
