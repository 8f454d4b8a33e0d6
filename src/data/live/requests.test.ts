import { expect, it, vi } from "vitest";
import { getEventsList } from "../endpoints/data";
import { getEvents } from "./requests";

vi.mock("../endpoints/data", () => ({ getEventsList: vi.fn<typeof getEventsList>() }));
const ids = { client_id: 5, application_id: 16 };

it("events are asked for a window and, with an open panel, for its thing", async () => {
  vi.mocked(getEventsList)
    .mockResolvedValueOnce({ response: { status: "success" } })
    .mockResolvedValue({});
  expect(await getEvents(ids, [10, 20], 7)).toEqual({ events: [], event_types: [] });
  await expect(getEvents(ids, [10, 20])).rejects.toMatchObject({ kind: "failed" });
  const window = { get_details: true, generated_after: 10, generated_before: 20 };
  expect(vi.mocked(getEventsList).mock.calls).toEqual([
    [ids, { ...window, entity_type: "thing", entity_id: 7 }],
    [ids, window],
  ]);
});
