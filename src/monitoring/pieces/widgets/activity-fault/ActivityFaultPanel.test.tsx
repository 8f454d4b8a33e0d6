import { fireEvent, render, screen } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import { ActivityFaultPanel } from "./ActivityFaultPanel";
import type { FaultRecord } from "./records";

afterEach(() => void vi.unstubAllGlobals());

const itemOf = (event: string, type = 2, tags = ["DG"]) => ({
  name: "DG 1",
  event,
  type,
  tags,
  unixDate: 1,
  date: "12 Jan 2024, 10:07",
});
const activities = {
  todayActivities: [itemOf("Started"), itemOf("x".repeat(251)), itemOf("Untagged", 2, [])],
  activityViolance: [itemOf("Stopped"), itemOf("Hot", 1)],
  eventTypesArray: [
    { id: 1, name: "violations" },
    { id: 2, name: "activity" },
    { id: 3, name: "other" },
  ],
};
const faults: FaultRecord = { isConfigured: true, faultParams: [{ name: "Low oil", status: "1" }] };

function show(width: number, selectedTab: number | "fault", fault_data = faults) {
  vi.stubGlobal("innerWidth", width);
  const eventChange = vi.fn<(tab: number | "fault") => void>();
  render(<ActivityFaultPanel {...{ activities, fault_data, selectedTab, eventChange }} />);
  return eventChange;
}
const buttons = () => screen.getAllByRole("button").map(({ textContent }) => textContent);
const rows = () => screen.getAllByRole("listitem").map(({ textContent }) => textContent);

it("wide windows show events of one type and all faults side by side", () => {
  show(1200, 2);
  expect(buttons()).toEqual(["violations", "activity2"]);
  expect(rows()).toEqual(["Started12 Jan 2024, 10:07New", "Stopped12 Jan 2024, 10:07", "Low oil"]);
});

it("phones show the faults in place of the events", () => {
  const eventChange = show(390, 1);
  expect(buttons()).toEqual(["violations", "activity2", "other", "Fault Status"]);
  expect(rows()).toEqual(["Hot12 Jan 2024, 10:07"]);
  fireEvent.click(screen.getByText("Fault Status"));
  expect(eventChange).toHaveBeenCalledWith("fault");
});

it.each([
  [true, "No active faults"],
  [false, "Fault parameter is not configured!!"],
])("without faults, configured: %s", (isConfigured, text) => {
  show(390, "fault", { isConfigured, faultParams: [] });
  expect(screen.getByText(text)).toBeTruthy();
});
