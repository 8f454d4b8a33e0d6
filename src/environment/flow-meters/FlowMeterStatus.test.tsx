import { act, render } from "@testing-library/react";
import { expect, it, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { getClientThingsList } from "@/data/endpoints/things";
import { LiveFeed } from "@/data/live";
import type { Thing } from "@/data/records";
import { FlowMeterStatus } from "./FlowMeterStatus";

vi.mock("@/data/endpoints/things");

it("the last meter to go offline is counted, though no data follows, and so is one that came back unheard", async () => {
  const open = vi.spyOn(LiveFeed.prototype, "open").mockReturnValue(undefined as never);
  const things: Thing[] = [
    { id: 7, name: "Inlet", category: 86, status: "online" },
    { id: 8, name: "Outlet", category: 86, status: "offline" },
  ];
  const page = { client_id: 5, application_id: 16 } as PageProps;
  const { container } = render(<FlowMeterStatus page={page} things={things} />);
  const feed = open.mock.calls[0]![0];
  expect(feed.subscriptions!()).toEqual({ events: { client_id: 5, application_id: 16 } });
  const event_data = [{ entity_type: "thing", entity_id: 7, tags: ["Offline"], generated_at: 1 }];
  act(() => feed.onFlush!({ raw_data: [], hr_data: [], day_data: [], event_data }));
  expect(container.textContent).toBe("2 Flow Meter0 Online2 Offline");
  // What is told of the other one later leaves it offline.
  const later = [{ entity_type: "thing", entity_id: 8, tags: ["Online"], generated_at: 2 }];
  act(() => feed.onFlush!({ raw_data: [], hr_data: [], day_data: [], event_data: later }));
  expect(container.textContent).toBe("2 Flow Meter1 Online1 Offline");

  const now = things.map((thing) => ({ ...thing, status: "online" as const }));
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things: now });
  await act(async () => void (await feed.catchUp!()));
  expect(container.textContent).toBe("2 Flow Meter2 Online0 Offline");
  expect(getClientThingsList).toHaveBeenCalledExactlyOnceWith({ client_id: 5, application_id: 16 });
});
