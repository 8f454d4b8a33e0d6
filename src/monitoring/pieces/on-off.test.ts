import { expect, test } from "vitest";
import { seriesOfStates } from "./on-off";

test("of thousands of readings a machine is drawn as on from the one that says so until that which says it is off", () => {
  const changes = [0, 25_000, 40_001, 59_990];
  const stateAt = (minute: number) => changes.filter((change) => change <= minute).length % 2;
  const readings = Array.from({ length: 60_000 }, (_, minute): [number, number] => [minute, stateAt(minute)]);
  const { step, data } = seriesOfStates(readings);
  expect(data.length).toBeLessThan(5000);
  // A step to the left holds until the next point, and every other draws the time before it.
  const drawnAt = (minute: number) =>
    (step === "left" ? data.findLast(([at]) => at <= minute) : data.find(([at]) => at > minute))?.[1];
  const looked = changes.flatMap((change) => [change, change + 1, change + 5]).concat(24_999, 40_000);
  expect(looked.map(drawnAt)).toEqual(looked.map(stateAt));
});
