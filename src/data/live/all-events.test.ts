import { expect, test, vi } from "vitest";
import { getEventsList } from "../endpoints/data";
import { getAllEvents } from "./all-events";

vi.mock("../endpoints/data");

const ids = { client_id: 1, application_id: 16 };
const ofStation = { entity_type: "thing", entity_id: 7 };

/**
 * A platform with 12,000 events of a station, of which it gives the newest 5,000 of a period, with or without its last
 * second. Who doesn't ask its customer for that station gets others', and details come only on request.
 */
function answerEvents(timeOf: (place: number) => number, hasLast: boolean) {
  const events = Array.from({ length: 12_000 }, (_, place) => ({
    message: String(place),
    generated_at: timeOf(place),
  })).reverse();
  vi.mocked(getEventsList).mockImplementation(async ({ client_id }, query) => {
    const [from, upto] = [Number(query["generated_after"]), Number(query["generated_before"])];
    const asked = events.filter(({ generated_at: at }) => at >= from && (hasLast ? at <= upto : at < upto));
    const entity_id = client_id === 1 && query["entity_id"] === 7 ? 7 : 8;
    const details = query["get_details"] ? { rule_template_name: "Smoke" } : undefined;
    return {
      response: {
        status: "success",
        events: asked.slice(0, 5000).map((event) => ({ ...event, entity_id, details })),
        event_types: [],
        total_results: 0,
      },
    };
  });
}

test.each([
  ["one after the other", (place: number) => 1000 + place, true],
  ["in sevens", (place: number) => 1000 + Math.floor(place / 7), true],
  ["in sevens, without those of the period's last second", (place: number) => Math.floor(place / 7), false],
])("12,000 events that came %s are all there, each once, newest first", async (_, timeOf, hasLast) => {
  answerEvents(timeOf, hasLast);
  const found = await getAllEvents(ids, [0, 20_000], ofStation);
  expect(new Set(found.map(({ message }) => message)).size).toBe(12_000);
  const told = new Set(found.map(({ entity_id, details }) => `${entity_id} ${details?.rule_template_name}`));
  expect([...told]).toEqual(["7 Smoke"]);
  const times = found.map(({ generated_at }) => generated_at);
  expect(times).toEqual(times.toSorted((one, other) => other - one));
  expect(found).toHaveLength(12_000);
});

test("a crowd in one second doesn't hide what was before", async () => {
  answerEvents((place) => (place < 6000 ? place : 9000), false);
  const found = await getAllEvents(ids, [0, 20_000]);
  expect(found.filter(({ generated_at }) => generated_at < 9000)).toHaveLength(6000);
});
