/*
 * Starts a real platform on a free port and talks to it through socket.io clients, as the
 * application would. The modules that depend on the world's clock are imported inside the
 * functions, because static imports run before the stubbed speed is set. The tests share one
 * platform, and each socket is collected so that all can be closed before the platform is.
 */
import { io, type Socket } from "socket.io-client";
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { SocketMessage, type CommandAnswer, type SocketSignIn } from "@/data/socket/events";
import type { DetailsUpdate, Event, LatestDataRecord } from "@/data/records";
import { accounts, DEMO_PASSWORD } from "./accounts";
import type { RunningPlatform } from "./server";

// A minute passes each second; the world's clock reads it once.
vi.stubEnv("PLATFORM_SPEED", "60");

let platform: RunningPlatform;
const sockets: Socket[] = [];

/**
 * `login` is the part of the email before the @. For an unknown one the socket sends no token,
 * which is how the first test gets its refusal.
 */
async function connect(login: string): Promise<Socket> {
  const { tokenFor } = await import("./sessions");
  const account = accounts.find(({ email }) => email.startsWith(`${login}@`));
  const auth: SocketSignIn = account ? { auth_token: tokenFor(account, "auth") } : {};
  // Without reconnection a refused sign-in fails once and isn't tried again in the background.
  const socket = io(platform.address, { auth, transports: ["websocket"], reconnection: false });
  // Collected before the outcome is known, so that refused sockets are closed at the end too.
  sockets.push(socket);
  await new Promise<void>((resolve, reject) => {
    socket.on("connect", resolve);
    socket.on("connect_error", reject);
  });
  return socket;
}

const send = (socket: Socket, name: string, message: object) => socket.emit(name, JSON.stringify(message));
/**
 * Only hears messages that arrive after the call, so call it before whatever sets them off. It has
 * no time limit of its own; the test's limit ends a wait in vain.
 */
const next = <Message>(socket: Socket, name: string, accept: (message: Message) => boolean) =>
  new Promise<Message>((resolve) => {
    socket.on(name, (message: Message) => accept(message) && resolve(message));
  });

beforeAll(async () => {
  const { startPlatform } = await import("./server");
  platform = await startPlatform();
}, 30_000);
afterAll(async () => {
  for (const socket of sockets) socket.close();
  await platform.close();
});

test("only signed-in users are let in, and hear only of their own things", async () => {
  await expect(connect("nobody")).rejects.toThrow("Please sign in.");

  const { assetsOf } = await import("./world/assets");
  const { customerOf } = await import("./customers");
  const [own, others] = [assetsOf(customerOf(3004)!)[0]!, assetsOf(customerOf(3001)!)[0]!];
  const socket = await connect("mills");
  const heard: number[] = [];
  socket.on(SocketMessage.newData, (record: LatestDataRecord) => heard.push(record.thing_id));
  // The foreign thing is subscribed to first, so its records would have at least as much time to
  // show up as the own ones.
  for (const { id } of [others, own]) {
    send(socket, SocketMessage.subscribeToChannel, { channel_name: "station-raw-data", station_id: id });
  }
  // Waits for two records or more. Ten real seconds are ten minutes in the demo world at this
  // speed.
  await vi.waitFor(() => expect(heard.length).toBeGreaterThan(1), 10_000);
  expect(new Set(heard)).toEqual(new Set([own.id]));
}, 15_000);

test("a command needs the password, shows its progress and changes the machine", async () => {
  const { assetsOf } = await import("./world/assets");
  const { customerOf } = await import("./customers");
  const { now } = await import("./world/clock");
  // Looks for a machine that stands still and has no run of its own in the coming hour. That hour
  // lasts 60 real seconds, longer than the test may take, so a start can only come from the
  // command. Its last report must be less than a minute old.
  const asset = assetsOf(customerOf(3001)!).find(
    ({ behaviour, connection }) =>
      behaviour.command &&
      behaviour.values(["mc_st"], now())[0] === 0 &&
      behaviour.runs!(now(), now() + 3600).length === 0 &&
      // A set that runs in short turns doesn't tell of its starts.
      behaviour.happenings!(now() - 7 * 86_400, now()).some(({ title }) => title === "DG Started") &&
      now() - connection.lastReport(now()) < 60,
  )!;
  const socket = await connect("generators");
  // The three subscriptions cover the data, events and details that are awaited below.
  send(socket, SocketMessage.subscribeToChannel, { channel_name: "station-raw-data", station_id: asset.id });
  send(socket, SocketMessage.subscribeToApplicationEvents, { client_id: 3001, application_id: 16 });
  send(socket, SocketMessage.subscribeToEntityDetails, { entity_ids: [asset.id], entity_type: "thing" });

  // Resolves with the reply that the server passes to the acknowledgement. `by` lets another
  // user's socket send the same order.
  const order = (password: string, by = socket): Promise<CommandAnswer> =>
    by.emitWithAck(
      SocketMessage.triggerThingCommand,
      JSON.stringify({
        command: "dg_start",
        password,
        thing_id: asset.id,
        client_id: 3001,
        application_id: 16,
      }),
    );
  // Both refusals come before the listeners below are set up, so the progress awaited there
  // belongs to the accepted order.
  expect((await order("wrong")).status).toBe("failure");
  expect((await order(DEMO_PASSWORD, await connect("mills"))).message).toMatch("not authorised");

  const progress = (status: string) =>
    next<DetailsUpdate>(
      socket,
      SocketMessage.detailsUpdated,
      ({ details }) => details?.commands?.dg_start?.status === status,
    );
  // Listening starts before the order is sent, as the first progress may arrive ahead of the
  // reply. The four messages may come in any sequence.
  const changes = Promise.all([
    progress("in_process"),
    progress("allowed"),
    next<LatestDataRecord>(socket, SocketMessage.newData, ({ data }) => data["mc_st"] === 1),
    next<Event>(
      socket,
      SocketMessage.newEvent,
      ({ tags, entity_id }) => entity_id === asset.id && tags!.includes("DG Started"),
    ),
  ]);
  expect((await order(DEMO_PASSWORD)).status).toBe("success");
  await changes;
}, 20_000);
