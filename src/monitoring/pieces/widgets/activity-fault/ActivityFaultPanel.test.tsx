import { fireEvent, render, screen } from "@testing-library/react";
import { noop } from "es-toolkit";
import { afterEach, expect, it, vi } from "vitest";
import { ActivityFaultPanel } from "./ActivityFaultPanel";
import { faultyParamFunc } from "./faults";
import { FaultStatusPanel } from "./FaultStatusPanel";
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
const faults: FaultRecord = {
  isConfigured: true,
  hasReported: true,
  faultParams: [{ key: "f_oil", name: "Low oil", status: 1 }],
};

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
  ["No active faults", true, true, false],
  ["No active faults when last heard of", true, true, true],
  ["No Data Received", true, false, false],
  ["Fault parameter is not configured!!", false, true, false],
])("without faults: %s, where configured: %s, reported: %s, silent now: %s", (...row) => {
  const [text, isConfigured, hasReported, isOutdated] = row;
  show(390, "fault", { isConfigured, hasReported, isOutdated, faultParams: [] });
  expect(screen.getByText(text)).toBeTruthy();
});

it("a thing that has never reported is not called free of faults", () => {
  const parameters = [{ key: "f_oil", name: "Low oil", type: "fault" }];
  const row = { thing_id: 1, time: 0, type: "raw" as const, data: { f_oil: "" } };
  show(390, "fault", faultyParamFunc({ id: 1, name: "DG 1", category: 18, parameters }, row));
  expect(rows()).toEqual(["Low oilNA"]);
});

it.each([390, 1200])("at %i px the faults of a silent thing are those that it had", (width) => {
  const parameters = ["Low oil", "Hot"].map((name) => ({ key: name, name, type: "fault" }));
  const row = { thing_id: 1, time: 5, type: "raw" as const, data: { Hot: 1 }, OnOffStatus: "2" };
  show(width, "fault", faultyParamFunc({ id: 1, name: "DG 1", category: 18, parameters }, row));
  const marks = screen.getAllByLabelText(/last heard/).map(({ ariaLabel }) => ariaLabel);
  expect([rows(), marks]).toEqual([
    ["Hot", "Low oil"],
    ["Active when last heard of", "No fault when last heard of"],
  ]);
});

it("phones can go back from the active faults to all", () => {
  vi.stubGlobal("innerWidth", 390);
  const faultSwitchChange = vi.fn<(isOn: boolean) => void>();
  const props = { activities, fault_data: faults, eventChange: noop, faultSwitchChange };
  render(<ActivityFaultPanel {...props} selectedTab="fault" view_active_fault />);
  fireEvent.click(screen.getByRole("switch"));
  expect(faultSwitchChange.mock.lastCall?.[0]).toBe(false);
});

it("a fault that is over is no longer active, also where another one has its name", () => {
  const parameters = ["Common Alarm", "Low Oil", "Common Alarm"].map((name, at) => ({
    key: `f_${at}`,
    name,
    type: "fault",
  }));
  const thing = { id: 1, name: "DG 1", category: 18, parameters };
  const panelAt = (data: Record<string, number>) => (
    <FaultStatusPanel faults={faultyParamFunc(thing, { thing_id: 1, time: 5, type: "raw", data })} />
  );
  const { rerender } = render(panelAt({ f_0: 1 }));
  rerender(panelAt({ f_1: 1 }));
  rerender(panelAt({}));
  expect([rows().length, screen.queryAllByLabelText("Active").length]).toEqual([3, 0]);
});
