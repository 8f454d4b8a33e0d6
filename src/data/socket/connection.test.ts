import { createServer, type Server as HttpServer } from "node:http";
import type { AddressInfo } from "node:net";
import type { Duplex } from "node:stream";
import { Server, type Socket as ServerSocket } from "socket.io";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { keepSignInBy, tellSignedInAgain } from "../requests/expiry";
import { Connection, NOT_ANSWERED, NOT_SENT } from "./connection";
import type { CommandAnswer } from "./events";
import { isConnectionLost } from "./outages";
import { triggerThingCommand } from "./platform";

let http: HttpServer;
let server: Server;
let address: string;
let visitors: ServerSocket[];
let heard: string[];
let connection: Connection<{ news: { value: number } }>;

beforeEach(async () => {
  http = createServer();
  server = new Server(http);
  visitors = [];
  heard = [];
  server.on("connection", (visitor) => {
    visitors.push(visitor);
    visitor.onAny((name: string, text: string, answer?: (reply: object) => void) => {
      heard.push(`${name} ${text}`);
      if (name === "start") answer?.({ status: "success" });
    });
  });
  await new Promise<void>((listening) => http.listen(0, "127.0.0.1", listening));
  address = `http://127.0.0.1:${(http.address() as AddressInfo).port}/`;
});

afterEach(async () => {
  vi.restoreAllMocks();
  vi.useRealTimers();
  connection.close();
  await server.close();
});

it("comes back after the server hung up, with the renewed sign-in", async () => {
  let token = "first";
  connection = new Connection(address, { signIn: () => ({ token }) });
  const connected = vi.fn<() => void>();
  const news = vi.fn<(message?: { value: number }) => void>();
  connection.on("connect", connected);
  connection.on("news", news);
  await vi.waitFor(() => expect(connected).toHaveBeenCalledTimes(1));

  token = "second";
  visitors[0]!.disconnect(true);
  await vi.waitFor(() => expect(connected).toHaveBeenCalledTimes(2), 5000);
  expect(visitors.map((visitor) => visitor.handshake.auth["token"])).toEqual(["first", "second"]);

  visitors[1]!.emit("news", { value: 1 });
  visitors[1]!.emit("news", '{"value":2}');
  visitors[1]!.emit("news", "not JSON");
  await vi.waitFor(() => expect(news.mock.calls).toEqual([[{ value: 1 }], [{ value: 2 }], [undefined]]));

  // A panel over the page is closed: the page goes on.
  const ofPanel = vi.fn<(message?: { value: number }) => void>();
  connection.on("news", ofPanel)();
  visitors[1]!.emit("news", { value: 3 });
  await vi.waitFor(() => expect(news.mock.lastCall).toEqual([{ value: 3 }]));
  expect(ofPanel).not.toHaveBeenCalled();
});

it("comes back as soon after the sixth outage of a day as after the first", async () => {
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"], shouldAdvanceTime: true });
  connection = new Connection(address);
  const isConnected = (expected: boolean) =>
    vi.waitFor(() => expect(connection.connected).toBe(expected), { interval: 5, timeout: 5000 });
  await isConnected(true);
  for (let outage = 1; outage <= 6; outage += 1) {
    visitors.at(-1)!.disconnect(true);
    await isConnected(false);
    vi.advanceTimersByTime(1000);
    await isConnected(true);
  }
  expect(visitors).toHaveLength(7);
});

it("has its user asked for a new sign-in where the old one is void, and comes back after that without a pause", async () => {
  const signInAnew = vi.fn<() => void>();
  const leave = keepSignInBy({ renew: async () => "refused", signInAnew, showsPages: true });
  const asked: string[] = [];
  let token = "void";
  server.use((visitor, next) => {
    asked.push(visitor.handshake.auth["token"]);
    next(asked.at(-1) === "void" ? new Error("refused") : undefined);
  });
  connection = new Connection(address, { signIn: () => ({ token }) });
  // By now it pauses for seconds.
  await vi.waitFor(() => expect(asked).toHaveLength(2), 5000);
  expect(signInAnew).toHaveBeenCalledOnce();
  leave();
  token = "good";
  await vi.waitFor(() => {
    tellSignedInAgain();
    expect(connection.connected).toBe(true);
  });
});

