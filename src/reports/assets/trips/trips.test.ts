import { expect, test } from "vitest";
import type { Section } from "../../framework/builder";
import { cellsOf, sampleContext, sampleRun, sampleThing, summaryValuesOf } from "../../framework/samples";
import { machineTrips } from "./machine-trips";
import { vehicleTrips } from "./vehicle-trips";

const truck = sampleThing(1, [], { category: 67, thing_details: { capacity: "200" } });
const electric = sampleThing(2, [], { category: 76 });
const missions = [
  sampleRun(1, "2026-03-01T23:00", "2026-03-02T00:59", {
    calculated_runhour: 7140,
    distance_travelled: 60,
    fuel_consumption: 12,
    fuel: { initial: 50, snapshot: 44 },
    speed: { avg: 31 },
    calculated_mains_energy: 8,
    mt_energy: { initial: 0, snapshot: 8 },
  }),
  sampleRun(1, "2026-03-02T08:00", "2026-03-02T08:01", {
    distance_travelled: 0,
    fuel_consumption: 0,
    calculated_mains_energy: 0,
  }),
  sampleRun(1, "2026-03-02T09:00", "NA", { calculated_runhour: 600, distance_travelled: 5 }),
  sampleRun(2, "2026-03-02T09:00", "2026-03-02T10:00", { vbat_consumed: 15 }),
];
const linesOf = (section: Section, count: number) =>
  cellsOf(section).map((cells) => cells.slice(0, count).join("|"));

test.each([
  {
    isFile: false,
    lines: [
      "02 Mar 2026|Trip-1|08:00|08:01|0.00|-|-|0.00|-|-|-",
      "01 Mar 2026|Trip-1|23:00|00:59 (02 Mar 2026)|60.00|01 : 59 : 00|100.00|12.00|88.00|5.00|31.00",
    ],
    summary: ["60.00 Km", "01:59:00 Hrs", "12.00 L", "30.25 Km/Hr", 3, "20.00 Km"],
  },
  {
    isFile: true,
    lines: [
      "02 Mar 2026|Trip 2|08:00|08:01|-|-|-|-|-|-|-",
      "01 Mar 2026|Trip 1|23:00|00:59|60.00|01 : 59 : 00|100.00|12.00|88.00|0.20|31.00",
    ],
    summary: ["60.00 Km", "01:59:00 Hrs", "12.00 L", "30.25 km/Hr", 2, "30.00 Km"],
  },
])("a truck keeps its fuel beside an electric vehicle (file: $isFile)", ({ isFile, lines, summary }) => {
  const [ofTruck, ofElectric] = vehicleTrips.build(missions, [truck, electric], sampleContext({ isFile }));
  expect(linesOf(ofTruck!, 11)).toEqual(lines);
  expect(summaryValuesOf(ofTruck!)).toEqual(summary);
  expect(cellsOf(ofElectric!)[0]!.slice(4, 8)).toEqual(["-", "-", "-", "15.00"]);
});

test.each([
  [
    false,
    [
      "02 Mar 2026|Trip-1|08:00|08:01|-|-|0.00|-",
      "01 Mar 2026|Trip-1|23:00|00:59 (02 Mar 2026)|01 : 59 : 00|0.00|8.00|8.00",
    ],
    3,
  ],
  [
    true,
    ["02 Mar 2026|Trip 2|08:00|08:01|-|-|-|-", "01 Mar 2026|Trip 1|23:00|00:59|01 : 59 : 00|0.00|8.00|8.00"],
    2,
  ],
])("a machine without details has its meter readings (file: %s)", (isFile, lines, count) => {
  const [section, idle] = machineTrips.build(
    missions,
    [sampleThing(1, []), sampleThing(3, [])],
    sampleContext({ isFile }),
  );
  expect(linesOf(section!, 8)).toEqual(lines);
  expect(summaryValuesOf(section!)).toEqual(["01:59:00 Hrs", "8.00 kWh", count]);
  expect(idle!.summary).toEqual([]);
});
