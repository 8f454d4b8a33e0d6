import { act, fireEvent, render, screen } from "@testing-library/react";
import type { ComponentType } from "react";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { getEventsList } from "@/data/endpoints/data";
import { getServicesList } from "@/data/endpoints/services";
import { getClientThingsList } from "@/data/endpoints/things";
import type { Thing } from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";
import { SocketMessage } from "@/data/socket";
import { SubscribedSocket } from "@/data/socket/fake-socket";
import { now, RENEWAL, setUserZone } from "@/data/time";
import { press, textsOf } from "@/kit/fake-user";
import { textOf } from "../pieces/text-of";
import { GenericRealTime } from "./GenericRealTime";
import { MainsRealTimeView } from "./MainsRealTimeView";
import { RealTimeViewTemplate17 } from "./RealTimeViewTemplate17";
import { RealTimeViewTemplate24 } from "./RealTimeViewTemplate24";

/** Who asks for another customer's things gets nothing. */
const isOwn = (ids: Partial<ClientApplication>) => ids.client_id === 5 && ids.application_id === 16;

const socket = new SubscribedSocket();
vi.mock("@/data/socket/open", () => ({ openSocket: () => socket, closeSocket: () => {} }));
vi.mock("@/data/endpoints/things", () => ({
  getClientThingsList: vi.fn(),
  // Each kind of things has its own list of makes.
  getThingCategoryDetails: async ({ category_id, ...ids }: { category_id: number }) => {
    if (!isOwn(ids)) throw new Error("Not your things");
    const make = { name: "make", data: [{ value: "3", name: `Maker ${category_id}` }] };
    return { status: "success", thing_category_details: { sections: [{ form_items: [make] }] } };
  },
}));
vi.mock("@/data/endpoints/services", () => ({ getServicesList: vi.fn() }));
vi.mock("@/data/endpoints/data", () => ({ getEventsList: vi.fn() }));
vi.mock("../pieces/widgets/DetailGraph", () => ({ DetailGraph: () => null }));