it("never sends a command later than now, and says so at once", async () => {
  connection = new Connection(address);
  const answered = vi.fn<(answer: CommandAnswer) => void>();
  triggerThingCommand(connection, "dg_start", "secret", 1, 2, 3, answered);
  const connected = vi.fn<() => void>();
  connection.on("connect", connected);
  await vi.waitFor(() => expect(connected).toHaveBeenCalledTimes(1));
  await expect(connection.ask("start", { thing: 2 })).resolves.toEqual({ status: "success" });

  // The phone slept: the connection still looks alive, but the server has long given it up.
  const awake = Date.now() + 3_600_000;
  vi.spyOn(Date, "now").mockReturnValue(awake);
  await expect(connection.ask("start", { thing: 3 })).rejects.toThrow(NOT_SENT);
  vi.restoreAllMocks();
  await vi.waitFor(() => expect(connected).toHaveBeenCalledTimes(2), 5000);
  expect(connection.emit("hello")).toBe(true);
  await vi.waitFor(() => expect(heard).toEqual(['start {"thing":2}', "hello undefined"]));
  expect(answered.mock.calls).toEqual([[{ status: "failure", message: NOT_SENT }]]);
});

it("gives up a line that died while the phone slept, once somebody looks again", async () => {
  connection = new Connection(address);
  await vi.waitFor(() => expect(connection.connected).toBe(true));
  vi.spyOn(Date, "now").mockReturnValue(Date.now() + 3_600_000);
  document.dispatchEvent(new Event("visibilitychange"));
  await vi.waitFor(() => expect(connection.connected).toBe(false));
  await vi.waitFor(() => expect(connection.connected).toBe(true), 5000);
});

it("gives up a line that left a command without an answer: it might still arrive", async () => {
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"], shouldAdvanceTime: true });
  connection = new Connection(address);
  await vi.waitFor(() => expect(connection.connected).toBe(true));
  const answer = connection.ask("ignored", {});
  vi.advanceTimersByTime(20_000);
  await expect(answer).rejects.toThrow(NOT_ANSWERED);
  expect(connection.connected).toBe(false);
  vi.advanceTimersByTime(1000);
  await vi.waitFor(() => expect(connection.connected).toBe(true));
});

it("still learns what became of a command after its page was left", async () => {
  connection = new Connection(address);
  await vi.waitFor(() => expect(connection.connected).toBe(true));
  const answer = connection.ask("start", { thing: 4 });
  connection.close();
  await expect(answer).resolves.toEqual({ status: "success" });
  await vi.waitFor(() => expect(connection.connected).toBe(false));
});

it("tells of a connection that was lost before the answer came", async () => {
  connection = new Connection(address);
  await vi.waitFor(() => expect(connection.connected).toBe(true));
  const answer = connection.ask("ignored", {});
  await vi.waitFor(() => expect(heard).toHaveLength(1));
  visitors[0]!.disconnect(true);
  await expect(answer).rejects.toThrow(NOT_ANSWERED);
  // Only as long as it is gone, and somebody wants it.
  expect(isConnectionLost()).toBe(true);
  await vi.waitFor(() => expect(connection.connected).toBe(true), 5000);
  expect(isConnectionLost()).toBe(false);
  visitors[1]!.disconnect(true);
  await vi.waitFor(() => expect(isConnectionLost()).toBe(true));
  connection.close();
  expect(isConnectionLost()).toBe(false);
});

it("comes through a network that swallows WebSockets, and the next time without a wait", async () => {
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"], shouldAdvanceTime: true });
  const swallowed: Duplex[] = [];
  http.removeAllListeners("upgrade").on("upgrade", (_, line) => void swallowed.push(line));
  connection = new Connection(address);
  await vi.waitFor(() => expect(swallowed).toHaveLength(1));
  vi.advanceTimersByTime(20_000);
  vi.advanceTimersByTime(2000);
  await vi.waitFor(() => expect(connection.connected).toBe(true));
  connection.close();
  connection = new Connection(address);
  await vi.waitFor(() => expect(connection.connected).toBe(true));
  for (const line of swallowed) line.destroy();
});
