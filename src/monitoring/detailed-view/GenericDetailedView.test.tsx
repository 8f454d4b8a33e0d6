import { act, render, screen } from "@testing-library/react";
import { cloneDeep } from "es-toolkit";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { getClientThingsList } from "@/data/endpoints/things";
import { ThingCategoryId, type Thing } from "@/data/records";
import { SocketMessage } from "@/data/socket";
import { FakeSocket } from "@/data/socket/fake-socket";
import { now } from "@/data/time";
import { GenericDetailedView } from "./GenericDetailedView";
import type { TrendViewProps } from "../pieces/sub-view-props";

let socket: FakeSocket;
vi.mock("@/data/socket/open", () => ({
  openSocket: () => socket,
  closeSocket: (one: FakeSocket) => one.close(),
}));
vi.mock("@/data/endpoints/things", () => ({
  getClientThingsList: vi.fn(),
  getApplicationThingCategories: () => Promise.resolve({ status: "success" }),
}));
vi.mock("@/data/maintenance", async (original) => ({
  ...(await original<object>()),
  askMaintenanceOrders: () => Promise.resolve({}),
}));
vi.mock("@/data/endpoints/data", () => ({ getThingsParameterData: () => new Promise(() => {}) }));
vi.mock("@/data/endpoints/alerts", () => ({ getThingAlertRules: () => Promise.resolve({}) }));
vi.mock("./parameters/ParameterView", () => ({
  ParameterView: ({ thing, row, status }: TrendViewProps) => (
    <output>{`${thing.name} ${status} ${row.data["temp"]}`}</output>
  ),
}));

const COLD_STORAGE = 45;
const A_DAY = 86_400;
const thingOf = (id: number, age = 0): Thing => ({
  id,
  name: `Store ${id}`,
  category: COLD_STORAGE,
  offline_timeout: 300,
  last_data_received_time: now() - age,
  parameters: [{ key: "temp", name: "temp", value: 4, allowed_visualizations: ["raw"] }],
});
const things = () => [thingOf(1), thingOf(2, A_DAY), { ...thingOf(3), category: 21 }];

const history = { location: { search: "" }, push: vi.fn<() => void>(), name: vi.fn<() => void>() };
const pageAt = (search: string) =>
  ({
    client_id: 5,
    application_id: 16,
    logged_in_user_client_id: 5,
    user_preferences: {},
    location: { pathname: "/detailed-view", search, hash: "" },
    history,
  }) as unknown as PageProps;

beforeEach(() => {
  socket = new FakeSocket();
  // On a full second: ages are counted in them.
  vi.useFakeTimers({ now: Date.UTC(2026, 0, 1) });
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things: things() });
});
afterEach(() => {
  vi.clearAllMocks();
  vi.useRealTimers();
});

const shown = () => screen.getByRole("status").textContent;
const open = async (page: React.ReactElement) => {
  const view = render(page);
  await act(async () => {});
  act(() => socket.connect());
  return view;
};
const send = (thing_id: number, temp: number) =>
  socket.receive(SocketMessage.newData, { thing_id, time: now(), type: "raw", data: { temp } });
const wait = (seconds: number) => act(() => void vi.advanceTimersByTime(seconds * 1000));

it("follows the address, and at once what its thing says, until that is silent for too long", async () => {
  const { rerender, unmount } = await open(<GenericDetailedView {...pageAt("?thing_id=2")} />);
  expect(shown()).toBe("Store 2 2 4");
  send(2, 5);
  wait(1);
  expect(shown()).toBe("Store 2 1 5");
  send(1, 6);
  wait(290);
  expect(shown()).toBe("Store 2 1 5");
  wait(10);
  expect(shown()).toBe("Store 2 2 5");

  rerender(<GenericDetailedView {...pageAt("?thing_id=1")} />);
  expect(shown()).toBe("Store 1 1 6");
  rerender(<GenericDetailedView {...pageAt("?thing_id=99")} />);
  expect(screen.getByText("No Thing Found")).toBeTruthy();
  unmount();
  expect(socket.isClosed).toBe(true);
});

it("inside another page leaves that page's list, address and socket alone", async () => {
  const total_data = { things: things() };
  const given = cloneDeep(total_data);
  const { unmount } = await open(
    <GenericDetailedView
      {...pageAt("?thing_id=2")}
      total_data={total_data}
      socket={socket.asPlatformSocket}
      selected_id={1}
    />,
  );
  expect(shown()).toBe("Store 1 1 4");
  expect(screen.queryByRole("heading")).toBeNull();
  unmount();
  expect(total_data).toEqual(given);
  expect([socket.isClosed, history.push.mock.calls, history.name.mock.calls]).toEqual([false, [], []]);
});

it("shows the one parameter that was asked for, also of a station with a camera", async () => {
  const station = { ...thingOf(1), category: ThingCategoryId.eqmsStation, thing_details: { camera_id: 9 } };
  await open(
    <GenericDetailedView
      {...pageAt("")}
      total_data={{ things: [station] }}
      socket={socket.asPlatformSocket}
      selected_id={1}
      mobile_selected_param="temp"
    />,
  );
  expect(shown()).toBe("Store 1 1 4");
});

it("says why there are no things, and tries again", async () => {
  vi.mocked(getClientThingsList).mockResolvedValueOnce({ status: "failure", message: "Not today" });
  await open(<GenericDetailedView {...pageAt("")} />);
  expect(screen.getByRole("alert").textContent).toContain("Not today");
  await act(async () => screen.getByRole("button", { name: "Try again" }).click());
  expect(shown()).toBe("Store 3 1 4");
});
