import type { Mission, Thing, ThingDataRow } from "@/data/records";
import { daysOf, lastDays, toIsoTime } from "@/data/time";
import { describeFile } from "@/reports/framework/file-blocks";
import { sectionsOf } from "@/reports/framework/job";
import { sampleContext } from "@/reports/framework/samples";
import { mergeParamConfig } from "@/reports/framework/switches";
import { type DailyData, generatorDays } from "@/reports/generator/daily";
import { generatorDayKeys } from "@/reports/generator/day-row";
import type { Figure } from "../measure";

const range = lastDays(30);
const things = Array.from({ length: 2000 }, (_, place): Thing => ({
  id: place + 1,
  name: `Generator ${place + 1}`,
  category: 18,
  parameters: ["fuel", "enrg", "load_percentage"].map((key) => ({ key, name: key })),
  thing_details: { make: "Halden", model: "A", kva: "125", capacity: "400" },
}));

const eachDay = <Item>(itemOf: (thing_id: number, time: number) => Item) =>
  daysOf(range).flatMap((time) => things.map(({ id }) => itemOf(id, time)));

const valuesOf = (keys: string[], attributes: string[], seed: number) =>
  Object.fromEntries(
    keys.map((key, place) => [
      key,
      Object.fromEntries(attributes.map((name) => [name, ((seed * (place + 7)) % 99_991) / 100])),
    ]),
  );

const rowsOf = (keys: string[], attributes: string[]) =>
  eachDay((thing_id, time): ThingDataRow => ({
    thing_id,
    time,
    parameter_values: valuesOf(keys, attributes, thing_id + time),
  }));

const data: DailyData = {
  days: {
    sums: rowsOf(generatorDayKeys.sums, ["sum", "avg"]),
    levels: rowsOf(generatorDayKeys.levels, ["initial", "snapshot"]),
  },
  missions: eachDay((id, time): Mission => ({
    Id: id + time,
    Devices: [String(id)],
    StartDate: toIsoTime(time + 3600),
    EndDate: toIsoTime(time + 7200),
    Details: { aggregate_data: valuesOf(["calculated_runhour", "load_percentage"], ["sum", "avg"], id) },
  })),
};
const text = JSON.stringify(data);

const context = sampleContext({
  range,
  isFile: true,
});
const config = mergeParamConfig({}, "daily_report");

export default [
  {
    name: "the daily report of 2,000 sets over 31 days against parsing the replies' JSON",
    work() {
      const sections = sectionsOf(generatorDays, { data, things, context, config });
      return describeFile(generatorDays, sections, context, {
        title: "Daily Report",
        file_name: "Daily Report",
      });
    },
    against: () => JSON.parse(text),
    atMost: 5,
  },
] satisfies Figure[];
