import { beforeEach, expect, test, vi } from "vitest";
import { getThingsParameterData } from "@/data/endpoints/data";
import { lastDays, now, previous, today, type TimeRange } from "@/data/time";
import type { TrendSeries } from "./description";
import { loadTrends, type TrendPoints, withLivePoints } from "./points";

vi.mock("@/data/endpoints/data");
const ask = vi.mocked(getThingsParameterData);

const series: TrendSeries[] = [
  { key: "fuel", kind: "level" },
  { key: "vbat", kind: "level", bySnapshot: true },
  { key: "distance", kind: "sum" },
];
const load = (window: () => TimeRange, isRaw: boolean, known?: TrendPoints, isAlwaysDaily = false) =>
  loadTrends(
    { client_id: 1, application_id: 16 },
    7,
    series,
    { key: "", name: "", window, isRaw },
    isAlwaysDaily,
    known,
  );
const month = () => lastDays(30);

beforeEach(() => void ask.mockReset().mockResolvedValue({ status: "success", data: [] }));

test.each([
  ["today", today, true, false, ["0 fuel,vbat ", "3600 distance sum"]],
  ["a month", month, false, false, ["86400 fuel avg", "3600 vbat snapshot", "86400 distance sum"]],
  ["today, where sums are always daily", today, true, true, ["0 fuel,vbat ", "86400 distance sum"]],
])("each series is asked for as it is drawn over %s", async (_name, window, isRaw, isAlwaysDaily, asked) => {
  await load(window, isRaw, undefined, isAlwaysDaily);
  expect(
    ask.mock.calls.map(([, query]) =>
      [query.aggregation_period, query.parameters.join(), query.parameter_attributes.join()].join(" "),
    ),
  ).toEqual(asked);
  expect(ask.mock.calls.map(([ids]) => ids)).toEqual(asked.map(() => ({ client_id: 1, application_id: 16 })));
});

test.each([
  ["today, though it had no readings", today, true, [0]],
  ["not yesterday", () => previous("day"), true, []],
  ["no averages", month, false, []],
])("a live 0 joins %s", async (_name, window, isRaw, values) => {
  const raw_data = [7, 8].map((thing_id) => ({ thing_id, time: now(), data: { fuel: thing_id - 7 } }));
  const stored = { thing_id: 7, time: window()[0] - 60, data: { fuel: 3 } };
  const live = { raw_data: [stored, ...raw_data], hr_data: [], day_data: [], event_data: [] };
  const { points } = withLivePoints(await load(window, isRaw), 7, live);
  expect(points["fuel"]!.flatMap(([, value]) => value ?? [])).toEqual(values);
});

test.each([
  ["the sums of today", today, ["distance"]],
  ["nothing of yesterday", () => previous("day"), []],
])("a renewal asks for %s, and keeps the readings", async (_name, window, keys) => {
  const [from] = window();
  ask.mockResolvedValue({
    status: "success",
    data: [{ thing_id: 7, time: from + 60, parameter_values: { fuel: 40 } }],
  });
  const known = await load(window, true);
  ask.mockClear();
  expect((await load(window, true, known)).points["fuel"]).toEqual(known.points["fuel"]);
  expect(ask.mock.calls.flatMap(([, { parameters }]) => parameters)).toEqual(keys);
});

test("of the last 24 hours, a renewal lets go of the readings that are older by now", async () => {
  vi.useFakeTimers({ now: Date.parse("2026-03-10T10:00Z") });
  const lastHours = (): TimeRange => [now() - 86_400, now()];
  const at = (text: string) => Date.parse(text) / 1000;
  const readings: [number, number][] = [
    [at("2026-03-09T10:30Z"), 90],
    [at("2026-03-09T11:30Z"), 80],
    [at("2026-03-10T09:00Z"), 70],
  ];
  ask.mockResolvedValue({
    status: "success",
    data: readings.map(([time, fuel]) => ({ thing_id: 7, time, parameter_values: { fuel } })),
  });
  const known = await load(lastHours, true);
  vi.setSystemTime("2026-03-10T11:00Z");
  const { points } = await load(lastHours, true, known);
  vi.useRealTimers();
  expect(points["fuel"]!.flatMap(([, value]) => value ?? [])).toEqual([80, 70]);
});

test("a refusal is no empty chart", async () => {
  ask.mockResolvedValueOnce({ status: "failure" });
  await expect(load(today, true)).rejects.toThrow("Unable to load data!");
});
