import { expect, test } from "vitest";
import type { ThingsListResponse } from "../records";
import { prepareThingsListData, processThingsList } from ".";

const reply: ThingsListResponse = {
  status: "success",
  things: [
    {
      id: 5,
      name: "Tank",
      category: 71,
      offline_timeout: 600,
      last_data_received_time: 1000,
      thing_details: { capacity: 400 },
      parameters: [
        { key: "fuel_level", name: "Fuel", value: "10" },
        { key: "temp", name: "temp", value: 21 },
        { key: "fuel_level", name: "Fuel again", value: "12" },
      ],
    },
    { id: 6, name: "Silent", category: 18, status: "offline", last_data_received_time: 0 },
  ],
  things_categories: [
    { id: 18, name: "Generator", parent_id: 0 },
    { id: 90, name: "Small", parent_id: 18 },
    { id: 91, name: "Large", parent_id: 18 },
    { id: 95, name: "Below small", parent_id: 90 },
    { id: 71, name: "Tank", parent_id: 0 },
  ],
  data_aggregation_allowed_intervals: [900, 3600, 5400, 86_400],
};

test("derives the lookups of a things list", () => {
  const tank = { id: 5, value: 5, name: "Tank", offline_timeout: 600, category: 71 };
  const silent = { id: 6, value: 6, name: "Silent", offline_timeout: undefined, category: 18 };
  expect(processThingsList(reply)).toEqual({
    all_thing_ids: [5, 6],
    things_list: [tank, silent],
    thing_name_list: { 5: "Tank", 6: "Silent" },
    latest_parameter_data: [
      { thing_id: 5, time: 1000, type: "raw", data: { fuel_level: "12", temp: 21 } },
      { thing_id: 6, time: 0, type: "raw", data: {} },
    ],
    category_list_tree: [
      {
        title: "Generator",
        value: "0-18",
        key: "0-18",
        children: [
          { title: "Small", value: 90, key: 90 },
          { title: "Large", value: 91, key: 91 },
        ],
      },
      { title: "Tank", value: "0-71", key: "0-71", children: [] },
    ],
    sub_category_object: { 90: "Small", 91: "Large" },
    data_aggregation_allowed_intervals: [
      { name: "15 Minutes", value: "900" },
      { name: "1 Hour", value: "3600" },
      { name: "1 Hour30 Minutes", value: "5400" },
      { name: "24 Hours", value: "86400" },
    ],
    param_key_data: ["fuel_level", "temp"],
    param_data: [reply.things![0].parameters![0], reply.things![0].parameters![1]],
  });
  expect(prepareThingsListData(reply)).toEqual({
    ...processThingsList(reply),
    things_list: [
      { ...tank, thing_details: { capacity: 400 } },
      { ...silent, thing_details: undefined },
    ],
  });
});

test.each([
  ["nothing", null],
  ["a refusal", { status: 403, message: "No access" }],
  [
    "null in place of lists",
    { things: null, things_categories: null, data_aggregation_allowed_intervals: null },
  ],
  ["text in place of lists", { things: "none", things_categories: "none" }],
])("%s gives an empty digest", (_, odd) => {
  const digest = processThingsList(odd as ThingsListResponse | null);
  expect(Object.values(digest).every((part) => Object.keys(part).length === 0)).toBe(true);
  expect(Object.keys(digest)).toHaveLength(9);
});

test("a broken thing in the list leaves the others what is known of them", () => {
  const odd = { things: [null, { id: 7, parameters: "none", last_data_received_time: "1000" }] };
  expect(processThingsList(odd as unknown as ThingsListResponse).latest_parameter_data).toEqual([
    { thing_id: 7, time: 1000, type: "raw", data: {} },
  ]);
});
