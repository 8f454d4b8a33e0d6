import { afterEach, beforeEach, describe, expect, it, vi } from "vitest";
import type { DetailsUpdate } from "../records";
import { RequestFailure } from "../requests/RequestFailure";
import { together } from "../socket/catch-up";
import { SocketMessage } from "../socket/events";
import { isConnectionLost } from "../socket/outages";
import { FakeSocket } from "../socket/fake-socket";
import { notePlatformTime } from "../time";
import type { LiveBucket } from "./batch";
import { LiveFeed, type LiveOptions } from "./feed";
import { thingState, type LatestRow } from "./run-state";

let sockets: FakeSocket[];
vi.mock("../socket/open", () => ({
  openSocket: () => {
    sockets.push(new FakeSocket());
    return sockets.at(-1);
  },
  closeSocket: (socket: FakeSocket) => socket.close(),
}));

const NOW = Date.UTC(2024, 0, 12, 9) / 1000;

beforeEach(() => {
  sockets = [];
  vi.useFakeTimers({ now: NOW * 1000 });
});
afterEach(() => void vi.useRealTimers());

const row = (thing_id: number, age: number, mc_st: unknown = 1): LatestRow => ({
  thing_id,
  time: NOW - age,
  data: { mc_st: mc_st as number },
});
const digestOf = (rows: LatestRow[], offline_timeout?: number) => ({
  all_thing_ids: rows.map(({ thing_id }) => thing_id),
  things_list: rows.map(({ thing_id }) => ({ id: thing_id, offline_timeout })),
});
const statesOf = (rows: LatestRow[]) => rows.map(({ OnOffStatus }) => OnOffStatus);

describe("offline time-outs", () => {
  it.each([
    { age: 899, mc_st: 1, state: "1" },
    { age: 899, mc_st: "3", state: "3" },
    { age: 899, mc_st: "0", state: "" },
    { age: 899, mc_st: null, state: "" },
    { age: 900, mc_st: 1, state: "2" },
    { age: 901, mc_st: 1, state: "2" },
    { age: NOW, mc_st: 1, state: "2" },
    { age: 901, mc_st: 1, state: "1", timeout: 1000 },
    // The thing has none of its own.
    { age: 899, mc_st: 1, state: "1", timeout: 0 },
    { age: 901, mc_st: 1, state: "2", timeout: 0 },
  ])("data $age s old with mc_st $mc_st shows $state", ({ age, mc_st, state, timeout }) => {
    const rows = [row(1, age, mc_st)];
    expect(statesOf(new LiveFeed().offlineTimeOutFunction(undefined, rows, digestOf(rows, timeout)))).toEqual(
      [state],
    );
  });

  it("goes by the platform's clock where the phone's is wrong", () => {
    const stateAfter = (minutes: number) => {
      notePlatformTime(new Date((NOW + 60 * minutes) * 1000).toUTCString());
      return statesOf(
        new LiveFeed().offlineTimeOutFunction(undefined, [row(1, 1200)], digestOf([row(1, 1200)])),
      );
    };
    expect([-20, 0.5, 20].map(stateAfter)).toEqual([["1"], ["2"], ["2"]]);
    notePlatformTime(new Date(NOW * 1000).toUTCString());
  });

  it("tells each thing's end on its own time, and a new message puts off only its own", () => {
    const changeToOffline = vi.fn<(ids: number[]) => void>();
    const feed = new LiveFeed(changeToOffline);
    const rows = [row(1, 0), row(2, 600), row(3, 800)];
    const digest = digestOf(rows);
    const first = feed.offlineTimeOutFunction(undefined, rows, digest);

    vi.advanceTimersByTime(90_000);
    rows[2]!.time = NOW + 90;
    const second = feed.offlineTimeOutFunction([row(3, -90)], first, digest);
    expect(second).not.toBe(first);
    expect(second[2]).toBe(rows[2]);

    vi.advanceTimersByTime(210_000);
    expect(changeToOffline.mock.calls).toEqual([[[2]]]);
    vi.advanceTimersByTime(690_000);
    expect(changeToOffline.mock.calls).toEqual([[[2]], [[1]], [[3]]]);
    expect(vi.getTimerCount()).toBe(0);

    // A message that is as old as the time-out must not bring a silent machine back.
    rows[0]!.time = NOW + 90;
    expect(statesOf(feed.offlineTimeOutFunction([row(1, -90)], second, digest))[0]).toBe("2");
  });

  it("a machine that falls silent is told of also after its list was loaded anew", () => {
    const changeToOffline = vi.fn<(ids: number[]) => void>();
    const feed = new LiveFeed(changeToOffline);
    for (const rows of [[row(1, 600)], [row(1, 0)]]) {
      feed.offlineTimeOutFunction(undefined, rows, digestOf(rows));
    }
    vi.advanceTimersByTime(899_000);
    expect(changeToOffline).not.toHaveBeenCalled();
    vi.advanceTimersByTime(1000);
    expect(changeToOffline.mock.calls).toEqual([[[1]]]);
  });

  it("waits for months where a thing may be silent for months", () => {
    const changeToOffline = vi.fn<(ids: number[]) => void>();
    const rows = [row(1, 0)];
    new LiveFeed(changeToOffline, thingState).offlineTimeOutFunction(
      undefined,
      rows,
      digestOf(rows, 60 * 86_400),
    );
    vi.advanceTimersByTime(59 * 86_400_000);
    expect(changeToOffline).not.toHaveBeenCalled();
    vi.advanceTimersByTime(86_400_000);
    expect(changeToOffline).toHaveBeenCalledTimes(1);
  });
});