beforeEach(() => {
  vi.useFakeTimers();
  vi.mocked(getServicesList).mockImplementation(async (client_id) => {
    const orders = [{ id: 1, entity_id: 2, status: 0, due_at: now() + 90_000 }];
    return { response: { status: "success", data: client_id === 5 ? orders : [] } } as never;
  });
});
afterEach(() => {
  setUserZone();
  vi.clearAllMocks();
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

const history = { push: vi.fn<(path: string) => void>(), name: vi.fn<(path: string) => void>() };
const pageAt = (search: string) =>
  ({
    client_id: 5,
    application_id: 16,
    logged_in_user_client_id: 5,
    user_preferences: {},
    location: { pathname: "/real-time", search, hash: "" },
    history,
  }) as unknown as PageProps;
const wait = () => act(async () => void (await vi.advanceTimersByTimeAsync(1000)));

test("things with dials are shown one at a time, live, and the address names the one", async () => {
  const truckOf = (id: number): Thing => ({
    id,
    name: `Truck ${id}`,
    category: 67,
    last_data_received_time: now(),
    parameters: [{ key: "speed", name: "Speed", unit: "km/h", value: 40 + id }],
  });
  // A tank has no dials.
  const silent = { ...truckOf(3), last_data_received_time: now() - 86_400 };
  // The platform knows nothing of one that has never sent anything.
  const mute = { ...truckOf(5), last_data_received_time: 0, parameters: [] };
  const things = [{ ...truckOf(1), category: 71 }, truckOf(2), silent, mute];
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things });
  const shown = () => [
    screen.getByRole("heading", { level: 1 }).textContent,
    Number.parseFloat(screen.getByRole("region", { name: "Speed" }).textContent),
  ];
  const { rerender } = render(<GenericRealTime {...pageAt("")} />);
  await wait();
  expect(shown()).toEqual(["Truck 2", 42]);
  expect(history.name.mock.calls).toEqual([["/real-time?from=map&thing_id=2"]]);
  socket.connect();
  socket.receive(SocketMessage.newData, { thing_id: 2, time: now(), type: "raw", data: { speed: 61 } });
  await wait();
  expect(shown()).toEqual(["Truck 2", 61]);

  await press("Other things");
  const listed = () => textsOf("[aria-label=Things] [aria-current]");
  expect(listed()).toEqual(["Truck 2Running", "Truck 3Offline", "Truck 5Offline"]);
  expect(textsOf("[aria-label=Things] [aria-current=true]")).toEqual(["Truck 2Running"]);
  const search = () => screen.getByPlaceholderText<HTMLInputElement>("Search Thing");
  fireEvent.change(search(), { target: { value: "truck 3" } });
  expect(listed()).toEqual(["Truck 3Offline"]);
  // Who only wanted to look stays with the same one, and finds the search as it was.
  fireEvent.click(document.querySelector(".ant-drawer-mask")!);
  expect([listed(), shown()]).toEqual([[], ["Truck 2", 61]]);
  await press("Other things");
  expect([search().value, ...listed()]).toEqual(["truck 3", "Truck 3Offline"]);
  fireEvent.change(search(), { target: { value: "" } });
  // Who chooses the one that is shown needs no step back.
  fireEvent.click(document.querySelector("[aria-label=Things] [aria-current=true]")!);
  expect([listed(), history.push.mock.calls]).toEqual([[], []]);
  await press("Other things");
  socket.receive(SocketMessage.newData, { thing_id: 3, time: now(), type: "raw", data: { speed: 0 } });
  await wait();
  expect(listed()).toEqual(["Truck 2Running", "Truck 3Running", "Truck 5Offline"]);
  fireEvent.click(screen.getByText("Truck 3"));
  expect(history.push.mock.calls).toEqual([["/real-time?from=map&thing_id=3"]]);
  rerender(<GenericRealTime {...pageAt("?from=map&thing_id=3")} />);
  await wait();
  expect(shown()).toEqual(["Truck 3", 0]);
  expect(listed()).toEqual([]);
  expect(screen.queryByText(/^Last values/)).toBeNull();
  await act(() => vi.advanceTimersByTimeAsync(16 * 60_000));
  expect(screen.getByText(/^Last values/)).toBeTruthy();

  // Its values go on after a lost connection, in which another truck was set up.
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things: [...things, truckOf(4)] });
  socket.drop();
  act(() => socket.connect());
  await wait();
  socket.receive(SocketMessage.newData, { thing_id: 3, time: now(), type: "raw", data: { speed: 55 } });
  await wait();
  expect(shown()).toEqual(["Truck 3", 55]);
  expect(screen.queryByText(/^Last values/)).toBeNull();
  await press("Other things");
  expect(listed()).toEqual(["Truck 2Offline", "Truck 3Running", "Truck 5Offline", "Truck 4Running"]);

  // Who follows an old link finds the way to one that is there.
  rerender(<GenericRealTime {...pageAt("?from=map&thing_id=77")} />);
  await wait();
  await press("Show Truck 2");
  expect(history.push.mock.lastCall).toEqual(["/real-time?from=map&thing_id=2"]);
  // No address that named a truck was changed into that of the first one.
  expect(history.name.mock.calls).toEqual([["/real-time?from=map&thing_id=2"]]);
});

test("each machine has a header of its own, and beside its dials what happened to it", async () => {
  setUserZone("UTC");
  vi.setSystemTime("2026-01-10T10:07Z");
  vi.stubGlobal("innerWidth", 1400);
  const generatorOf = (id: number): Thing => ({
    id,
    name: `DG ${id}`,
    category: 18,
    last_data_received_time: now(),
    parameters: [{ key: "hz", name: "Frequency", unit: "Hz", value: 50 }],
  });
  const thing_details = { make: "3" };
  const compressor = { ...generatorOf(3), name: "Compressor 3", category: 73, thing_details };
  const things = [{ ...generatorOf(1), thing_details }, generatorOf(2), compressor];
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things });
  vi.mocked(getEventsList).mockImplementation(async (ids, { entity_id } = {}) => {
    const details = { rule_template_name: `News of DG ${entity_id}` };
    const event = {
      entity_type: "thing",
      entity_id,
      type: 2,
      generated_at: now(),
      tags: ["Activity"],
      details,
    };
    return { response: { status: "success", events: isOwn(ids) ? [event] : [], event_types: [] } } as never;
  });
  vi.mocked(getServicesList).mockRejectedValueOnce("Unable to load data!");
  const { rerender } = render(<GenericRealTime {...pageAt("?thing_id=1")} />);
  await wait();
  expect(screen.getAllByText(/^News/).map(textOf)).toEqual(["News of DG 1"]);
  const header = () => textOf(document.querySelector("#common_header")!);
  expect(header()).toMatch(/^DG 1 Running .* Make: Maker 18 .* Maintenance could not be loaded/);
  // It comes with the connection.
  act(() => socket.connect());
  socket.drop();
  act(() => socket.connect());
  await wait();
  expect(header()).toMatch(/^DG 1 Running .* No maintenance scheduled/);
  rerender(<GenericRealTime {...pageAt("?thing_id=2")} />);
  await wait();
  expect(screen.getAllByText(/^News/).map(textOf)).toEqual(["News of DG 2"]);
  expect(header()).toMatch(/^DG 2 Running 10 Jan 2026, 10:07 .*Maintenance due at 1 day/);
  expect(header()).not.toContain("Make");
  socket.receive(SocketMessage.newData, { thing_id: 2, time: now() + 120, type: "raw", data: { hz: 49 } });
  await wait();
  expect(header()).toMatch(/^DG 2 Running 10 Jan 2026, 10:09 /);
  // No message tells that it was done, and only that of the other set is left.
  const data = [{ id: 2, entity_id: 1, status: 0, due_at: now() + 90_000 }];
  vi.mocked(getServicesList).mockResolvedValue({ response: { status: "success", data } } as never);
  await act(() => vi.advanceTimersByTimeAsync(RENEWAL));
  expect(header()).toContain("No maintenance scheduled");

  // In a narrower window a button stands for it.
  vi.stubGlobal("innerWidth", 800);
  act(() => void fireEvent(window, new Event("resize")));
  expect(screen.queryByText(/^News/)).toBeNull();
  await press("Activity and faults");
  expect(screen.getByText("News of DG 2")).toBeTruthy();

  rerender(<GenericRealTime {...pageAt("?thing_id=3")} />);
  await wait();
  expect(header()).toMatch(/^Compressor 3 Running .*Make: Maker 73 /);
  expect(header()).not.toContain("aintenance");
});

