/*
 * Checks the builders of the meter reports without a page or a worker: each test hands sample rows
 * and things to `build` and compares the cells and totals with the texts expected. The newest day
 * comes first in the rows, and in the columns of availability. Readings are given as numbers and
 * as numeric strings, and both must come out formatted alike.
 */
import { expect, test } from "vitest";
import { readIsoTime } from "@/data/time";
import {
  cellsOf,
  sampleContext,
  sampleRow,
  sampleRun,
  sampleThing,
  summaryValuesOf,
} from "../../framework/samples";
import { supplyAvailability } from "./availability";
import { machineDays, meterDays } from "./energy-days";
import { flowDays } from "./flow-days";

// Day sums of 12.5 and -900 must total 12.50, with "-" in the cell of the negative day. The second
// meter lacks the parameter, so it keeps its 5.00 in the row but has no total.
test("a meter without details has its readings, and a negative day is left out of its total", () => {
  const rows = {
    sums: [
      sampleRow(1, "2026-03-01", { calculated_energy: 12.5 }),
      sampleRow(1, "2026-03-02", { calculated_energy: -900 }),
      sampleRow(2, "2026-03-01", { calculated_energy: 5 }),
    ],
    // The first could not be read in the morning, the other in the evening.
    levels: [
      sampleRow(1, "2026-03-01", { enrg: { initial: 0, snapshot: "912.5" } }),
      sampleRow(2, "2026-03-01", { enrg: { initial: "912.5", snapshot: 0 } }),
    ],
  };
  const meters = [sampleThing(1, ["calculated_energy"]), sampleThing(2, [])];
  const sections = meterDays.build(rows, meters, sampleContext());
  expect(cellsOf(sections[0]!)).toEqual([
    ["02 Mar 2026", "-", "-", "-"],
    ["01 Mar 2026", "-", "12.50", "912.50"],
  ]);
  expect(cellsOf(sections[1]!)).toEqual([["01 Mar 2026", "912.50", "5.00", "-"]]);
  expect(sections.flatMap(summaryValuesOf)).toEqual(["12.50 kWh", "-"]);
});

// Two runs start on 1 March, and the star tells that one of them ends on the next date. The run
// without an end leaves its day at 0 but makes the total 3. The run of thing 2 must not be
// counted. 3725 seconds are 1 hour, 2 minutes and 5 seconds.
test("a machine's run counts on the day of its start, and one that goes on only in the total", () => {
  const rows = {
    sums: [
      sampleRow(1, "2026-03-01", { calculated_runhour: 3725, calculated_mains_energy: 40 }),
      sampleRow(1, "2026-03-02", { calculated_mains_energy: 0 }),
    ],
    levels: [sampleRow(1, "2026-03-01", { mt_energy: { initial: 100, snapshot: 140 } })],
  };
  const runs = [
    sampleRun(1, "2026-03-01T08:00", "2026-03-01T08:30"),
    sampleRun(1, "2026-03-01T23:00", "2026-03-02T01:00"),
    sampleRun(1, "2026-03-02T09:00", ""),
    sampleRun(2, "2026-03-02T09:00", "2026-03-02T10:00"),
  ];
  const [section] = machineDays.build(
    [rows, runs],
    [sampleThing(1, ["calculated_mains_energy"])],
    sampleContext(),
  );
  expect(cellsOf(section!)).toEqual([
    ["02 Mar 2026", "-", 0, "-", "0.00", "-"],
    ["01 Mar 2026", "01:02:05", "2 *", "100.00", "40.00", "140.00"],
  ]);
  expect(summaryValuesOf(section!)).toEqual(["01:02:05 Hrs", 3, "40.00 kWh"]);
  expect(section!.note).toContain("more than one date");
});

// The total is 30 - 5 = 25, as the third day has no start. The empty row of thing 2 gives a
// section without rows.
test("a flow meter's volume needs both readings, and may be negative", () => {
  const levels = [
    sampleRow(1, "2026-03-01", { t_flow: { initial: 0, snapshot: "30" } }),
    sampleRow(1, "2026-03-02", { t_flow: { initial: 30, snapshot: 25 } }),
    sampleRow(1, "2026-03-03", { t_flow: { snapshot: 70 } }),
    sampleRow(2, "2026-03-01", {}),
  ];
  const meter = sampleThing(1, [], {
    parameters: [{ key: "t_flow", name: "Total Flow", unit: "m<sup>3</sup>" }],
  });
  const sections = flowDays.build(levels, [meter, sampleThing(2, [])], sampleContext());
  expect(sections.map(cellsOf)).toEqual([
    [
      ["03 Mar 2026", "NA", "70.00", "NA"],
      ["02 Mar 2026", "30.00", "25.00", "-5.00"],
      ["01 Mar 2026", "0.00", "30.00", "30.00"],
    ],
    [],
  ]);
  expect(sections.flatMap(summaryValuesOf)).toEqual(["25.00 m³", "-"]);
});

// Thing 1 has 6 hours of the 8 up to its last data, 75 %, and overall (75 + 0 + 100) / 3 = 58.33;
// its 25 hours on 1 March are capped at 100 %. Thing 2 is measured up to noon from 18:00 the
// evening before: 6 of 18 hours. Thing 3 was last heard at midnight, so its day has no length and
// stays out of the mean.
test("today's availability is measured up to an online meter's last data, else up to now", () => {
  const online = (id: number, last: string) =>
    sampleThing(id, [], { status: "online", last_data_received_time: readIsoTime(last) });
  const meters = [
    online(1, "2026-03-03T08:00"),
    sampleThing(2, [], { status: "offline" }),
    online(3, "2026-03-03T00:00"),
    sampleThing(4, []),
  ];
  // The order counts: `sums[1]`, whose beginning is moved below, has to be the row of thing 2.
  const sums = [
    ...[1, 2, 3].map((id) => sampleRow(id, "2026-03-03", { calculated_avl: 6 * 3600 })),
    sampleRow(1, "2026-03-01", { calculated_avl: 25 * 3600 }),
  ];
  // Its customer's day began while it was still yesterday for the user.
  sums[1]!.began = readIsoTime("2026-03-02T18:00");
  const cells = (isFile: boolean) => {
    const context = sampleContext({ isFile });
    return cellsOf(
      supplyAvailability.build({ sums, at: readIsoTime("2026-03-03T12:00") }, meters, context)[0]!,
    );
  };
  expect(cells(false)).toEqual([
    ["Thing 1", "58.33 %", "75.00 %", "0.00%", "100.00 %"],
    ["Thing 2", "11.11 %", "33.33 %", "0.00%", "0.00%"],
    ["Thing 3", "0.00 %", "-", "0.00%", "0.00%"],
    ["Thing 4", undefined, "0.00%", "0.00%", "0.00%"],
  ]);
  // In a file a day without data has the usual percent text, with its blank, and a meter without
  // data on any day keeps only its name.
  const inFile = cells(true);
  expect(inFile[0]).toEqual(["Thing 1", "58.33 %", "75.00 %", "0.00 %", "100.00 %"]);
  expect(inFile[3]!.filter(Boolean)).toEqual(["Thing 4"]);
});
