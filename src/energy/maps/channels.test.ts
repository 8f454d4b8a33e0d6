import { expect, it } from "vitest";
import type { Thing } from "@/data/records";
import { channelFiguresOf, getChannels } from "./channels";

const meter = (thing_details: Thing["thing_details"]): Thing => ({
  id: 1,
  name: "Rack",
  category: 77,
  thing_details,
  parameters: [
    { key: "volt1", name: "Voltage", unit: "V", value: 48 },
    { key: "curr1", name: "Current", unit: "A", value: 7 },
    { key: "watt10", name: "Power", unit: "W", value: 300 },
  ],
});

it.each([
  [{ number_of_channels: "2", channel_1: "North" }, ["North", "Channel 2"]],
  [{ number_of_channels: "" }, []],
  [undefined, []],
])("the channels of %j", (details, names) => {
  expect(getChannels(meter(details)).map(({ name }) => name)).toEqual(names);
});

it("a channel that reports 0 shows 0, and never the values of channel 10", () => {
  const row = { thing_id: 1, time: 1, data: { volt1: 0 } };
  const figures = channelFiguresOf(meter({}), row, { number: 1, name: "North" });
  expect(figures.map(({ value, unit }) => [value, unit])).toEqual([
    ["0.00", "V"],
    ["7.00", "A"],
    ["NA", undefined],
  ]);
});
