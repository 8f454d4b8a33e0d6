import { expect, test } from "vitest";
import { withFields } from "../draft/changes";
import { draftOf } from "../draft/draft";
import type { MachineForms } from "../machine-forms";
import { getModifiedSections, sectionNames } from "./sections";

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
  const described = getModifiedSections({ ...idle, mode: "advanced" }, {}, false, false);
  expect(described).toEqual(["basic", "asset_info", "location"]);
  const station = withFields(draftOf(), { thingType: 22 });
  expect(getModifiedSections(station, forms, false, false)).toEqual(["basic", "device_config", "location"]);
});
