import { act, render, screen } from "@testing-library/react";
import { noop } from "es-toolkit";
import { expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { getEventsList } from "@/data/endpoints/data";
import type { LiveBucket, LiveOptions } from "@/data/live";
import type { Event } from "@/data/records";
import { now } from "@/data/time";
import { UserFullNotification } from "./UserFullNotification";

let feed: LiveOptions;
vi.mock("@/data/endpoints/data");
vi.mock("@/data/endpoints/things");
vi.mock("@/data/live", async (actual) => ({
  ...(await actual<object>()),
  LiveFeed: class {
    open = (options: LiveOptions) => (feed = options);
    close = noop;
  },
}));

const event = (message: string) =>
  ({ entity_type: "thing", entity_id: 7, generated_at: now(), tags: ["Fault"], message }) as unknown as Event;
const [known, fresh] = [event("Low oil pressure"), event("High water temperature")];

test.each([
  ["lacks", [known]],
  ["holds", [fresh, known]],
])(
  "a fault that happens while the list is on its way stands there once, also if the answer %s it",
  async (_, events) => {
    let answer = noop;
    const answered = new Promise<void>((resolve) => (answer = resolve));
    vi.mocked(getEventsList).mockImplementation(async () => {
      await answered;
      return { response: { status: "success", events, event_types: [], total_results: events.length } };
    });
    const page = { client_id: 5, application_id: 16, user_preferences: {}, location: { search: "" } };
    render(<UserFullNotification {...(page as unknown as PageProps)} />);
    act(() => feed.onData!({ event_data: [fresh] } as unknown as LiveBucket));
    await act(async () => answer());
    screen.getByText("Low oil pressure");
    expect(screen.getAllByText("High water temperature")).toHaveLength(1);
  },
);
