import { beforeEach, expect, test, vi } from "vitest";
import { getEventsList, getFaultsList, getMissionList } from "@/data/endpoints/data";
import type { Fault } from "@/data/records";
import { readIsoTime, setUserZone } from "@/data/time";
import { Ask } from "./Ask";

vi.mock("@/data/endpoints/data");

const ids = { client_id: 1, application_id: 16 };
const upTo = (count: number) => Array.from({ length: count }, (_, place) => place + 1);
const askFaultsOf = (count: number) => new Ask(ids, upTo(count), [0, 1]).faults();
const asked = () => vi.mocked(getFaultsList).mock.calls.map(([, { thing_id }]) => thing_id);

/** The platform has so many faults of the client, and one of each thing but the refused one. */
const answer = (faultsOfAll: number, refused?: number) =>
  vi.mocked(getFaultsList).mockImplementation(async (_, { thing_id, results_per_page }) => {
    const length = Math.min(thing_id ? 1 : faultsOfAll, Number(results_per_page));
    const faults = Array.from({ length }, () => ({}) as Fault);
    return {
      response:
        thing_id === refused
          ? { status: "403", message: "Not yours" }
          : { status: "success", data: { faults } },
    };
  });

beforeEach(() => vi.clearAllMocks());

test.each([
  ["a few things are asked for one by one", 3, 7, [1, 2, 3], 3],
  ["many are asked for together", 100, 700, [undefined], 700],
  ["but one by one where the platform has more to tell", 12, 100_000, [undefined, ...upTo(12)], 12],
])("%s", async (_, things, faultsOfAll, requests, faults) => {
  answer(faultsOfAll, 0);
  expect(await askFaultsOf(things)).toHaveLength(faults);
  expect(asked()).toEqual(requests);
});

test("one refused thing fails the whole, and those that still wait are not asked for", async () => {
  answer(100_000, 2);
  await expect(askFaultsOf(100)).rejects.toThrow("Not yours");
  await new Promise((resolve) => setTimeout(resolve));
  expect(asked().length).toBeLessThan(20);
});

test.each([
  ["a dozen things by themselves, and not for all of a large fleet's", "eventsOfThings", 12, 12],
  ["hundreds of things by day", "eventsOfThings", 400, 30],
  ["most of a client's things at once", "eventsOfMostThings", 12, 1],
] as const)("events are asked for of %s", async (_, question, things, requests) => {
  vi.mocked(getEventsList).mockResolvedValue({
    response: { status: "success", events: [], event_types: [], total_results: 0 },
  });
  // A host program may ask for a period that begins and ends at noon.
  const [from, upto] = [readIsoTime("2026-04-01T12:00"), readIsoTime("2026-04-30T12:00")];
  await new Ask(ids, upTo(things), [from, upto])[question](["Danger"]);
  const calls = vi.mocked(getEventsList).mock.calls.map(([, query]) => query);
  expect(calls).toHaveLength(requests);
  // The newest first, as they come for a single thing.
  expect([calls[0]!["generated_before"], calls.at(-1)!["generated_after"]]).toEqual([upto, from]);
  expect(calls.every(({ entity_id }) => (entity_id === undefined) === things > requests)).toBe(true);
});

test("runs are asked for of whole days, also where the customer's begin earlier or end later than the user's", async () => {
  vi.mocked(getMissionList).mockResolvedValue({ status: "success", Missions: [] } as never);
  setUserZone("Asia/Dubai");
  const [from, upto] = ["2026-04-02T00:00:00", "2026-04-03T23:59:59"].map((at) => readIsoTime(`${at}+04:00`));
  await new Ask(ids, [1], [from!, upto!]).runsOfDays();
  setUserZone();
  const { StartAfter, StartBefore } = vi.mocked(getMissionList).mock.lastCall![0];
  // In India a day begins, and ends, one and a half hours earlier.
  expect(readIsoTime(StartAfter)).toBeLessThanOrEqual(readIsoTime("2026-04-02T00:00:00+05:30"));
  expect(readIsoTime(StartBefore)).toBeGreaterThanOrEqual(upto!);
});
