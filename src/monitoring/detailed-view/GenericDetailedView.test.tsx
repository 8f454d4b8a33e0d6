import { act, fireEvent, render, screen, within } from "@testing-library/react";
import { cloneDeep } from "es-toolkit";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { CustomerSpecificIds, type PageProps } from "@/data/access";
import { getThingsParameterData } from "@/data/endpoints/data";
import { getApplicationThingCategories, getClientThingsList } from "@/data/endpoints/things";
import { ThingCategoryId, type Thing } from "@/data/records";
import { SocketMessage } from "@/data/socket";
import { SubscribedSocket } from "@/data/socket/fake-socket";
import { now } from "@/data/time";
import { GenericDetailedView } from "./GenericDetailedView";
// They are loaded when they are first shown, which on a busy machine takes longer than a test may.
import "../pieces/generator-view/GeneratorDetailedView";
import "./air-quality/PellmoraDetailedView";
import "./camera/CameraView";
import "./flow/FlowAndMotorView";
import { press } from "@/kit/fake-user";
import type { TrendViewProps } from "../pieces/sub-view-props";
import { textOf } from "../pieces/text-of";

let socket: SubscribedSocket;
vi.mock("@/data/socket/open", () => ({
  openSocket: () => socket,
  closeSocket: (one: SubscribedSocket) => one.close(),
}));
vi.mock("@/data/endpoints/things", () => ({
  getClientThingsList: vi.fn(),
  getApplicationThingCategories: vi.fn(() =>
    Promise.resolve({
      status: "success",
      things_categories: [{ id: 45, parameter_details: [{ key: "temp", order: 1 }] }],
    }),
  ),
  getThingCategoryDetails: () =>
    Promise.resolve({
      status: "success",
      thing_category_details: {
        sections: [{ form_items: [{ name: "make", data: [{ value: "3", name: "Norval" }] }] }],
      },
    }),
}));
vi.mock("@/data/maintenance", async (original) => ({
  ...(await original<object>()),
  askMaintenanceOrders: async (client_id: number) => {
    const order = { id: 1, entity_id: 4, status: 0, due_at: now() + 3 * A_DAY, due_hours: 12 };
    return { data: client_id === 5 ? [order] : [] };
  },
}));
vi.mock("@/kit/maps/places", async (original) => ({
  ...(await original<object>()),
  reverseGeocodeAddress: () => Promise.resolve("1 Mill Lane, Old Town, Pune, Maharashtra, India"),
}));
vi.mock("@/data/endpoints/data", () => ({
  getThingsParameterData: vi.fn(() => new Promise(() => {})),
  getEventsList: () => new Promise(() => {}),
  getMissionList: () => new Promise(() => {}),
}));
vi.mock("@/data/endpoints/alerts", () => ({ getThingAlertRules: () => Promise.resolve({}) }));
vi.mock("./parameters/ParameterView", () => ({
  ParameterView: ({ thing, row, status, trend }: TrendViewProps) => (
    <>
      <output title={trend.parameters.map(({ key }) => key).join()}>
        {`${thing.name} ${status} ${row.data["temp"]}`}
      </output>
      {trend.parameters.map(({ key }) => (
        <button key={key} aria-pressed={key === trend.selected?.key} onClick={() => trend.select(key)}>
          {key}
        </button>
      ))}
    </>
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
  socket = new SubscribedSocket();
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
  const queries = vi.mocked(getThingsParameterData).mock.calls.map(([, query]) => query);
  expect(queries.map((query) => query.things)).toEqual([[2], [1]]);
  rerender(<GenericDetailedView {...pageAt("?thing_id=99")} />);
  expect(screen.getByText("No Thing Found")).toBeTruthy();
  // An old bookmark doesn't end here.
  await press("Show Store 3");
  expect(history.push.mock.calls.flat()).toEqual(["/detailed-view?from=map&thing_id=3"]);
  unmount();
  expect(socket.isClosed).toBe(true);
});

it("the header tells of the thing, and leads to its other view, to other things and back", async () => {
  const generator = {
    ...thingOf(4),
    name: "DG 4",
    category: 18,
    latitude: 18.5,
    longitude: 73.8,
    thing_details: { make: "3", model: "N9", kva: 125 },
  };
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things: [...things(), generator] });
  await open(
    <GenericDetailedView {...pageAt("?from=panel&thing_id=4&selected_param=temp&time_duration=today")} />,
  );
  const header = textOf(document.querySelector("header")!);
  expect(header).toMatch(/^DG 4 Running 01 Jan 2026, 00:00 /);
  expect(header).toContain("Make: Norval Model: N9 125 kva");
  expect(header).toContain("Location: 1 Mill Lane, Old Town, Pune");
  expect(header).toContain("Maintenance due at 12 Run Hrs or 3 days");
  // It goes on with what the thing says.
  wait(60);
  send(4, 5);
  wait(1);
  expect(textOf(document.querySelector("header")!)).toMatch(/^DG 4 Running 01 Jan 2026, 00:01 /);
  fireEvent.click(screen.getByText("Analog View"));
  fireEvent.click(screen.getByLabelText("Other things"));
  const others = screen.getByLabelText("Things", { selector: "ul" }).children;
  expect(Array.from(others, ({ textContent }) => textContent)).toEqual([
    "Store 3Online",
    "Store 1Online",
    "Store 2Offline",
    "DG 4Running",
  ]);
  // The list goes on with what the others say.
  send(2, 5);
  wait(1);
  expect(Array.from(others, ({ textContent }) => textContent)).toContain("Store 2Online");
  fireEvent.click(screen.getByText("Store 1"));
  fireEvent.click(screen.getByLabelText("Close"));
  expect(history.push.mock.calls.flat()).toEqual([
    "/real-time?from=panel&thing_id=4",
    "/detailed-view?from=panel&thing_id=1&selected_param=temp&time_duration=today",
    "/panel-view?view=panel",
  ]);
});

