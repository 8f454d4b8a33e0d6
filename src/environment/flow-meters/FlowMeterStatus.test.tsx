import { act, render } from "@testing-library/react";
import { expect, it, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { LiveFeed } from "@/data/live";
import type { Thing } from "@/data/records";
import { FlowMeterStatus } from "./FlowMeterStatus";

it("the last meter to go offline is counted, though no data follows", () => {
  const open = vi.spyOn(LiveFeed.prototype, "open").mockReturnValue(undefined as never);
  const things: Thing[] = [{ id: 7, name: "Inlet", category: 86, status: "online" }];
  const { container } = render(<FlowMeterStatus page={{} as PageProps} things={things} />);
  const event_data = [{ entity_type: "thing", entity_id: 7, tags: ["Offline"], generated_at: 1 }];
  act(() => open.mock.calls[0]![0].onFlush!({ raw_data: [], hr_data: [], day_data: [], event_data }));
  expect(container.textContent).toMatch(/0\s*Online.*1\s*Offline/);
});
