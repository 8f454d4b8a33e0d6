import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { AggregationPeriod } from "../records";
import { fetchMissionList, getEvents, getfaultApi, getThingDailyAggrData, getThingRows } from "./requests";

const ids = { client_id: 5, application_id: 16 };
const answers = vi.fn<(address: string, request: RequestInit) => object>();

beforeEach(() => {
  vi.useFakeTimers({ toFake: ["Date"], now: Date.UTC(2026, 2, 31, 10) });
  answers.mockReset().mockReturnValue({ status: "success" });
  vi.stubGlobal("fetch", async (...asked: Parameters<typeof answers>) => Response.json(answers(...asked)));
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

const day = (month: number, date: number) => Date.UTC(2026, month - 1, date) / 1000;
const runs = {
  ...ids,
  OrderBy: "desc",
  ResultsPerPage: 50,
  task_type: 1,
  thing_list: [7],
  GetDetails: true,
  get_counts: false,
  get_summary: false,
  get_trends: false,
};
const readings = { parameters: ["rnhr"], things: [7, 8], from_time: 3600, upto_time: 7200 };

it.each<[string, () => Promise<unknown>, query: string, body?: object]>([
  [
    "all events of a window",
    () => getEvents(ids, [10, 20]),
    "get_details=true&generated_after=10&generated_before=20",
  ],
  [
    "those of the thing in an open panel",
    () => getEvents(ids, [10, 20], 7),
    "get_details=true&generated_after=10&generated_before=20&entity_type=thing&entity_id=7",
  ],
  [
    "the newest fault of a thing within 30 days",
    () => getfaultApi(ids, 7),
    `from_time=${day(3, 1)}&upto_time=${day(4, 1) - 1}&results_per_page=1&thing_id=7`,
  ],
  [
    "the runs of a thing in five years",
    () => fetchMissionList(ids, 7),
    "",
    { ...runs, StartAfter: "2021-04-01T00:00:00.000Z", StartBefore: "2026-03-31T23:59:59.000Z" },
  ],
  [
    "readings as they came",
    () => getThingRows(ids, [7, 8], [3600, 7200], AggregationPeriod.raw, ["rnhr"]),
    "",
    { ...readings, data_type: "raw", aggregation_period: 0, parameter_attributes: [] },
  ],
  [
    "what they came to by the hour",
    () => getThingRows(ids, [7, 8], [3600, 7200], AggregationPeriod.hour, ["rnhr"], ["sum"]),
    "",
    { ...readings, data_type: "aggregate", aggregation_period: 3600, parameter_attributes: ["sum"] },
  ],
  [
    "what the trends of its machines add up, by the day",
    () => getThingDailyAggrData(ids, [7, 8], [day(3, 30), day(4, 1) - 1]),
    "",
    {
      // The first day of a customer further east has begun before.
      from_time: day(3, 30) - 43_200,
      upto_time: day(4, 1) - 1,
      things: [7, 8],
      data_type: "aggregate",
      aggregation_period: 86_400,
      parameter_attributes: ["sum"],
      parameters: ["calculated_runhour", "enrg", "calculated_energy", "fuel_consumption"],
    },
  ],
])("a live page asks for %s", async (_, ask, query, body) => {
  await ask();
  expect(answers).toHaveBeenCalledOnce();
  const [address, request] = answers.mock.calls[0]!;
  // Runs are asked for at one address for all customers: the body says whose.
  expect(`${address} ${String(request.body)}`).toMatch(
    /\/clients\/5\/applications\/16\/|"client_id":5,"application_id":16/,
  );
  expect([address.split("?")[1] ?? "", request.body && JSON.parse(String(request.body))]).toEqual([
    query,
    body,
  ]);
});

it("a customer without machines has no readings, and none are asked for", async () => {
  expect(await getThingRows(ids, [], [3600, 7200], AggregationPeriod.hour, ["rnhr"], ["sum"])).toEqual([]);
  expect(answers).not.toHaveBeenCalled();
});

it("what a page gets is what came, and never an empty list in place of a refusal", async () => {
  expect(await getEvents(ids, [10, 20])).toEqual({ events: [], event_types: [] });
  const happened = { events: [{ message: "Started", type: 2 }], event_types: [{ id: 2, name: "activity" }] };
  answers.mockReturnValue({ response: { status: "success", ...happened, total_results: 1 } });
  expect(await getEvents(ids, [10, 20])).toEqual(happened);
  answers.mockReturnValue({ status: 403, message: "Not yours" });
  const asked = [getEvents(ids, [10, 20]), getfaultApi(ids, 7), fetchMissionList(ids, 7)];
  for (const reply of asked)
    await expect(reply).rejects.toMatchObject({ kind: "refused", message: "Not yours" });
});