it("the header of the air-quality brand has a mark instead of the word for a silent station, and a button that says Back", async () => {
  const stations = [1, 2].map((id) => ({ ...thingOf(id, A_DAY), category: ThingCategoryId.aaqmsStation }));
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things: stations });
  const page = { ...pageAt("?from=panel&thing_id=1"), vendor_id: CustomerSpecificIds.pellmoraVendor };
  await open(<GenericDetailedView {...page} />);
  // "Not Connected" is the mark's own name, for those who can't see it.
  const header = textOf(document.querySelector("header")!);
  expect(header).toMatch(/^Store 1 Not Connected 31 Dec 2025, 00:00 /);
  expect(header).not.toContain("Offline");
  await press("Back");
  expect(history.push.mock.calls.flat()).toEqual(["/panel-view?view=panel"]);
});

it.each<[string, number, string, Thing["thing_details"]?, number?]>([
  ["a generator", ThingCategoryId.generator, "dg_detailed_view_generic"],
  ["a water station", ThingCategoryId.waterStation, "flow_and_motor_detailed_view"],
  ["a camera", ThingCategoryId.ipCamera, "streaming_player"],
  ["a station that a camera watches", ThingCategoryId.eqmsStation, "streaming_player", { camera_id: 9 }],
  ["an indoor air monitor", ThingCategoryId.pellmoraMonitor, "pellmora_dg_detailed_view"],
  [
    "a station of the air-quality brand",
    ThingCategoryId.aaqmsStation,
    "pellmora_dg_detailed_view",
    {},
    CustomerSpecificIds.pellmoraVendor,
  ],
])("%s has a view of its own", async (_name, category, id, thing_details, vendor_id) => {
  const total_data = { things: [1, 2].map((id) => ({ ...thingOf(id), category, thing_details })) };
  await open(
    <GenericDetailedView
      {...pageAt("")}
      vendor_id={vendor_id}
      total_data={total_data}
      socket={socket.asPlatformSocket}
      selected_id={1}
    />,
  );
  await act(() => vi.dynamicImportSettled());
  expect(document.getElementById(id)).toBeTruthy();
  // Inside another page nothing leads to others.
  expect(screen.queryAllByRole("tab")).toEqual([]);
});

