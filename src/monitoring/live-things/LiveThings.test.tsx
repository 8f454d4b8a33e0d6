import { act, cleanup, render, screen } from "@testing-library/react";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { getClientThingsList, getVendorThingsList } from "@/data/endpoints/things";
import type { Thing, ThingsListResponse } from "@/data/records";
import { SocketMessage } from "@/data/socket";
import { SubscribedSocket } from "@/data/socket/fake-socket";
import { now } from "@/data/time";
import { LiveThings } from "./LiveThings";
import type { LiveList, LiveThingsOptions } from "./options";

let socket: SubscribedSocket;
vi.mock("@/data/socket/open", () => ({ openSocket: () => socket, closeSocket: () => socket.close() }));
vi.mock("@/data/endpoints/things", () => ({ getClientThingsList: vi.fn(), getVendorThingsList: vi.fn() }));

const thingOf = (id: number, category = 18, rpm = 0): Thing => ({
  id,
  name: `Machine ${id}`,
  category,
  status: "online",
  last_data_received_time: now(),
  parameters: [
    { key: "mc_st", name: "mc_st", value: 1 },
    { key: "rpm", name: "rpm", value: rpm },
  ],
});

beforeEach(() => {
  socket = new SubscribedSocket();
  vi.useFakeTimers({ now: Date.UTC(2026, 0, 1) });
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things: [thingOf(1), thingOf(2)] });
});
afterEach(() => {
  vi.clearAllMocks();
  vi.useRealTimers();
});

const wait = (seconds: number) => act(async () => void (await vi.advanceTimersByTimeAsync(seconds * 1000)));
const shown = () => screen.getByRole("status").textContent;
const send = (thing_id: number, data: object) =>
  socket.receive(SocketMessage.newData, { thing_id, time: now(), type: "raw", data });

async function open(options: LiveThingsOptions, more: object = {}, given?: ThingsListResponse) {
  const lists: LiveList[] = [];
  const page = { client_id: 5, application_id: 16, ...more } as PageProps;
  const draw = (live: LiveList) => {
    lists.push(live);
    const texts = live.rows.map((row) => {
      const start = live.things.find(({ id }) => id === row.thing_id)?.commands?.dg_start;
      const told = `${row.thing_id}:${live.statusOf(row)}:${row.data["rpm"]}`;
      return start ? `${told}:${start.status}` : told;
    });
    return <output>{texts.join(" ")}</output>;
  };
  render(
    <LiveThings page={page} options={options} given={given}>
      {draw}
    </LiveThings>,
  );
  await wait(0);
  socket.connect();
  return lists[0]!;
}

test("values wait for the flush, but not those of the picked thing, nor a stop", async () => {
  const live = await open({ flushEvery: 60_000 });
  live.listen({ picked: () => 2 });
  send(1, { rpm: 10 });
  send(2, { rpm: 20 });
  await wait(1);
  expect(shown()).toBe("1:1:0 2:1:20");
  await wait(60);
  expect(shown()).toBe("1:1:10 2:1:20");
  send(1, { mc_st: 0, rpm: 5 });
  await wait(1);
  expect(shown()).toBe("1::5 2:1:20");
});

test("after a lost connection the renewed list is shown at once, whatever the flush", async () => {
  await open({ flushEvery: 60_000 });
  socket.drop();
  await wait(70);
  const things = [thingOf(1), thingOf(2, 18, 30)];
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things });
  socket.connect();
  await wait(1);
  expect(shown()).toBe("1:1:0 2:1:30");
});

test("after a lost connection things have come and gone, and the page asks about those that it shows", async () => {
  const live = await open({});
  const asked: string[] = [];
  live.listen({ onCatchUp: () => void asked.push(shown()!) });
  socket.drop();
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things: [thingOf(3), thingOf(2)] });
  socket.connect();
  await wait(1);
  expect(asked).toEqual(["3:1:0 2:1:0"]);
  send(3, { rpm: 30 });
  await wait(1);
  expect(shown()).toBe("3:1:30 2:1:0");
});

test("a page that was given its things shows no others after a lost connection, and these go on live", async () => {
  await open({}, {}, { status: "success", things: [thingOf(2)] });
  socket.drop();
  socket.connect();
  await wait(1);
  send(2, { rpm: 20 });
  await wait(1);
  expect(shown()).toBe("2:1:20");
});

test("how far a start has got is shown at once, also where readings wait for the minute", async () => {
  await open({ flushEvery: 60_000 });
  const details = { commands: { dg_start: { status: "in_process" } } };
  socket.receive(SocketMessage.detailsUpdated, { entity_type: "thing", entity_id: 2, details });
  await wait(1);
  expect(shown()).toBe("1:1:0 2:1:0:in_process");
});

