import { expect, it } from "vitest";
import type { Thing } from "@/data/records";
import { isOn, maximumText, partsOf, readingText, withStates } from "./parts";

const keys = [
  "flow_rate_10",
  "flow_rate_2",
  "flow_rate_3",
  "totalized_flow_2",
  "totalized_flow_10",
  "motor_current_01",
  "motor_status_1",
];
const thing: Thing = {
  id: 1,
  name: "Station",
  category: 43,
  parameters: keys.map((key) => ({ key, name: key })),
};

it("finds what belongs together, in the order that people count", () => {
  const { level, flows, motors } = partsOf(thing);
  const namesOf = (pairs: typeof flows) => pairs.map(({ main, partner }) => [main.key, partner.key]);
  expect(level).toBeUndefined();
  expect(namesOf(flows)).toEqual([
    ["flow_rate_2", "totalized_flow_2"],
    ["flow_rate_10", "totalized_flow_10"],
  ]);
  expect(namesOf(motors)).toEqual([["motor_current_01", "motor_status_1"]]);
});

it.each([
  ["1802.2499", "1802.25"],
  ["0.004", "0"],
  ["-0.001", "0"],
  ["", "_"],
  [null, "_"],
  ["off", "_"],
])("the reading %o is written %s", (value, text) => expect(readingText(value)).toBe(text));

it("a gap is no reading: the highest of a cold day stays below zero", () => {
  expect(
    maximumText([
      [1, -4.5],
      [2, null],
      [3, -2.25],
    ]),
  ).toBe("-2.25");
  expect(maximumText([])).toBe("_");
});

it("a motor's word and its number mean the same", () => {
  expect(["On", 1, "1", "Off", 0, null, ""].map(isOn)).toEqual([
    true,
    true,
    true,
    false,
    false,
    false,
    false,
  ]);
  const statesOf = (motor_status_1: unknown) =>
    withStates({ motor_status_1, flow_rate_2: "1" }, partsOf(thing));
  expect(statesOf("On")).toEqual({ motor_status_1: 1, flow_rate_2: "1" });
  expect(statesOf("Off")).toEqual({ motor_status_1: 0, flow_rate_2: "1" });
  expect(statesOf(null)).toEqual({ motor_status_1: null, flow_rate_2: "1" });
});
