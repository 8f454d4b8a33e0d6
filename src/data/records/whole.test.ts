import { expect, test } from "vitest";
import type { ThingDataReply, ThingDataRow } from "./readings";
import { wholeRows, wholeThingsList } from "./whole";

test("things get what pages count on, and keep their configuration as it came", () => {
  const thing_details = { kva: null, make: "" };
  const parameters = [{ key: "fuel", value: null, unit: null }, { name: "Keyless" }, null];
  const things = [
    { id: "7", name: null, latitude: null, parameters, thing_details },
    { name: "No id" },
    null,
    { id: 8, name: "Mill", category: "18", latitude: 18.9 },
  ];
  expect(wholeThingsList({ things } as never).things).toStrictEqual([
    {
      id: 7,
      name: "Thing 7",
      category: 0,
      latitude: undefined,
      parameters: [{ key: "fuel", name: "fuel", value: null }],
      thing_details: { kva: null, make: "" },
    },
    // Some services write the category as a text.
    { id: 8, name: "Mill", category: 18, latitude: 18.9 },
  ]);
});

test("kinds of things without a name or an id, and their parameters without a key", () => {
  const parameter_details = [{ key: "fuel", name: "Fuel" }, { name: "Keyless" }];
  const things_categories = [{ id: 18, name: null, parameter_details }, { name: "No id" }, null];
  expect(wholeThingsList({ things_categories } as never).things_categories).toStrictEqual([
    { id: 18, name: "Type 18", parameter_details: [{ key: "fuel", name: "Fuel" }] },
  ]);
});

test("a refusal does not become an empty list", () => {
  expect(wholeThingsList({ status: 403 })).toStrictEqual({ status: 403 });
  expect(wholeRows({ status: 403 } as ThingDataReply, "thing_id", [1])).toStrictEqual({ status: 403 });
});

test.each([
  [[1], [1, 1]],
  [[1, 2], [1]],
])("rows of the things %j: one that names no thing counts only where one was asked for", (asked, owners) => {
  const data = [{ thing_id: "1", time: "5" }, { time: 5, parameter_values: null }, { thing_id: 1 }];
  expect(wholeRows({ data: data as unknown as ThingDataRow[] }, "thing_id", asked).data).toEqual(
    owners.map((thing_id) => ({ thing_id, time: 5, parameter_values: {} })),
  );
});
