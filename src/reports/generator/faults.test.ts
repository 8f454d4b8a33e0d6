import { expect, test } from "vitest";
import { sampleThing } from "../framework/samples";
import { faultSectionsOf } from "./faults";

const names = { oil: "Low Oil", heat: "Overheat", heat_2: "Overheat" };
const set = sampleThing(1, [], {
  parameters: Object.entries(names).map(([key, name]) => ({ key, name, type: "fault" })),
});
const fault = (key: string, start_time: number, minutes: number) => ({
  thing_id: 1,
  fault: key,
  start_time,
  end_time: minutes && start_time + minutes * 60,
});

test.each([
  [[], "NA", ""],
  [[fault("oil", 0, 0)], "Low Oil* NA", "Low Oil 1"],
  [[fault("heat", 100, 90), fault("oil", 300, 0)], "Overheat (01:30)", "Low Oil 1, Overheat 1"],
  [
    [fault("oil", 100, 90), fault("heat", 200, 90), fault("oil", 7000, 0)],
    "Overheat (01:30)",
    "Low Oil 2, Overheat 1",
  ],
  [
    [fault("heat", 100, 1), fault("heat_2", 200, 2), fault("other", 300, 9)],
    "Overheat (00:02)",
    "Overheat 2",
  ],
])("the longest fault and the shares, case %#", (faults, highest, shares) => {
  const [section] = faultSectionsOf(faults, [set], 1);
  expect(section!.highest).toBe(highest);
  expect(section!.slices.map(({ name, y }) => `${name} ${y}`).join(", ")).toBe(shares);
});
