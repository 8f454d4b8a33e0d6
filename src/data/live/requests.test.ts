import { expect, it, vi } from "vitest";
import { getEventsList, getFaultsList } from "../endpoints/data";
import { getEvents, getTotalFault } from "./requests";

vi.mock("../endpoints/data", () => ({
  getEventsList: vi.fn<typeof getEventsList>(),
  getFaultsList: vi.fn<typeof getFaultsList>(),
}));
const ids = { client_id: 5, application_id: 16 };

it("a thing whose fault request fails does not pass for faultless", async () => {
  vi.mocked(getFaultsList).mockImplementation(async ({ thing_id }) => {
    const faults = [{ thing_id: Number(thing_id), fault: "llop" }];
    return { response: { status: thing_id === 3 ? "failure" : "success", data: { faults } } };
  });
  const { faults } = await getTotalFault(ids, [1, 4]);
  expect(faults.map(({ thing_id }) => thing_id)).toEqual([1, 4]);
  await expect(getTotalFault(ids, [1, 3])).rejects.toMatchObject({ kind: "failed" });
});

it("events are asked for a window and, with an open panel, for its thing", async () => {
  vi.mocked(getEventsList)
    .mockResolvedValueOnce({ response: { status: "success" } })
    .mockResolvedValue({});
  expect(await getEvents(ids, [10, 20], 7)).toEqual({ events: [], event_types: [] });
  await expect(getEvents(ids, [10, 20])).rejects.toMatchObject({ kind: "failed" });
  const window = "?get_details=true&generated_after=10&generated_before=20";
  expect(vi.mocked(getEventsList).mock.calls).toEqual([
    [ids, `${window}&entity_type=thing&entity_id=7`],
    [ids, window],
  ]);
});
