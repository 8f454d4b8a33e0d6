import { expect, test } from "vitest";
import type { SystemRecord, ThingCategory } from "@/data/records";
import { firstProblem } from "@/kit/forms/problems";
import type { FetchedTemplate } from "../editor/draft/draft";
import { blank, problemsOf, recordOf, systemTemplatesOf, thingTypesOf } from "./record";

const derived = (key: string, source: string) => ({
  key,
  source: "derived_optional",
  derived_from: [source],
});
const generator = {
  id: 18,
  parameter_details: [
    { key: "overheat", type: "fault" },
    { key: "fuel", default_unit: "%" },
    { key: "enrg" },
    derived("fuel_used", "fuel"),
    derived("energy_used", "enrg"),
  ],
} as ThingCategory;
const data = {
  parameters: { general: ["fuel"], fault: ["overheat"] },
  system_details: { template_id: 1 },
  machine_info_template: 8,
};
const templates = {
  things: [{ id: 3, name: "Standby", data }],
  machines: [{ id: 8, name: "125", data: '{"kva":"125","genset_sl_no":"old"}' }],
};

test("a generator gets its template's parameters and machine, and is named by its serial", () => {
  const typed = { latitude: "12.97", longitude: "77.59 ", engine_serial_no: "E1" };
  const entries = { ...blank, ...typed, thing_type: 18, thing_template: 3, device_id: 44 };
  const { configurations, ...record } = recordOf(entries, { category: generator, templates });
  expect(record).toEqual({
    name: "ESN-E1",
    latitude: "12.97",
    longitude: "77.59",
    category: 18,
    thing_templates: { thing_template: 3, machine_info_template: null },
    offline_timeout: "",
    address: "",
    parameter_details: {},
    thing_details: { kva: "125", engine_sl_no: "E1", genset_sl_no: "" },
  });
  expect(configurations).toMatchObject([
    {
      source_id: 44,
      system_details: { template_id: 1 },
      parameters: [
        { destination_key: "fuel", source_unit: "%" },
        { destination_key: "overheat" },
        { destination_key: "fuel_used" },
      ],
    },
  ]);
  const machineOf = (engine_serial_no: string, machines = templates.machines) => {
    const own = { ...entries, thing_name: "Roof", engine_serial_no };
    return recordOf(own, { category: generator, templates: { ...templates, machines } }).thing_details;
  };
  // Its numbers may be typed later, and its template may be gone.
  expect([machineOf(""), machineOf("E1", []), machineOf("", [])]).toEqual([
    { kva: "125", engine_sl_no: "", genset_sl_no: "" },
    { engine_sl_no: "E1", genset_sl_no: "" },
    {},
  ]);
});

test("a template without parameters brings those of its systems, each in a configuration of its own", () => {
  const metered = {
    system_details: [{ template_id: 101 }, { template_id: 102 }],
    machine_info: { kva: "250", genset_sl_no: "old" },
  };
  const ofSystems = { things: [{ id: 4, name: "Metered", data: metered }], machines: [] };
  const entries = { ...blank, thing_type: 18, thing_template: 4, device_id: 44, genset_serial_no: "G1" };
  expect(systemTemplatesOf(entries, ofSystems)).toEqual(["101", "102"]);
  expect(systemTemplatesOf({ ...entries, thing_template: 3 }, templates)).toEqual([]);
  const systems: FetchedTemplate[] = [
    { id: "101", details: { param_values: { general: { fuel: { address: 7 } }, fault: { overheat: {} } } } },
    { id: "102", details: { param_values: { general: { enrg: {} } } } },
  ];
  const record = recordOf(entries, { category: generator, templates: ofSystems, systems });
  expect([record.name, record.thing_details]).toEqual([
    "GSN-G1",
    { kva: "250", engine_sl_no: "", genset_sl_no: "G1" },
  ]);
  const read = record.configurations!.map(({ source_id, system_details, parameters }) => [
    source_id,
    (system_details as SystemRecord).template_id,
    parameters!.map(({ destination_key, address }) => [destination_key, address]),
  ]);
  expect(read).toEqual([
    [
      44,
      "101",
      expect.arrayContaining([
        ["fuel", 7],
        ["overheat", undefined],
      ]),
    ],
    [44, "102", [["enrg", undefined]]],
  ]);
});

test("a generator that gets its device later is described by its template, and has nothing set up yet", () => {
  const metered = { system_details: { template_id: 101 }, machine_info: { kva: "250" } };
  const ofSystems = { things: [{ id: 4, name: "Metered", data: metered }], machines: [] };
  const entries = { ...blank, thing_name: "Roof", thing_type: 18, thing_template: 4 };
  expect(systemTemplatesOf(entries, ofSystems)).toEqual([]);
  expect(recordOf(entries, { category: generator, templates: ofSystems })).toMatchObject({
    name: "Roof",
    thing_templates: { thing_template: 4 },
    thing_details: { kva: "250" },
    configurations: [],
  });
});

test("another type needs no template, and keeps nothing of a generator's entries", () => {
  const entries = { ...blank, thing_type: 67, thing_name: "Truck", device_id: 44, engine_serial_no: "E1" };
  expect(firstProblem(problemsOf(entries))).toBeUndefined();
  expect(firstProblem(problemsOf({ ...entries, thing_type: 18 }))).toBe("Please Select Thing Template");
  expect(firstProblem(problemsOf({ ...entries, latitude: "north" }))).toMatch(/Latitude/);
  const { thing_details, configurations } = recordOf(entries, { templates });
  expect([thing_details, configurations]).toEqual([
    {},
    [{ source_id: 44, source_type: "device", parameters: [] }],
  ]);
});

test.each([
  ["", "", true],
  ["-33.9", "151.2", true],
  ["90", "-180", true],
  ["90.1", "0", false],
  ["0", "180.1", false],
])("a thing can be added at %s, %s: %s", (latitude, longitude, isPlace) => {
  const entries = { ...blank, thing_type: 67, thing_name: "Truck", latitude, longitude };
  const problem = isPlace ? undefined : "Please enter a valid Latitude and Longitude";
  expect(firstProblem(problemsOf(entries))).toBe(problem);
});

test.each([
  [1, 12, [71, 18]],
  [722, 17, [71, 18]],
  [1100, 17, [18]],
])("the types that client %i is offered", (client_id, application_id, ids) => {
  const catalogue = {
    applications: [{ id: 16, name: "DG", categories: [71, 5, 18] }],
    categories: [generator, { ...generator, id: 71 }],
  };
  expect(thingTypesOf(catalogue, 16, { client_id, application_id }).map(({ id }) => id)).toEqual(ids);
});
