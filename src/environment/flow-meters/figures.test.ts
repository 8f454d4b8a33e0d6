import { afterEach, expect, test, vi } from "vitest";
import type { Thing, ThingDataRow } from "@/data/records";
import { formatTime, startOf } from "@/data/time";
import {
  flowVolumeData,
  kpiData,
  makesOf,
  runStatusOf,
  summedVolume,
  volumeByMeter,
  type Operator,
} from "./figures";
import { customPeriod, periodNamed } from "./ranges";

const DAY = 86_400;
const meterOf = (id: number, more: Partial<Thing> = {}): Thing => ({
  id,
  name: `M${id}`,
  category: 86,
  ...more,
});
const rowOf = (thing_id: number, time: number, sum?: number): ThingDataRow => ({
  thing_id,
  time,
  parameter_values: { t_flow: { sum } },
});

afterEach(() => void vi.useRealTimers());

test("each period has the days or hours that its name says, also at the end of a month", () => {
  vi.useFakeTimers({ now: Date.UTC(2026, 7, 31, 12, 10) });
  const days = (["last_30_days", "this_month", "last_month", "yesterday", "today"] as const).map((name) =>
    periodNamed(name)
      .window.map((at) => formatTime(at, "DD MMM HH:mm"))
      .join(" - "),
  );
  expect(days).toEqual([
    "01 Aug 00:00 - 31 Aug 23:59",
    "01 Aug 00:00 - 31 Aug 23:59",
    "01 Jul 00:00 - 31 Jul 23:59",
    "30 Aug 00:00 - 30 Aug 23:59",
    "31 Aug 00:00 - 31 Aug 23:59",
  ]);
  expect(periodNamed("last_24_hrs").window[0]).toBe(startOf("hour") - DAY);
});

test.each([
  [
    [[4, undefined, 3], [2]],
    ["9.00", "3.00", "4.00", "2.00"],
  ],
  [[[0, 0]], ["NA", "0.00", "NA", "NA"]],
  [[], ["NA", "NA", "NA", "NA"]],
])(
  "figures of meters with the sums %j hour by hour are those of single meters and hours",
  (meters, values) => {
    const period = periodNamed("yesterday");
    const rows = meters.flatMap((sums, meter) =>
      sums.map((sum, hour) => rowOf(meter, period.window[0] + hour * 3600, sum)),
    );
    expect(kpiData(rows, period).map(({ value }) => value)).toEqual(values);
  },
);

test("a range of one's own goes by days from a day and a second on", () => {
  const names = [DAY, DAY + 1].map((span) => kpiData([], customPeriod([0, span]))[1].name);
  expect(names).toEqual([
    "Average Consumption (Hourly, per meter)",
    "Average Consumption (Daily, per meter)",
  ]);
});

test("days of a range that begins at noon keep their rows, by chosen meters and by meter", () => {
  const first = startOf("day", 1_780_000_000);
  const meters = [3, 1, 2].map((id) => meterOf(id));
  const rows = [rowOf(1, first, 5), rowOf(2, first, 7), rowOf(2, first + DAY, 1)];
  const series = flowVolumeData(rows, meters, customPeriod([first + DAY / 2, first + 2.5 * DAY]));
  const columns = (chosen: number[]) => summedVolume(series, chosen).map(([, value]) => value);
  expect(columns([])).toEqual([12, 1, null]);
  expect(columns([1, 3])).toEqual([5, null, null]);

  const orders = ([undefined, "top_ten_assets", "last_ten_assets"] as const).map((order) =>
    volumeByMeter(series, meters, order)
      .map(({ name }) => name)
      .join(" "),
  );
  expect(orders).toEqual(["M1 M2 M3", "M2 M1 M3", "M3 M1 M2"]);
  expect(volumeByMeter(series, meters).map(({ total }) => total)).toEqual([5, 8, 0]);
});

test.each([
  ["offline", "1", "2"],
  ["online", "1", "1"],
  ["online", "abc", "0"],
  ["online", undefined, "1"],
] as const)(
  "a meter that was offline at loading, is %s now and has the machine state %s",
  (status, value, state) => {
    const meter = meterOf(1, {
      status: "offline",
      parameters: value ? [{ key: "mc_st", name: "", value }] : [],
    });
    expect(runStatusOf(meter, [{ thing_id: 1, status }])).toBe(state);
  },
);

test.each<[Operator, string, string]>([
  ["=", "", "Aster 2, Unknown 1, b 1"],
  [">=", "100", "Aster 1, Unknown 1"],
  [">", "100", "Unknown 1"],
  ["<=", "100", "Aster 2"],
  ["<", "100", "Aster 1"],
])("makes with a capacity %s %s", (operator, capacity, makes) => {
  const details = [
    { make: "a", capacity: "50" },
    { make: "a", capacity: "100.5" },
    { capacity: 150 },
    { make: "b" },
  ];
  const meters = details.map((thing_details, id) => meterOf(id, { thing_details }));
  expect(
    makesOf(meters, operator, capacity, { a: "Aster" })
      .map(({ name, count }) => `${name} ${count}`)
      .join(", "),
  ).toBe(makes);
});
