import { expect, test } from "vitest";
import type { Thing } from "@/data/records";
import { fuelLevelsOf, levelsFound } from "./levels";

const thing = (id: number, fuel?: unknown, capacity?: unknown): Thing => ({
  id,
  name: `DG ${id}`,
  category: 18,
  thing_details: { capacity: capacity as string },
  parameters:
    fuel === undefined
      ? [{ key: "rpm", name: "rpm" }]
      : [{ key: "fuel", name: "fuel", value: fuel as number }],
});

test("the emptiest tank comes first, with those that have no reading, and only a known tank tells its litres", () => {
  const levels = fuelLevelsOf([
    thing(3, "n/a", 100),
    thing(1, 40, 200),
    thing(2, "12.5", "400"),
    thing(4, 5, 0),
    thing(5, undefined, 100),
    thing(6, 60, "?"),
    // Not low yet.
    thing(7, 20, 100),
    // Nobody has entered anything about it.
    { id: 8, name: "DG 8", category: 18, parameters: [{ key: "fuel", name: "fuel", value: 70 }] },
  ]);
  expect(levels.map(({ id, text }) => [id, text])).toEqual([
    [5, "NA / 100.00 L (NA)"],
    [4, "NA / 0.00 L (5.00 %)"],
    [2, "50.00 L / 400.00 L (12.50 %)"],
    [7, "20.00 L / 100.00 L (20.00 %)"],
    [1, "80.00 L / 200.00 L (40.00 %)"],
    [6, "NA"],
    [8, "NA / 0.00 L (70.00 %)"],
    [3, "NA / 100.00 L (NA)"],
  ]);
  expect(levelsFound(levels, "dg", true).map(({ id }) => id)).toEqual([5, 4, 2]);
  expect(levelsFound(levels, "DG 6", false).map(({ id }) => id)).toEqual([6]);
  expect(levelsFound(levels, "DG 2", true).map(({ id }) => id)).toEqual([2]);
});
