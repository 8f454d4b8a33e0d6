import { expect, test } from "vitest";
import type { Event } from "@/data/records";
import { readIsoTime } from "@/data/time";
import type { DownloadRequest } from "@/kit/report/headless";
import type { Section } from "../../framework/builder";
import { cellsOf, fileTextsOf, sampleContext, sampleThing } from "../../framework/samples";
import { hostChoice, optionsOf } from "./choice";
import { violations } from "./violations";

const parameters = [
  { key: "so2", name: "SO<sub>2</sub>" },
  { key: "ph", name: "pH" },
  { key: "data_availability", name: "Availability" },
];
const things = [1, 2].map((id) => sampleThing(id, [], { parameters }));
const event = (entity_id: number, tags: string[], details?: Event["details"]): Event => ({
  entity_id,
  generated_at: readIsoTime("2026-03-02T15:00"),
  tags,
  details,
});
const rule_data = {
  param_view_name: "SO<sub>2</sub>",
  param_view_unit: "mg/Nm<sup>3</sup>",
  param_threshold: "80",
};
const events = [
  event(1, ["so2", "Warning"], { param_value: 81.5, rule: { rule_data } }),
  event(1, ["ph", "Danger"], { param_value: 9, rule: { rule_data: { param_view_name: "pH" } } }),
  event(1, ["ph"]),
  event(2, ["so2", "Danger"]),
  event(3, ["so2", "Danger"]),
];
const build = (input: Partial<DownloadRequest>) =>
  violations.build(
    events,
    things,
    sampleContext({ choice: hostChoice(input as DownloadRequest, things), isFile: true }),
  );
const [so2, ph] = [
  { label: "SO2", value: "so2" },
  { label: "pH", value: "ph" },
];

test.each<[Partial<DownloadRequest>, string[]]>([
  [{}, ["Thing 1|1|1|1|0|0|1", "Thing 2|0|1|0|1|0|0"]],
  [{ violation_type: ["Exceedance"], parameters: [] }, ["Thing 1|1|0|1", "Thing 2|1|1|0"]],
  [{ parameters: [ph] }, ["Thing 1|0|1|0|1", "Thing 2|0|0|0|0"]],
  [{ parameters: { 1: [so2], 2: [ph] } }, ["Thing 1|1|0|1|0||", "Thing 2|0|0|||0|0"]],
])("the summary counts what was chosen for each thing (%#)", (input, rows) => {
  expect(cellsOf(build(input)[0]!).map((cells) => cells.join("|"))).toEqual(rows);
});

test("of more parameters than anybody looks through, the screen keeps those with violations, and a file all", () => {
  const many = Array.from({ length: 41 }, (_, place) => ({ key: `p${place}`, name: `P${place}` }));
  const plant = sampleThing(1, [], { parameters: [...many, { key: "so2", name: "SO2" }] });
  const told = (isFile: boolean) => {
    const context = sampleContext({ choice: hostChoice({} as DownloadRequest, [plant]), isFile });
    const [{ columns, note }] = violations.build(events, [plant], context) as [Section];
    return [columns.length, columns.at(-1)!.title, note];
  };
  const note = "Parameters without violations are left out here. The files have all of them.";
  // Station, total and SO2; in a file each has a column for warnings, and one for exceedances.
  expect([told(false), told(true)]).toEqual([
    [3, "SO2", note],
    [1 + 2 * 43, "Exceedance", undefined],
  ]);
});

test("a file has an empty line before its summary, and none before a thing's name", () => {
  const texts = fileTextsOf(violations.blocks!(build({}), sampleContext()));
  expect(texts).toEqual(["\nSummary", "Table", "Thing 1", "Table", "Thing 2", "Table"]);
});

test("different parameters of one name are told apart", () => {
  const machines = ["temp", "temperature"].map((key, id) =>
    sampleThing(id, [], { parameters: [{ key, name: "Temperature" }] }),
  );
  expect(optionsOf(...machines).map(({ label }) => label)).toEqual([
    "Temperature (temp)",
    "Temperature (temperature)",
  ]);
  expect(optionsOf(machines[0]!)[0]!.label).toBe("Temperature");
});

test("the list has units without markup, and no event without a level", () => {
  expect(cellsOf(build({})[1]!)).toEqual([
    ["02 Mar 2026, 15:00", "SO2", "Warning", "81.50 mg/Nm³", "80.00 mg/Nm³"],
    ["02 Mar 2026, 15:00", "pH", "Exceedance", "9.00", "NA"],
  ]);
});
