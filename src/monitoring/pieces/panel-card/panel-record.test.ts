import { expect, it } from "vitest";
import { getPanelData, type PanelOptions } from "./panel-record";

const options: PanelOptions = { level: "smoothed", estimate: "never", lastRun: ["rnhr", "fuel_consumption"] };

it.each([
  ["a run of no time", {}, ["00 : 00 Hrs", "NA"]],
  ["nothing, where the page wants it so", { hidesMissingRun: true }, []],
])("the card of a machine that never ran shows %s", (_name, choice, expected) => {
  const thing = { id: 1, name: "DG 1", category: 18 };
  const { lastTripDetails } = getPanelData({
    thing,
    row: { thing_id: 1, time: 0, data: {} },
    digest: { param_data: [] },
    missions: [],
    options: { ...options, ...choice },
  });
  expect(lastTripDetails?.paramDetails?.map(({ value }) => value)).toEqual(expected);
});