test("on a page that stays open, things come and go also while the connection holds", async () => {
  await open({});
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things: [thingOf(3), thingOf(2)] });
  await wait(3700);
  expect(shown()).toMatch(/^3:.* 2:/);
  // Without that the platform would send nothing of it.
  const subscribed = { channel_name: "station-raw-data", station_id: 3 };
  expect(socket.sent.map(({ payload }) => payload)).toContainEqual(subscribed);
  // Who leaves it hears nothing more.
  cleanup();
  expect(socket.isClosed).toBe(true);
});

test("a thing that the platform gave up stays so until newer data, whatever was still waiting", async () => {
  await open({ flushEvery: 60_000, events: true, followsOfflineEvents: true });
  send(1, { rpm: 10 });
  await wait(5);
  const event = { entity_type: "thing", entity_id: "1", tags: ["Offline"], generated_at: now() };
  socket.receive(SocketMessage.newEvent, event);
  // A site may have the number of a thing.
  socket.receive(SocketMessage.newEvent, { ...event, entity_type: "site", entity_id: "2" });
  await wait(60);
  expect(shown()).toBe("1:2:10 2:1:0");
  send(1, { rpm: 11 });
  await wait(1);
  expect(shown()).toBe("1:1:11 2:1:0");
});

test("a partner who has chosen itself gets all customers' things of the chosen kind", async () => {
  vi.mocked(getVendorThingsList).mockResolvedValue({
    status: "success",
    things: [thingOf(7), thingOf(8, 78)],
  });
  const hub = { dg_in_iot_mode: true, fetch_vendor_list: true, thing_type: 78 };
  await open({ hasPartnerList: true }, hub);
  expect(shown()).toBe("8:1:0");
  expect(vi.mocked(getVendorThingsList).mock.lastCall).toEqual([
    { vendor_id: 5, application_id: 17 },
    { parameters: true, without_device: false, status: "active" },
  ]);
  // Other pages can't ask about another customer for each thing.
  await open({}, hub);
  expect(vi.mocked(getClientThingsList).mock.lastCall![0]).toEqual({ client_id: 5, application_id: 16 });
});

test("in the hub a camera stands alone, and is there if the list has heard of anything else", async () => {
  const listWith = (last_data_received_time: number) => {
    const things = [
      { ...thingOf(1, 44), last_data_received_time: 0 },
      { ...thingOf(2, 23), last_data_received_time },
    ];
    vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things });
  };
  listWith(now() - 60);
  await open({ hasDependents: true }, { dg_in_iot_mode: true, thing_type: 44 });
  expect(shown()).toBe("1:1:0");
  await wait(1800);
  expect(shown()).toBe("1:1:0");

  const renew = async (heard: number) => {
    socket.drop();
    listWith(heard);
    socket.connect();
    await wait(1);
  };
  await renew(now() - 1800);
  expect(shown()).toBe("1:2:0");
  await renew(now());
  expect(shown()).toBe("1:1:0");
});

test("a camera is there again as soon as anything else of its customer speaks", async () => {
  const things = [thingOf(1, 44), thingOf(2)].map((thing) => ({ ...thing, last_data_received_time: 0 }));
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things });
  await open({ hasDependents: true });
  expect(shown()).toBe("1:2:0 2:2:0");
  send(2, { rpm: 20 });
  await wait(1);
  expect(shown()).toBe("1:1:0 2:1:20");
});

test("among all customers' cameras, each goes by the things of its own customer", async () => {
  const things = [0, 60, 7200].flatMap((silence, customer_id) => [
    { ...thingOf(customer_id, 44), customer_id, last_data_received_time: 0 },
    { ...thingOf(customer_id + 10), customer_id, last_data_received_time: now() - silence },
  ]);
  vi.mocked(getVendorThingsList).mockResolvedValue({ status: "success", things });
  const hub = { dg_in_iot_mode: true, fetch_vendor_list: true, thing_type: 44 };
  await open({ hasPartnerList: true, hasDependents: true }, hub);
  expect(shown()).toBe("0:1:0 1:1:0 2:2:0");
});

test("a new day is drawn also where all things are silent", async () => {
  const draw = vi.fn(() => null);
  // The list is renewed, and drawn, each hour from then on: not at midnight.
  await wait(1800);
  render(
    <LiveThings page={{ client_id: 5, application_id: 16 } as PageProps} options={{}}>
      {draw}
    </LiveThings>,
  );
  await wait(86_400 - 1830);
  draw.mockClear();
  await wait(60);
  expect(draw).toHaveBeenCalledOnce();
});
