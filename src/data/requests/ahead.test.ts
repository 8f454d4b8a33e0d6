import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { askForClientThings, getClientThingsList } from "../endpoints/things";
import { forgetAhead } from "./ahead";
import { replyOf } from "./outcome";

const generators = { client_id: 3001, application_id: 16 };
const towers = { client_id: 3002, application_id: 16 };

/** How often the platform was asked, which numbers its replies. */
let asked = 0;
let isReached = true;

beforeEach(() => {
  vi.useFakeTimers();
  asked = 0;
  isReached = true;
  vi.stubGlobal("fetch", async () => {
    asked += 1;
    if (!isReached) throw new TypeError("Failed to fetch");
    return Response.json({ status: "success", things: [{ id: asked }] });
  });
});
afterEach(() => {
  forgetAhead();
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

const namesOf = async (of: typeof generators, query?: Parameters<typeof getClientThingsList>[1]) =>
  (await replyOf(getClientThingsList(of, query))).things?.map(({ id }) => id);

test("a page gets the list that was asked for ahead of it, and the next one a list of its own", async () => {
  askForClientThings(generators);
  expect(await Promise.all([namesOf(generators), namesOf(generators)])).toEqual([[1], [2]]);
  expect(await namesOf(generators)).toEqual([3]);
});

test.each<[string, () => unknown]>([
  ["has lain about", () => vi.advanceTimersByTimeAsync(3000)],
  ["was asked for a page or a user that is gone", forgetAhead],
  ["the page before has not used", () => askForClientThings(generators)],
])("a list that %s isn't shown", async (_, pass) => {
  askForClientThings(generators);
  await vi.advanceTimersByTimeAsync(0);
  await pass();
  expect(await namesOf(generators)).toEqual([2]);
});

test("whoever asks for something else gets that, and leaves the list to the page", async () => {
  askForClientThings(generators);
  expect(await namesOf(towers)).toEqual([2]);
  expect(await namesOf(generators, { lite: true })).toEqual([3]);
  expect(await namesOf(generators)).toEqual([1]);
});

test("a failure reaches the page that waits, and no page that comes later", async () => {
  isReached = false;
  askForClientThings(generators);
  await expect(namesOf(generators)).rejects.toThrow("Unable to load data!");
  askForClientThings(generators);
  await vi.advanceTimersByTimeAsync(0);
  isReached = true;
  expect(await namesOf(generators)).toEqual([3]);
});