const data = (thing_id: number | string, value: number, type = "raw") => ({
  thing_id,
  time: NOW,
  type,
  data: { value },
});
const valuesOf = (bucket: LiveBucket) =>
  [bucket.raw_data, bucket.hr_data, bucket.day_data].map((messages) =>
    messages.map((message) => message.data["value"]),
  );

function opened(options: Partial<LiveOptions>) {
  const feed = new LiveFeed();
  feed.open({ subscriptions: () => ({ raw: [1, 2] }), ...options });
  const socket = sockets.at(-1)!;
  socket.connect();
  return { feed, socket };
}

describe("live messages", () => {
  it("subscribes again on every connection, and for another thing only what is new", () => {
    let shown = 1;
    const { feed, socket } = opened({
      subscriptions: () => ({
        raw: [1, 2],
        hourly: [shown],
        daily: [shown],
        details: [shown],
        events: { client_id: 5, application_id: 16 },
      }),
    });
    const first = [...socket.sent];
    expect(first).toEqual([
      { name: "subscribe_to_channel", payload: { channel_name: "station-raw-data", station_id: 1 } },
      { name: "subscribe_to_channel", payload: { channel_name: "station-raw-data", station_id: 2 } },
      { name: "subscribe_to_channel", payload: { channel_name: "station-1-hr-avg-data", station_id: 1 } },
      { name: "subscribe_to_channel", payload: { channel_name: "station-1-day-avg-data", station_id: 1 } },
      { name: "subscribe_to_application_events", payload: { client_id: 5, application_id: 16 } },
      { name: "subscribe_to_entity_details", payload: { entity_ids: [1], entity_type: "thing" } },
    ]);
    socket.drop();
    socket.connect();
    expect(socket.sent.splice(0)).toEqual([...first, ...first]);

    shown = 2;
    feed.subscribe();
    expect(socket.sent).toEqual([
      { name: "subscribe_to_channel", payload: { channel_name: "station-1-hr-avg-data", station_id: 2 } },
      { name: "subscribe_to_channel", payload: { channel_name: "station-1-day-avg-data", station_id: 2 } },
      { name: SocketMessage.subscribeToEntityDetails, payload: { entity_ids: [2], entity_type: "thing" } },
    ]);
  });

  it("hands over a period's newest reading of each thing, each day and all events, across a lost connection", () => {
    const onFlush = vi.fn<(bucket: LiveBucket) => void>();
    const { socket } = opened({ flushEvery: 60_000, onFlush });
    socket.receive(SocketMessage.newData, data(2, 20));
    socket.receive(SocketMessage.newData, data(1, 10));
    socket.receive(SocketMessage.newData, data("1", 1, "1_day_avg"));
    socket.receive(SocketMessage.newData, data(2, 3, "1_hr_avg"));
    socket.receive(SocketMessage.newEvent, { message: "a" });
    socket.drop();
    socket.connect();
    socket.receive(SocketMessage.newData, data("1", 11));
    socket.receive(SocketMessage.newData, { ...data(1, 9), time: NOW - 60 });
    socket.receive(SocketMessage.newData, { ...data(1, 2, "1_day_avg"), time: NOW + 86_400 });
    socket.receive(SocketMessage.newEvent, { message: "b", tags: null });
    socket.receive(SocketMessage.newData, undefined);
    socket.receive(SocketMessage.newData, { ...data(2, 30), time: "unknown" });
    vi.advanceTimersByTime(59_000);
    expect(onFlush).not.toHaveBeenCalled();
    vi.advanceTimersByTime(61_000);
    expect(onFlush).toHaveBeenCalledTimes(1);
    const bucket = onFlush.mock.calls[0]![0];
    expect(valuesOf(bucket)).toEqual([[11, 20], [3], [1, 2]]);
    expect(bucket.event_data).toStrictEqual([{ message: "a" }, { message: "b" }]);
    // An event comes also in a minute without readings.
    socket.receive(SocketMessage.newEvent, { message: "c" });
    vi.advanceTimersByTime(60_000);
    expect(onFlush.mock.lastCall![0].event_data).toEqual([{ message: "c" }]);
  });

  it("a page of one thing hears nothing of the others", () => {
    const onData = vi.fn<(bucket: LiveBucket) => void>();
    const { socket } = opened({ onData, thing_id: 1 });
    for (const thing_id of [1, "1", 2]) {
      // As the platform calls them.
      socket.receive("new_data_generated_for_station", data(thing_id, 5));
      socket.receive("new_event_generated", { entity_id: thing_id });
    }
    vi.advanceTimersByTime(1000);
    const [[bucket]] = onData.mock.calls as [[LiveBucket]];
    expect(bucket.raw_data.map(({ thing_id }) => thing_id)).toEqual([1, 1]);
    expect(bucket.event_data).toEqual([{ entity_id: 1 }, { entity_id: "1" }]);
  });

  it("keeps what a vehicle tells of its starts and stops among its values", () => {
    const onData = vi.fn<(bucket: LiveBucket) => void>();
    const { socket } = opened({ onData });
    const moving = { status_changes: { mc_st: { old: 0, new: 1 } }, start_time: NOW - 60 };
    socket.receive(SocketMessage.newData, { ...data(1, 5), data: { mc_st: 1, ...moving } });
    vi.advanceTimersByTime(1000);
    expect(onData.mock.calls[0]![0].raw_data).toMatchObject([{ thing_id: 1, time: NOW, ...moving }]);
  });

  it("takes what a machine with a wrong clock dates in the future for a reading of now", () => {
    const onData = vi.fn<(bucket: LiveBucket) => void>();
    const { socket } = opened({ onData });
    for (const ahead of [365 * 86_400, 5.5 * 3600, -600])
      socket.receive(SocketMessage.newData, { ...data(1, 1), time: NOW + ahead });
    vi.advanceTimersByTime(1000);
    expect(onData.mock.calls[0]![0].raw_data.map(({ time }) => time - NOW)).toEqual([0, 5.5 * 3600, -600]);
  });

  it("hands over what comes in one moment at once and whole, and goes on after a handler failed", () => {
    const onData = vi.fn<(bucket: LiveBucket) => void>().mockImplementationOnce(() => {
      throw new Error("a page's fault");
    });
    const { socket } = opened({ onData });
    for (const value of [2, 3, 4]) socket.receive(SocketMessage.newData, data(1, value));
    expect(() => vi.advanceTimersByTime(1000)).toThrow("a page's fault");
    socket.receive(SocketMessage.newData, data(1, 5));
    vi.advanceTimersByTime(1000);
    expect(onData.mock.calls.map(([bucket]) => valuesOf(bucket)[0])).toEqual([[2, 3, 4], [5]]);
  });

  it("brings back what happened while the connection was lost, and tries until it has worked", async () => {
    const things = [7, 8].map((id) => ({ id, name: "", category: 18, last_data_received_time: NOW }));
    const reload = vi.fn<NonNullable<LiveOptions["reload"]>>();
    reload.mockRejectedValueOnce("no network").mockRejectedValueOnce("no network");
    reload.mockImplementation(() => new Promise((answer) => setTimeout(() => answer({ things }), 500)));
    const catchUp = vi.fn<NonNullable<LiveOptions["catchUp"]>>();
    const ended = async (kind: "failed" | "refused") => ({ kind, message: "" });
    catchUp.mockReturnValueOnce(together([ended("refused"), ended("failed")]));
    catchUp.mockReturnValue(together([ended("refused"), ended("refused")]));
    const onData = vi.fn<(bucket: LiveBucket) => void>();
    const onDetails = vi.fn<(update: DetailsUpdate) => void>();
    const { feed, socket } = opened({ onData, onDetails, reload, catchUp });
    expect(reload).not.toHaveBeenCalled();

    socket.drop();
    socket.connect();
    await vi.advanceTimersByTimeAsync(2900);
    expect([reload.mock.calls.length, catchUp.mock.calls.length, isConnectionLost()]).toEqual([2, 2, true]);
    await vi.advanceTimersByTimeAsync(200);
    // What comes while the list is on its way is newer than the list.
    socket.receive(SocketMessage.detailsUpdated, { entity_type: "thing", entity_id: "8", details: {} });
    await vi.advanceTimersByTimeAsync(60_000);
    expect([reload.mock.calls.length, catchUp.mock.calls.length, isConnectionLost()]).toEqual([3, 2, false]);
    expect(onData.mock.calls.map(([{ raw_data }]) => raw_data.map(({ thing_id }) => thing_id))).toEqual([
      [7, 8],
    ]);
    // The rest of the list says all that is known of its things.
    expect(onDetails.mock.calls.flat()).toEqual([
      { entity_type: "thing", entity_id: "8", details: {} },
      { entity_type: "thing", entity_id: 7, details: things[0], isWhole: true },
    ]);

    socket.connect();
    feed.close();
    await vi.advanceTimersByTimeAsync(1000);
    expect([onData.mock.calls.length, onDetails.mock.calls.length, isConnectionLost()]).toEqual([
      1,
      2,
      false,
    ]);
  });

  it("asks for the things of a page that stays open once an hour, and a refusal is no lost connection", async () => {
    const things = [{ id: 7, name: "New", category: 18, last_data_received_time: NOW }];
    const reload = vi.fn<NonNullable<LiveOptions["reload"]>>().mockResolvedValue({ things });
    const onReload = vi.fn<NonNullable<LiveOptions["onReload"]>>();
    const { feed, socket } = opened({ reload, onReload });
    await vi.advanceTimersByTimeAsync(3_600_000);
    expect(onReload.mock.calls).toEqual([[{ things }]]);
    await vi.advanceTimersByTimeAsync(2 * 3_600_000);
    expect(onReload).toHaveBeenCalledTimes(3);

    reload.mockClear().mockRejectedValue(new RequestFailure("refused", "Not yours"));
    socket.drop();
    socket.connect();
    await vi.advanceTimersByTimeAsync(60_000);
    expect([reload.mock.calls.length, isConnectionLost()]).toEqual([1, false]);
    feed.close();
  });

  it("what was missed before a connection that was long in coming is asked for, and shows at once", async () => {
    const things = [{ id: 7, name: "DG 7", category: 18, last_data_received_time: NOW }];
    const reload = vi.fn<NonNullable<LiveOptions["reload"]>>().mockResolvedValue({ things });
    const onFlush = vi.fn<(bucket: LiveBucket) => void>();
    const feed = new LiveFeed();
    feed.open({ reload, onFlush, flushEvery: 60_000 });
    await vi.advanceTimersByTimeAsync(10_000);
    sockets.at(-1)!.connect();
    await vi.advanceTimersByTimeAsync(1000);
    expect(onFlush.mock.calls.map(([{ raw_data }]) => raw_data.map(({ thing_id }) => thing_id))).toEqual([
      [7],
    ]);
    feed.close();
  });

  it("opens nothing when the page closed while it waited, and after closing nothing fires", () => {
    const never = vi.fn<() => void>();
    const left = new LiveFeed(never);
    left.close();
    left.open({ subscriptions: () => ({}) });
    expect(sockets).toHaveLength(0);

    const { feed, socket } = opened({ onData: never, onFlush: never, flushEvery: 5000, onDetails: never });
    const rows = [row(1, 0)];
    feed.offlineTimeOutFunction(undefined, rows, digestOf(rows));
    feed.later(90_000, never);
    socket.receive(SocketMessage.newData, data(1, 1));
    feed.close();
    feed.later(1, never);
    feed.offlineTimeOutFunction(undefined, rows, digestOf(rows));
    socket.receive(SocketMessage.newData, data(1, 2));
    socket.receive(SocketMessage.detailsUpdated, {});
    expect([socket.isClosed, vi.getTimerCount()]).toEqual([true, 0]);
    vi.runAllTimers();
    expect(never).not.toHaveBeenCalled();
  });

  it("a page that goes on to another machine hears nothing more of the former one", () => {
    const told: unknown[] = [];
    const feed = new LiveFeed();
    const show = (thing: number) => {
      feed.open({
        subscriptions: () => ({ raw: [thing] }),
        onData: ({ raw_data }) => told.push(...raw_data.map(({ thing_id }) => thing_id)),
      });
      const socket = sockets.at(-1)!;
      socket.connect();
      return socket;
    };
    const former = show(1);
    former.receive(SocketMessage.newData, data(1, 5));
    vi.advanceTimersByTime(1000);
    expect(told).toEqual([1]);

    const present = show(2);
    former.receive(SocketMessage.newData, data(1, 6));
    present.receive(SocketMessage.newData, data(2, 6));
    vi.advanceTimersByTime(1000);
    expect(told).toEqual([1, 2]);
    expect([former.isClosed, present.isClosed]).toEqual([true, false]);
    expect(present.sent.map(({ payload }) => payload)).toEqual([
      { channel_name: "station-raw-data", station_id: 2 },
    ]);
    feed.close();
  });

  it("leaves a borrowed socket open and takes its handlers along", () => {
    const host = new FakeSocket();
    host.connect();
    const onDetails = vi.fn<() => void>();
    const feed = new LiveFeed();
    feed.open({ socket: host.asPlatformSocket, subscriptions: () => ({ raw: [7] }), onDetails });
    expect(host.sent).toHaveLength(1);
    host.receive("details_updated", {});
    feed.close();
    host.receive(SocketMessage.detailsUpdated, {});
    host.connect();
    expect(onDetails).toHaveBeenCalledTimes(1);
    expect([host.isClosed, host.sent.length]).toEqual([false, 1]);
  });
});
