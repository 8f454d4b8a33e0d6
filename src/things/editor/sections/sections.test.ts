import { expect, test } from "vitest";
import { categoryFormsOf } from "@demo/forms";
import type { ThingAttributes, ThingInfo } from "@/data/records";
import { withFields } from "../draft/changes";
import { draftOf } from "../draft/draft";
import { type MachineForms, machineFormsOf } from "../machine-forms";
import { getModifiedSections, type SectionKey, sectionNames, sectionScore } from "./sections";

const forms = { advanced: {}, remote_control: {} } as MachineForms;
const all = Object.values(sectionNames);
const without = (...names: string[]) => all.filter((name) => !names.includes(name));
const [push, calibration, switched] = [
  "3rd Party Data Transmission",
  "Calibration Settings",
  "Mobile Advanced",
];

test.each<[string, number, onPhone: boolean, showsAdvanced: boolean, names: string[]]>([
  ["an air station", 22, false, false, without(switched)],
  ["an air station on a phone", 22, true, false, without(push, calibration)],
  ["the same with its advanced settings", 22, true, true, all],
  ["a flow meter", 86, false, false, without(switched, calibration)],
  ["a generator on a phone", 18, true, true, without(switched, push, calibration)],
])("%s has its sections", (_, thingType, onPhone, showsAdvanced, names) => {
  const draft = { ...withFields(draftOf(), { thingType }), mode: "advanced" as const };
  const shown = getModifiedSections(draft, forms, onPhone, showsAdvanced);
  expect(shown.map((key) => sectionNames[key])).toEqual(names);
});

test("a generator without IoT has neither device nor parameters, and a station no machine in the quick view", () => {
  const idle = withFields(draftOf(), { thingType: 18, is_iot_enabled: false });
  const described = [{}, { advanced: forms.advanced }, { remote_control: forms.remote_control }].map(
    (known) => getModifiedSections({ ...idle, mode: "advanced" }, known, false, false),
  );
  const always = ["basic", "asset_info", "location"];
  expect(described).toEqual([always, [...always, "advanced"], [...always, "remote_control"]]);
  const station = withFields(draftOf(), { thingType: 22 });
  expect(getModifiedSections(station, forms, false, false)).toEqual(["basic", "device_config", "location"]);
});

const named: Partial<ThingInfo> = { customer_id: 5, name: "Roof" };
const fitted = {
  source_id: 9,
  system_details: { template_id: 101 },
  parameters: [{ destination_key: "fuel" }],
};
const ratings = { kva: "125", capacity: "250", dg_type: "diesel" };

/** Of each section: 0 stands for one that isn't begun, 1 for one that lacks something, 2 for a complete one. */
test.each<[string, Partial<ThingInfo> | undefined, ThingAttributes, scores: number[]]>([
  ["a new thing", undefined, {}, [0, 0, 0, 0, 0]],
  ["a generator with a name alone", { ...named, category: 18, latitude: 12.97 }, {}, [2, 0, 0, 0, 0]],
  [
    "a generator without all of its ratings, or anything that its device reads",
    { ...named, category: 18, latitude: 12.97, longitude: 77.59, configurations: [{ source_id: 9 }] },
    { kva: "125" },
    [2, 2, 1, 2, 0],
  ],
  [
    "a generator that only lacks its place",
    { ...named, category: 18, configurations: [fitted] },
    ratings,
    [2, 2, 2, 0, 2],
  ],
  [
    "a station whose analyser has no number",
    { ...named, category: 22 },
    { parts: [{ parameters_measured: ["so2"] }] },
    [2, 0, 1, 0, 0],
  ],
  [
    "a station with its analyser",
    { ...named, category: 22 },
    { parts: [{ parameters_measured: ["so2"], serial_no: "A1" }] },
    [2, 0, 2, 0, 0],
  ],
])("the editor tells how complete the sections of %s are", (_, stored, thing_details, scores) => {
  const category = { id: 18, name: "DG Set", parameter_details: [{ key: "fuel", name: "Fuel" }] };
  const draft = draftOf(stored && ({ ...stored, thing_details } as ThingInfo), stored && (category as never));
  const keys: SectionKey[] = ["basic", "device_config", "asset_info", "location", "parameters"];
  expect(keys.map((key) => sectionScore(key, draft, machineFormsOf(categoryFormsOf(18))))).toEqual(scores);
});
