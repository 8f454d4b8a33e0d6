import { act, render, screen, within } from "@testing-library/react";
import { sortBy } from "es-toolkit";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { processThingsList } from "@/data/digest";
import { getEventsList, getMissionList, getThingsParameterData } from "@/data/endpoints/data";
import type { Event, Thing } from "@/data/records";
import { SocketMessage } from "@/data/socket";
import { FakeSocket } from "@/data/socket/fake-socket";
import { lastDays, setUserZone } from "@/data/time";
import type { SubViewProps } from "../sub-view-props";
import { GeneratorDetailedView } from "./GeneratorDetailedView";

vi.mock("@/data/endpoints/data", () => ({
  getEventsList: vi.fn(),
  getMissionList: vi.fn(),
  getThingsParameterData: vi.fn(() => Promise.resolve({ status: "success", data: [] })),
}));
vi.mock("@/kit/charts/GraphHighcharts", () => ({ GraphHighcharts: () => null }));

const thing: Thing = {
  id: 7,
  name: "DG 7",
  category: 18,
  thing_details: { capacity: 200 },
  parameters: [
    { key: "fuel", name: "fuel", value: 40 },
    { key: "oil", name: "Low Oil", type: "fault", value: 1 },
    { key: "temp", name: "temp", unit: "°C", allowed_visualizations: ["raw"] },
  ],
};
const eventOf = (entity_id: number, name: string): Event => ({
  entity_type: "thing",
  entity_id,
  type: 2,
  generated_at: 1_700_000_000,
  message: "",
  tags: ["Activity"],
  details: { rule_template_name: name },
});

let socket: FakeSocket;
const viewOf = (client_id: number, status = "1", data = {}) => {
  const totalData = { status: "success", things: [thing], things_categories: [] };
  const digest = processThingsList(totalData);
  const row = digest.latest_parameter_data[0]!;
  const props = {
    page: { client_id, application_id: 16, user_preferences: {} },
    thing,
    row: { ...row, data: { ...row.data, ...data }, time: 1_700_000_000, OnOffStatus: status },
    status,
    totalData,
    digest,
    socket,
  } as unknown as SubViewProps;
  return <GeneratorDetailedView {...props} />;
};
const show = (client_id = 5, status?: string, data?: object) =>
  act(async () => render(viewOf(client_id, status, data)));

beforeEach(() => {
  vi.useFakeTimers();
  socket = new FakeSocket();
  vi.mocked(getMissionList).mockRejectedValue(new Error("offline"));
  vi.mocked(getEventsList).mockResolvedValue({
    response: {
      status: "success",
      events: [eventOf(7, "DG Started")],
      event_types: [{ id: 2, name: "activity" }],
    },
  });
});
afterEach(() => {
  setUserZone();
  vi.useRealTimers();
});

test("an event shows at once, and a failed request takes only its own part", async () => {
  await show();
  const activity = screen.getByLabelText("Activity & Violation");
  const listed = () =>
    within(activity)
      .getAllByRole("listitem")
      .map(({ textContent }) => textContent?.slice(0, 10));
  expect(listed()).toEqual(["DG Started"]);
  socket.connect();
  socket.receive(SocketMessage.newEvent, eventOf(8, "Of another"));
  socket.receive(SocketMessage.newEvent, eventOf(7, "DG Stopped"));
  await act(() => vi.advanceTimersByTimeAsync(1000));
  expect(listed()).toEqual(["DG Stopped", "DG Started"]);

  expect(screen.getByText("The last run could not be loaded.")).toBeTruthy();
  expect(screen.getByText("The estimated runhour could not be loaded.")).toBeTruthy();
  expect(screen.getByText("80.00L")).toBeTruthy();
  expect(screen.getByLabelText("Active")).toBeTruthy();
});

test("the last 7 days are drawn by their readings, also when the clocks went back in them", async () => {
  setUserZone("Europe/Berlin");
  vi.setSystemTime("2026-10-28T12:00:00Z");
  await show(1129);
  const [from_time, upto_time] = lastDays(6);
  const question = expect.objectContaining({ data_type: "raw", from_time, upto_time });
  expect(getThingsParameterData).toHaveBeenCalledWith(expect.anything(), question);
});

test("what a silent machine said last is not told as news", async () => {
  await show(5, "2");
  expect(screen.getByRole("heading", { name: /^Last values \(1[45] Nov 2023/ })).toBeTruthy();
  expect(screen.getByLabelText("Active when last heard of")).toBeTruthy();
});

test.each([
  ["that has stopped", "1", "0"],
  ["that is heard of again", "2", "0"],
])("the last run of a machine %s is the newest one", async (_, before, after) => {
  const answer = (day: number) => {
    const run = { StartDate: `2023-11-${day}T04:00:00Z`, EndDate: `2023-11-${day}T05:00:00Z` };
    const Missions = [{ Id: day, ...run, Devices: [7] }];
    vi.mocked(getMissionList).mockResolvedValue({ response: { Status: "success", Missions } } as never);
  };
  const lastRun = () => screen.getByLabelText("Last DG Run Details").textContent;
  answer(13);
  const { rerender } = await show(5, before);
  expect(lastRun()).toContain("13 Nov 2023");
  answer(14);
  await act(async () => rerender(viewOf(5, after)));
  expect(lastRun()).toContain("14 Nov 2023");
});

test.each([
  ["now", 12.346, "~12.35 °C", "12.35"],
  ["now", -3, "~", "-3.00"],
  ["yesterday", 12.346, "~", undefined],
])("a trend's latest value, of %s, %d, is headed %s and listed as %s", async (when, temp, text, listed) => {
  vi.setSystemTime(1_700_000_000_000 + (when === "yesterday" ? 86_400_000 : 0));
  await show(5, "1", { temp });
  expect(screen.getByText(/^~/).textContent).toBe(text);
  const entry = within(screen.getByLabelText("Parameters")).getByRole("button", { name: /^temp/ });
  expect(entry.querySelector("strong")?.textContent).toBe(listed);
});

test.each([
  ["a customer who sees today", 5],
  ["one who chooses the days", 1129],
])("a page that stays open goes on with the new day, for %s", async (_name, client_id) => {
  const asked = vi.mocked(getThingsParameterData);
  const starts = () =>
    sortBy(
      asked.mock.calls.map(([, { from_time }]) => from_time),
      [Number],
    );
  asked.mockClear();
  const { rerender } = await show(client_id);
  const before = starts();
  expect(before.length).toBeGreaterThan(3);
  asked.mockClear();
  vi.setSystemTime(Date.now() + 86_400_000);
  await act(async () => rerender(viewOf(client_id)));
  expect(starts()).toEqual(before.map((start) => start + 86_400));
});
