import { ThingCategoryId } from "@/data/records";
import { assetsOf } from "@demo/world/assets";
import { DAY } from "@demo/world/calendar";
import { now } from "@demo/world/clock";
import { rowsOf } from "@demo/world/rows";
import { thingOf } from "@demo/world/thing-records";
import { customerOf } from "@demo/customers";
import type { Figure } from "./measure";

const fleet = assetsOf(customerOf(3006)!);
const things = fleet.map((asset) => thingOf(asset));

const generators = assetsOf(customerOf(3001)!).filter(
  ({ category }) => category === ThingCategoryId.generator,
);
const runHours = (days: number) => () =>
  generators.map((asset) =>
    rowsOf(asset, {
      data_type: "aggregate",
      aggregation_period: DAY,
      parameters: ["calculated_runhour"],
      parameter_attributes: ["sum"],
      from_time: now() - days * DAY,
      upto_time: now(),
    }),
  );

export default [
  {
    name: `the demo platform's list of ${fleet.length} things against writing it as text`,
    work: () => JSON.stringify(fleet.map((asset) => thingOf(asset))),
    against: () => JSON.stringify(things),
    atMost: 10,
  },
  {
    name: "the demo platform's run hours of a year against those of a month",
    work: runHours(360),
    against: runHours(30),
    atMost: 24,
  },
] satisfies Figure[];