it.each([
  ["a water-quality station without a camera", ThingCategoryId.eqmsStation],
  ["an air-quality station of anybody else", ThingCategoryId.aaqmsStation],
])("%s shows what it measures", async (_name, category) => {
  const station = { ...thingOf(1), category, thing_details: {} };
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things: [station] });
  await open(<GenericDetailedView {...pageAt("")} />);
  await act(() => vi.dynamicImportSettled());
  expect(shown()).toBe("Store 1 1 4");
});

it("another water station has its own last day", async () => {
  const stations = [1, 2].map((id) => ({ ...thingOf(id), category: ThingCategoryId.waterStation }));
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things: stations });
  const { rerender } = await open(<GenericDetailedView {...pageAt("?thing_id=1")} />);
  await act(() => vi.dynamicImportSettled());
  expect(screen.getAllByRole("tab").map(({ textContent }) => textContent)).toEqual(["Store 1", "Store 2"]);
  await act(async () => rerender(<GenericDetailedView {...pageAt("?thing_id=2")} />));
  const asked = vi.mocked(getThingsParameterData).mock.calls.map(([, { things: ids }]) => ids);
  expect(asked).toEqual([[1], [2]]);
});

it("parameters stand in the platform's order, once that can be had", async () => {
  const store = thingOf(1);
  store.parameters!.unshift({ key: "humid", name: "humid", allowed_visualizations: ["raw"] });
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things: [store] });
  vi.mocked(getApplicationThingCategories).mockRejectedValueOnce("Unable to load data!");
  await open(<GenericDetailedView {...pageAt("")} />);
  expect(screen.getByRole("status").title).toBe("humid,temp");
  const notice = screen.getByText("The order of the parameters could not be loaded.").parentElement!;
  await act(async () => within(notice).getByText("Try again").click());
  expect(screen.getByRole("status").title).toBe("temp,humid");
  expect(getApplicationThingCategories).toHaveBeenLastCalledWith(16);
  // Back leads from one to the other.
  await press("temp");
  expect(history.push.mock.calls.flat()).toEqual([
    "/detailed-view?from=map&thing_id=1&selected_param=temp&time_duration=last_24_hrs",
  ]);
});

it("an address that names nothing is given the thing, the parameter and the range that are shown", async () => {
  await open(<GenericDetailedView {...pageAt("")} />);
  expect(history.name.mock.calls[0]).toEqual([
    "/detailed-view?from=map&thing_id=3&selected_param=temp&time_duration=last_24_hrs",
  ]);
  // It is no step for Back.
  expect(history.push).not.toHaveBeenCalled();
});

it("inside another page leaves that page's list, address and socket alone", async () => {
  const total_data = { things: things() };
  total_data.things[0]!.parameters!.push({ key: "humid", name: "humid", allowed_visualizations: ["raw"] });
  const given = cloneDeep(total_data);
  const inside = (reloadDetailedView = false) => (
    <GenericDetailedView
      {...pageAt("?thing_id=2")}
      total_data={total_data}
      socket={socket.asPlatformSocket}
      selected_id={1}
      reloadDetailedView={reloadDetailedView}
    />
  );
  const { rerender, unmount } = await open(inside());
  expect(shown()).toBe("Store 1 1 4");
  expect(screen.queryByRole("heading")).toBeNull();
  const chosen = () => screen.getByRole("button", { pressed: true }).textContent;
  await press("humid");
  expect(chosen()).toBe("humid");
  await act(async () => rerender(inside(true)));
  expect(chosen()).toBe("temp");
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

it("whoever has neither map nor cards is offered no way back to them", async () => {
  await open(<GenericDetailedView {...pageAt("?thing_id=1")} isServed={() => false} />);
  expect(screen.getByText("Store 1")).toBeTruthy();
  expect(screen.queryByLabelText("Close")).toBeNull();
});

it.each([
  ["store has no list to go back to", COLD_STORAGE, []],
  ["vehicle leads back to its map", ThingCategoryId.vehicle, ["/map-view"]],
])("a single %s", async (_name, category, went) => {
  vi.mocked(getClientThingsList).mockResolvedValue({
    status: "success",
    things: [{ ...thingOf(1), category }],
  });
  await open(<GenericDetailedView {...pageAt("?thing_id=1")} />);
  for (const close of screen.queryAllByLabelText("Close")) fireEvent.click(close);
  expect(history.push.mock.calls.flat()).toEqual(went);
});