test.each<[string, ComponentType<PageProps>, before: string[], after: string[], next: string[]]>([
  [
    "default page of generators, which goes by the tank's sensor,",
    RealTimeViewTemplate17,
    ["40.00 %", "1501.00"],
    ["45.00 %", "1490.00"],
    ["40.00 %", "1502.00"],
  ],
  [
    "variant page of generators, which goes by the smoothed level,",
    RealTimeViewTemplate24,
    ["60.00 %", "1501.00"],
    ["50.00 %", "1490.00"],
    ["60.00 %", "1502.00"],
  ],
  ["page of electrical machines", MainsRealTimeView, ["231.00"], ["225.00"], ["232.00"]],
])(
  "the dials on the %s follow each machine at once, and the drawer leads to the dials of the next",
  async (_name, Page, before, after, next) => {
    setUserZone("UTC");
    vi.setSystemTime("2026-01-10T10:07Z");
    vi.mocked(getEventsList).mockResolvedValue({
      response: { status: "success", events: [], event_types: [] },
    });
    const generatorOf = (id: number): Thing => ({
      id,
      name: `DG ${id}`,
      category: 18,
      last_data_received_time: now(),
      parameters: [
        { key: "mc_st", name: "State", value: 1 },
        { key: "rpm", name: "Speed", value: 1500 + id },
        { key: "fuel", name: "Fuel", value: 60 },
        { key: "fuel_raw", name: "Sensor", value: 40 },
        { key: "mvol", name: "Mains", value: 230 + id },
      ],
    });
    const things = [generatorOf(1), generatorOf(2)];
    vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things });
    const at = (id: number) => <Page {...pageAt(`?thing_id=${id}`)} getRemoteAccess={() => false} />;
    const { rerender } = render(at(1));
    await wait();
    const dials = () =>
      [...document.querySelectorAll("section[aria-label]")]
        .filter(({ ariaLabel }) => /^(Fuel|Speed|L-N Voltage)$/.test(ariaLabel!))
        .flatMap((dial) => /^[\d.]+(?: %)?/.exec(textOf(dial)) ?? []);
    expect(dials()).toEqual(before);
    act(() => socket.connect());
    const say = async (thing_id: number) => {
      const data = { mc_st: 1, rpm: 1490, fuel: 50, fuel_raw: 45, mvol: 225 };
      socket.receive(SocketMessage.newData, { thing_id, time: now() + 120, type: "raw", data });
      await wait();
    };
    await say(1);
    expect(dials()).toEqual(after);
    expect(textsOf(".machine-header-date")).toEqual([" 10 Jan 2026, 10:09"]);
    await press("Other things");
    await press("DG 2");
    expect(history.push.mock.lastCall).toEqual(["/real-time/?thing_id=2"]);
    rerender(at(2));
    await wait();
    expect(dials()).toEqual(next);
    await say(2);
    expect(dials()).toEqual(after);
  },
);
