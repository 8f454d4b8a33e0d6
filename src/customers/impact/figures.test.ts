import { expect, test } from "vitest";
import { figuresOf } from "./figures";

test("each figure of the platform's reach stands over its own name", () => {
  const statistics = {
    machines_connected: 12_000,
    operational_monitored: 5400,
    triggers: 77,
    operational_reduced: 36_060,
  };
  expect(figuresOf(statistics).map(({ title, value }) => `${title}: ${value}`)).toEqual([
    "Connected Machines: 12000",
    "Operational Hours Monitored: 01 : 30 Hrs",
    "Actionable Triggers: 77",
    "Operational Man Hour Reduced: 10 : 01 Hrs",
  ]);
});
