import { act, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { getEventsList } from "@/data/endpoints/data";
import type { Event } from "@/data/records";
import { SocketMessage } from "@/data/socket";
import { FakeSocket, SubscribedSocket } from "@/data/socket/fake-socket";
import { lastDays, now, setUserZone } from "@/data/time";
import { press, textsOf } from "@/kit/fake-user";
import type { SubViewProps } from "../pieces/sub-view-props";
import { ActivitySide } from "./ActivitySide";
import { genericTabs, template17Tabs, template24Tabs, type TabsOptions } from "./panels";

vi.mock("@/data/endpoints/data", () => ({ getEventsList: vi.fn() }));

beforeEach(() => {
  localStorage.clear();
  setUserZone("UTC");
  vi.useFakeTimers({ now: Date.parse("2026-01-10T12:00Z") });
});
afterEach(() => {
  setUserZone();
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

const eventOf = (name: string, age: number, type = 2): Event => ({
  entity_type: "thing",
  entity_id: 7,
  type,
  generated_at: now() - age,
  message: "DG 7 - Low fuel - 3 L",
  tags: ["Activity"],
  details: { rule_template_name: name },
});

test("events of the last weeks stand beside the dials, with those that come and the faults of the moment", async () => {
  vi.mocked(getEventsList)
    .mockRejectedValueOnce("Unable to load data!")
    .mockResolvedValue({
      response: {
        status: "success",
        events: [eventOf("DG Started", 3600), eventOf("Fuel", 86_400), eventOf("Overload", 60, 1)],
        event_types: [
          { id: 1, name: "Alarms" },
          { id: 2, name: "News" },
        ],
      },
    });
  const socket = new SubscribedSocket();
  const subject = {
    page: { user_id: 3, client_id: 5, application_id: 16, user_preferences: { time_format: "12_hr" } },
    thing: {
      id: 7,
      name: "DG 7",
      category: 18,
      parameters: [
        { key: "oil", name: "Low Oil", type: "fault" },
        { key: "heat", name: "Overheated", type: "fault" },
      ],
    },
    row: { thing_id: 7, time: now(), data: { oil: 0, heat: 1 } },
    socket,
  } as unknown as SubViewProps;
  const show = (options: TabsOptions) =>
    act(async () => render(<ActivitySide {...subject} options={options} isBeside />));
  const listed = () => screen.getAllByRole("listitem").map(({ textContent }) => textContent);
  const { unmount } = await show(genericTabs);
  expect(listed()).toEqual(["Overheated", "Low Oil"]);
  expect(screen.getByRole("alert").textContent).toContain("The events could not be loaded.");
  await act(async () => screen.getByText("Try again").click());
  const [generated_after, generated_before] = lastDays(30);
  const ofThing = { entity_type: "thing", entity_id: 7, get_details: true };
  expect(vi.mocked(getEventsList).mock.lastCall).toEqual([
    expect.objectContaining({ client_id: 5, application_id: 16 }),
    { ...ofThing, generated_after, generated_before },
  ]);
  expect(listed()).toEqual([
    "DG Started10 Jan 2026, 11:00New",
    "Fuel - Low fuel09 Jan 2026, 12:00",
    "Overheated",
    "Low Oil",
  ]);
  socket.connect();
  socket.receive(SocketMessage.newEvent, eventOf("DG Stopped", 0));
  await act(() => vi.advanceTimersByTimeAsync(1000));
  expect(listed()[0]).toBe("DG Stopped10 Jan 2026, 12:00New");
  // What is known stays when the connection is back, and the platform isn't.
  const missed = [eventOf("Mains Failed", 30), eventOf("Overload", 60, 1)];
  vi.mocked(getEventsList)
    .mockRejectedValueOnce("Unable to load data!")
    .mockResolvedValueOnce({ response: { status: "success", events: missed, event_types: [] } });
  socket.drop();
  await act(async () => socket.connect());
  expect(listed()[0]).toBe("DG Stopped10 Jan 2026, 12:00New");
  // Then it is asked again.
  await act(() => vi.advanceTimersByTimeAsync(1000));
  expect(listed()[0]).toBe("Mains Failed10 Jan 2026, 11:59New");
  fireEvent.click(screen.getByRole("button", { name: /^Violations/ }));
  fireEvent.click(screen.getByRole("switch"));
  const chosen = ["Overload10 Jan 2026, 11:59New", "Overheated"];
  expect(listed()).toEqual(chosen);
  // What was chosen stays so when something happens, and after a lost connection.
  socket.receive(SocketMessage.newEvent, eventOf("DG Started", 0));
  await act(() => vi.advanceTimersByTimeAsync(1000));
  expect(listed()).toEqual(chosen);
  socket.drop();
  await act(async () => socket.connect());
  expect(listed()).toEqual(chosen);
  unmount();

  // Where the choice is kept, it is there on the next visit.
  const byClock = ["DG Started10 Jan 2026, 11:00 AMNew", "Fuel - Low fuel09 Jan 2026, 12:00 PM"];
  const in24Hours = ["DG Started10 Jan 2026, 11:00New", "Fuel - Low fuel09 Jan 2026, 12:00"];
  for (const [tabs, ...lines] of [
    [template17Tabs, ...byClock, "Overheated", "Low Oil"],
    // Elsewhere every visit begins with them all.
    [genericTabs, ...in24Hours, "Overheated", "Low Oil"],
    [template17Tabs, ...byClock, "Overheated"],
    [template24Tabs, ...in24Hours, "Overheated", "Low Oil"],
    [template24Tabs, ...in24Hours, "Overheated"],
  ] as const) {
    const visit = await show(tabs);
    expect(listed()).toEqual(lines);
    // The sets of pages that don't name the types themselves call them as the platform does.
    const types = tabs === genericTabs ? ["Violations", "Activity"] : ["Alarms", "News"];
    expect(textsOf(".event-type")).toEqual(types);
    fireEvent.click(screen.getByRole("switch"));
    visit.unmount();
  }

  // On a page that stays open, what was new is one of the older ones the next morning.
  const { rerender } = await show(genericTabs);
  vi.setSystemTime("2026-01-11T08:00Z");
  rerender(<ActivitySide {...subject} options={genericTabs} isBeside />);
  expect(listed()[0]).toBe("DG Started - Low fuel10 Jan 2026, 11:00");
});

/** Without their dates. */
const namesListed = () =>
  screen.getAllByRole("listitem").map(({ textContent }) => textContent!.replace(/\d\d Jan 2026.*/, ""));

test("an event that comes while the others are on their way is listed with them", async () => {
  const response = { status: "success", events: [eventOf("DG Started", 3600)], event_types: [] };
  vi.mocked(getEventsList).mockImplementation(
    () => new Promise((resolve) => void setTimeout(resolve, 5000, { response })),
  );
  const socket = new FakeSocket();
  const subject = {
    page: { client_id: 5, application_id: 16, user_preferences: {} },
    thing: { id: 7, name: "DG 7", category: 18 },
    row: { thing_id: 7, time: now(), data: {} },
    socket,
  } as unknown as SubViewProps;
  render(<ActivitySide {...subject} options={genericTabs} isBeside />);
  socket.receive(SocketMessage.newEvent, eventOf("DG Stopped", 0));
  await act(() => vi.advanceTimersByTimeAsync(5000));
  expect(namesListed()).toEqual(["DG Stopped", "DG Started"]);
});

test("where there is no room beside the dials, a button counts today's events and opens them with the faults", async () => {
  vi.mocked(getEventsList).mockResolvedValue({
    response: {
      status: "success",
      events: [eventOf("DG Started", 3600), eventOf("Low Fuel", 7200), eventOf("DG Stopped", 86_400)],
      event_types: [],
    },
  });
  const socket = new FakeSocket();
  const subject = {
    page: { user_id: 3, client_id: 5, application_id: 16, user_preferences: {} },
    thing: {
      id: 7,
      name: "DG 7",
      category: 18,
      parameters: [{ key: "oil", name: "Low Oil", type: "fault" }],
    },
    row: { thing_id: 7, time: now(), data: { oil: 1 } },
    socket,
  } as unknown as SubViewProps;
  const { rerender } = await act(async () =>
    render(<ActivitySide {...subject} options={genericTabs} isBeside={false} />),
  );
  expect(screen.queryAllByRole("listitem")).toEqual([]);
  const count = document.querySelector<HTMLElement>(".ant-badge-count")!;
  expect(count.textContent).toBe("2");
  socket.receive(SocketMessage.newEvent, eventOf("Overheat", 0));
  await act(() => vi.advanceTimersByTimeAsync(1000));
  // The former number is still rolling away.
  expect(count.title).toBe("3");
  await press("Activity and faults");
  const all = ["Overheat", "DG Started", "Low Fuel", "DG Stopped - Low fuel", "Low Oil"];
  expect(namesListed()).toEqual(all);
  await press("Close");
  expect(document.querySelector(".ant-drawer-open")).toBeNull();

  // On a phone the faults take the place of the events, until it is turned.
  vi.stubGlobal("innerWidth", 390);
  await press("Activity and faults");
  await press("Fault Status");
  expect(namesListed()).toEqual(["Low Oil"]);
  vi.stubGlobal("innerWidth", 800);
  rerender(<ActivitySide {...subject} options={genericTabs} isBeside={false} />);
  expect(namesListed()).toEqual(all);
});
