import { expect, test } from "vitest";
import type { ThingCategory } from "@/data/records";
import type { DevicePageProps } from "@/devices";
import { firstProblem } from "@/kit/forms/problems";
import { keysOf } from "../shared/catalogue";
import {
  type AssetDraft,
  draftOf,
  problemsOf,
  recordOf,
  type StoredAsset,
  withThingType,
} from "./asset-draft";
import { listPathOf } from "./AssetFrame";
import { handleCheckParams, handleSelectAll, withDevice } from "./ticks";

const derived = (key: string, derived_from: string[]) => ({ key, source: "derived_optional", derived_from });
const categories = [
  {
    id: 18,
    parameter_details: [
      { key: "rpm", order: 2 },
      { key: "volt", order: 1 },
      { key: "curr", default_unit: "A" },
      derived("power", ["volt", "curr"]),
      derived("uptime", []),
    ],
  },
  { id: 72, parameter_details: [{ key: "volt" }, derived("uptime", [])] },
] as ThingCategory[];

const stored: StoredAsset = {
  name: "DG",
  category: 18,
  thing_details: { kva: "125" },
  configurations: [
    {
      source_id: 9,
      parameters: [
        { destination_key: "volt", address: "7", source_unit: "kV" },
        { destination_key: "curr" },
        { destination_key: "unknown" },
        { destination_key: "uptime" },
      ],
      system_details: [{ template_id: 1 }],
    },
    {
      source_id: 9,
      parameters: [{ destination_key: "rpm", is_active: 0, address: "8" }],
      system_details: { slave_id: 2 },
    },
  ],
};

const keysByDevice = (draft: AssetDraft, from?: StoredAsset) =>
  recordOf(draft, from, categories).configurations!.map(({ source_id, parameters = [] }) => [
    source_id,
    keysOf(parameters),
  ]);

test("an untouched asset is saved as it is stored, without the power that it could have calculated", () => {
  expect(recordOf(draftOf(stored, categories), stored, categories)).toMatchObject(stored);
});

test("a new asset is sent as entered, with what its device provides", () => {
  const typed = { thingName: " Pump 7 ", latitude: "12.97", longitude: "77.59", address: "Gate 2" };
  const draft = { ...withThingType(draftOf(), 18, categories), ...typed, devices: [9] };
  const ticks = handleCheckParams({}, 9, "general", ["curr"]);
  expect(recordOf({ ...draft, ticks })).toEqual({
    name: "Pump 7",
    latitude: "12.97",
    longitude: "77.59",
    category: 18,
    offline_timeout: "",
    address: "Gate 2",
    parameter_details: {},
    configurations: [
      {
        source_id: 9,
        source_type: "device",
        parameters: [
          { destination_key: "curr", source_unit: "A", destination_unit: "A" },
          { destination_key: "uptime" },
        ],
      },
    ],
    thing_details: {},
    rental_enabled: true,
  });
});

test("ticks change only their own entries", () => {
  const draft = draftOf(stored, categories);
  const ticks = handleCheckParams(handleCheckParams(draft.ticks, 9, "general", ["rpm"]), 9, "general", [
    "volt",
  ]);
  expect(recordOf({ ...draft, ticks }, stored, categories).configurations).toEqual([
    {
      ...stored.configurations![0],
      parameters: [
        { destination_key: "volt", address: "7", source_unit: "kV", is_active: 0 },
        ...stored.configurations![0]!.parameters!.slice(1),
      ],
    },
    { ...stored.configurations![1], parameters: [{ destination_key: "rpm", is_active: 1, address: "8" }] },
  ]);
  expect(keysByDevice({ ...draft, devices: [], ticks: {} }, stored)).toEqual([]);
});

test("another type has its own parameters, and none of the former one's systems", () => {
  const other = withThingType(draftOf(stored, categories), 72, categories);
  const ticks = handleCheckParams(other.ticks, 9, "general", ["volt"]);
  const record = recordOf({ ...other, ticks }, stored, categories);
  expect(record.configurations).toMatchObject([{ source_id: 9, system_details: {} }]);
  expect(record.configurations![0]!.parameters).toEqual([
    { destination_key: "unknown" },
    { destination_key: "volt" },
    { destination_key: "uptime" },
  ]);
});

test("the stored type and a device that is picked again come back with their stored ticks", () => {
  const draft = draftOf(stored, categories);
  const record = recordOf(draft, stored, categories);
  const other = withThingType(draft, 72, categories);
  const ticked = { ...other, ticks: handleCheckParams(other.ticks, 9, "general", ["volt"]) };
  expect(recordOf(withThingType(ticked, 18, categories, draft), stored, categories)).toEqual(record);
  expect(withThingType({ ...ticked, devices: [7] }, 18, categories, draft).ticks).toEqual({});
  const without = { ...draft, devices: [], ticks: {} };
  expect(recordOf({ ...without, ...withDevice(without, 9, draft) }, stored, categories)).toEqual(record);
});

test("a device that is fitted later makes it an IoT thing", () => {
  const idle = { ...stored, configurations: [], is_iot_enabled: 0 };
  const draft = draftOf(idle, categories);
  expect(recordOf(draft, idle, categories)).not.toHaveProperty("is_iot_enabled");
  expect(recordOf({ ...draft, devices: [9] }, idle, categories).is_iot_enabled).toBe(1);
  expect(recordOf({ ...draftOf(), devices: [9] })).not.toHaveProperty("is_iot_enabled");
});

test("no picked device falls silent by a save", () => {
  const before = draftOf(stored, categories);
  const other = withThingType(before, 72, categories);
  const silent = draftOf({ ...stored, configurations: [{ source_id: 9, parameters: [] }] }, categories);
  const problemIn = (draft: AssetDraft, first: AssetDraft) => firstProblem(problemsOf(draft, first));
  const refused = expect.stringContaining("one parameter for each device");
  expect(problemIn(before, before)).toBeUndefined();
  expect(problemIn(other, before)).toEqual(refused);
  expect(problemIn({ ...before, devices: [9, 7] }, before)).toEqual(refused);
  expect(problemIn({ ...silent, thingName: "Renamed" }, silent)).toBeUndefined();
});

test("devices go out by id, derived parameters with their first input, and a device without ticks not at all", () => {
  const draft = { ...withThingType(draftOf(), 18, categories), devices: [9, 7, 5] };
  const ticks = handleSelectAll(handleCheckParams({}, 9, "general", ["volt"]), 5, "general", draft.catalogue);
  expect(keysByDevice({ ...draft, ticks })).toEqual([
    [5, ["rpm", "curr", "uptime"]],
    [9, ["volt", "power"]],
  ]);
  expect(handleSelectAll(ticks, 5, "general", draft.catalogue)).toMatchObject({
    5: { general: [] },
    9: { general: ["volt"] },
  });
});

test.each([
  ["an asset goes back to all assets", {}, "/iot-platform/rental-assets"],
  [
    "an asset of a customer's page goes back to that customer's assets",
    { is_application_filter: true, customer_id: 5 },
    "/iot-platform/customer-management/5/applications/16/rental-assets/list",
  ],
])("whoever is done with %s", (_, within, path) => {
  const page = { application_id: 17, match: { params: { application_id: "16" } }, ...within };
  expect(listPathOf(page as unknown as DevicePageProps)).toBe(path);
});
