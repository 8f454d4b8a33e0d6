import { createElement } from "react";
import { act, render, screen, within } from "@testing-library/react";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { getThingAlertRules } from "@/data/endpoints/alerts";
import { getFaultsList } from "@/data/endpoints/data";
import { getServicesList } from "@/data/endpoints/services";
import { type Thing, WorkOrderStatus } from "@/data/records";
import { SocketMessage } from "@/data/socket";
import { FakeSocket } from "@/data/socket/fake-socket";
import { GeneratorPanelView } from "./generator/GeneratorPanelView";
import { GenericPanelView } from "./generic/GenericPanelView";
// Here already, so that no test waits for it.
import "./generic/AssetList";

let socket: FakeSocket;
let things: Thing[];
vi.mock("@/data/socket/open", () => ({ openSocket: () => socket, closeSocket: () => socket.close() }));
vi.mock("@/data/endpoints/things", () => ({
  getClientThingsList: () => Promise.resolve({ status: "success", things }),
}));
vi.mock("@/data/endpoints/services", () => ({ getServicesList: vi.fn(() => Promise.resolve({})) }));
vi.mock("@/data/endpoints/alerts", () => ({ getThingAlertRules: vi.fn(() => Promise.resolve({})) }));
vi.mock("@/data/endpoints/data", () => ({
  getThingsParameterData: () => Promise.resolve({}),
  getMissionList: () => Promise.resolve({}),
  getFaultsList: vi.fn(),
}));
// All cards are in sight here.
vi.mock("@/kit/lists/CardGrid", () => ({
  CardGrid: ({ items, children }: { items: unknown[]; children(item: unknown): React.ReactNode }) =>
    createElement("section", null, ...items.map((item) => children(item))),
}));

const now = Date.parse("2026-03-10T10:00:00Z") / 1000;
const trip = { key: "f_trip", name: "Fuel Trip", type: "fault", value: 0 };
const thingOf = (id: number, category: number, ...keys: string[]): Thing => ({
  id,
  name: `Thing ${id}`,
  category,
  last_data_received_time: now,
  offline_timeout: 60 * id,
  parameters: [...keys.map((key) => ({ key, name: key, value: 1 })), trip],
});
const page = {
  client_id: 5,
  application_id: 16,
  user_preferences: {},
  location: { pathname: "/panel-view", search: "" },
  history: { location: { search: "" }, name: () => {} },
  getRemoteAccess: () => false,
  isServed: () => false,
} as unknown as PageProps;

beforeEach(() => {
  socket = new FakeSocket();
  vi.useFakeTimers({ now: now * 1000 });
});
afterEach(() => vi.useRealTimers());

const wait = (seconds: number) => act(async () => void (await vi.advanceTimersByTimeAsync(seconds * 1000)));
const open = async (View: React.ComponentType<PageProps>, search = "") => {
  render(<View {...page} location={{ ...page.location, search }} />);
  await wait(0);
  act(() => socket.connect());
  await wait(1);
};
const send = async (thing_id: number, time: number, data: object) => {
  socket.receive(SocketMessage.newData, { thing_id, time, type: "raw", data });
  await wait(0.5);
  await wait(0.5);
};

test("meters and cameras fall silent after their own time, and are back with the next message", async () => {
  things = [thingOf(1, 86, "flow"), thingOf(2, 44)];
  await open(GenericPanelView);
  const states = () => [...document.querySelectorAll("#thing_status li")].map((state) => state.textContent);
  expect(states()).toEqual(["2 Assets", "2 Online", "0 Offline"]);
  await wait(61);
  expect(states()).toEqual(["2 Assets", "1 Online", "1 Offline"]);
  await wait(60);
  expect(states()).toEqual(["2 Assets", "0 Online", "2 Offline"]);
  await send(1, now + 122, { flow: 2, f_trip: 1 });
  expect(states()).toEqual(["2 Assets", "2 Online", "0 Offline"]);
  expect(screen.getByText("Fuel Trip")).toBeTruthy();
});

test("stations are held to their limits, meters and other things show what they read", async () => {
  things = [thingOf(21, 21, "flow"), thingOf(42, 42, "noise"), thingOf(86, 86, "flow")];
  vi.mocked(getThingAlertRules).mockResolvedValue({
    status: "success",
    alert_rules: [
      { id: 1, is_active: true, tags: ["Danger", "flow", "noise"], rule_data: { ul_danger: 0.5 } },
    ],
  });
  await open(GenericPanelView);
  expect(screen.getAllByText("1.00")).toHaveLength(3);
  expect(within(screen.getByLabelText("Thing 21")).getByText("Threshold: 0.5")).toBeTruthy();
  expect(screen.getAllByText(/Threshold/)).toHaveLength(1);
  expect(document.querySelectorAll(".danger")).toHaveLength(1);
});

test("in the list, a value that is measured in another unit than the column's has its own", async () => {
  things = ["\u00b5g/Nm3", "mg/Nm3", "\u03bcg/nm<sup>3</sup>"].map((unit, id) => ({
    ...thingOf(id + 1, 42),
    parameters: [{ key: "pm10", name: "Dust", unit, value: 4 }],
  }));
  await open(GenericPanelView, "?view=list");
  const dust = screen.getAllByRole("row").map((row) => row.lastElementChild!.textContent);
  expect(dust.slice(-3)).toEqual(["4.00 ", "4.00 mg/Nm³", "4.00 "]);
});

test("a generator's card tells of a new fault at once", async () => {
  things = [thingOf(9, 18, "mc_st", "fuel")];
  const faults = [{ thing_id: 9, fault: "f_trip", start_time: now + 2, end_time: 0 }];
  vi.mocked(getFaultsList)
    .mockRejectedValueOnce(new Error("Unable to load data!"))
    .mockResolvedValueOnce({ response: { status: "success", data: { faults } } });
  await open(GeneratorPanelView);
  expect(screen.getByText(/Last fault could not be loaded/)).toBeTruthy();
  expect(screen.getByText("Estimated Runhour").nextSibling?.textContent).toBe("Could not be loaded");
  await send(9, now + 2, { mc_st: 1, f_trip: 1 });
  expect(screen.getByText(/Fuel Trip at 10 Mar 2026, .* \(Ongoing\)/)).toBeTruthy();

  // Nobody tells what happened while the connection was lost.
  for (const again of [() => screen.getByText("Try again").click(), () => socket.connect()]) {
    vi.mocked(getFaultsList).mockClear();
    act(again);
    await wait(1);
    expect(getFaultsList).toHaveBeenCalledTimes(1);
  }
});

test.each([GeneratorPanelView, GenericPanelView])(
  "a service that was done is no longer overdue on an open page, though no message tells of it",
  async (View) => {
    things = [thingOf(9, 18, "mc_st", "fuel")];
    const order = { id: 1, entity_id: 9, due_at: now - 90_000, alert_stage: "Overdue", update_time: now };
    const answer = (status: number) =>
      vi.mocked(getServicesList).mockResolvedValue({ status: "success", data: [{ ...order, status }] });
    answer(WorkOrderStatus.open);
    await open(View);
    expect(screen.getByText("Maintenance overdue since 1 day")).toBeTruthy();
    answer(WorkOrderStatus.done);
    await wait(300);
    expect(screen.getByText(/^Maintenance completed on/)).toBeTruthy();
  },
);
