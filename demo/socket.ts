/*
 * Runs the live connection of the demo over Socket.IO. The handshake ties a socket to an account,
 * or refuses it. Messages from the client then put the socket into rooms after a check of what
 * that account may see, and one timer lets the world, the devices and the calibrations send their
 * news. The rooms are the shared state: subscribing only joins them, and the audience given to
 * LiveWorld reads their names and emits to them. Commands are the exception, as they are answered
 * directly to the sender.
 */
import type { Server as HttpServer } from "node:http";
import { Server, type Socket } from "socket.io";
import type { AccessKey } from "@/data/access";
import type { ThingCommand } from "@/data/records";
import {
  channelOfPeriod,
  SocketMessage,
  type ApplicationEventsSubscription,
  type ChannelSubscription,
  type CommandAnswer,
  type CommandRequest,
  type EntityDetailsSubscription,
  type SocketSignIn,
} from "@/data/socket/events";
import { accessRecordOf, customerFor } from "./access";
import { DEMO_PASSWORD, type Account } from "./accounts";
import { seenBy } from "./areas/visible";
import { serveDevices, watchDevices } from "./devices/socket";
import { serveDisplayBoards } from "./display-boards";
import { serveQcTests } from "./production/socket";
import { failure } from "./replies";
import { accountOfCookie, accountOfToken } from "./sessions";
import { listen } from "./socket-messages";
import { serveCalibrations, tellCalibrations } from "./workflows/calibration-socket";
import type { Asset } from "./world/asset";
import { assetOf } from "./world/assets";
import { waitFor } from "./world/clock";
import { commandText, giveCommand } from "./world/commands";
import { LiveWorld, type Audience } from "./world/live";

/**
 * Joining and sending both take their names from here, so the two can't drift apart. The data name
 * must stay channel, one space, id, because the audience below cuts the id out of it again.
 */
const rooms = {
  data: (channel: string, id: number) => `${channel} ${id}`,
  events: (client_id: number) => `events ${client_id}`,
  details: (id: number) => `details ${id}`,
};

/**
 * A subscription may name only these channels. Without the check, a channel called "events" or
 * "details" would produce the name of another kind of room.
 */
const channels = new Set(Object.values(channelOfPeriod));

/**
 * The token of the handshake's auth comes first, then the one in the query, and the cookie counts
 * only when neither is there. A token that belongs to no account ends in undefined; the cookie is
 * not tried after it.
 */
function signedInUser(socket: Socket): Account | undefined {
  const { auth_token } = socket.handshake.auth as SocketSignIn;
  const token = auth_token || socket.handshake.query.s_token?.toString();
  return token ? accountOfToken(token) : accountOfCookie(socket.handshake.headers.cookie);
}

/**
 * The Record type demands an entry for each command, so a new ThingCommand doesn't compile until
 * it has a right here.
 */
const rightFor: Record<ThingCommand, AccessKey> = {
  dg_start: "RemoteControl:RemoteControl",
  dg_stop: "RemoteControl:RemoteControl",
  dg_lock: "RemoteLock:RemoteLock",
  dg_unlock: "RemoteLock:RemoteLock",
};

/**
 * Two conditions must hold together: the user's access list and the features both name the right.
 * An access list of "*" replaces only the first: with "*" but no "RemoteLock:RemoteLock" among the
 * features, dg_lock is still refused. A missing list or missing features count as no right.
 */
function mayGive(user: Account, command: ThingCommand, asset: Asset): boolean {
  const { access_list = [], features } = accessRecordOf(user, asset.customer.id);
  const right = rightFor[command];
  return (access_list === "*" || access_list.includes(right)) && (features?.includes(right) ?? false);
}

/**
 * The checks run from password to sight to right, and the command reaches the world only after all
 * of them. An account without a password is refused even if it sends the demo's one. A thing the
 * user can't see and one they may not control get the same answer, so the reply doesn't tell which
 * it was.
 */
function answerCommand(user: Account, request: CommandRequest): CommandAnswer {
  if (!user.hasPassword || request.password !== DEMO_PASSWORD) {
    return failure("The password is not right. Please try again.");
  }
  const asset = seenBy(user, request.thing_id);
  if (!asset || !mayGive(user, request.command, asset)) {
    return failure("You are not authorised to control this thing.");
  }
  const obstacle = giveCommand(asset, request.command);
  return obstacle ? failure(obstacle) : { status: "success", message: commandText(request.command) };
}

/**
 * Each message is checked anew against the account of the socket. A refused subscription gets no
 * answer; the socket just doesn't join.
 */
function serveSocket(socket: Socket, user: Account, world: LiveWorld) {
  listen<ChannelSubscription>(socket, SocketMessage.subscribeToChannel, ({ channel_name, station_id }) => {
    const asset = seenBy(user, station_id);
    if (asset && channel_name && channels.has(channel_name)) socket.join(rooms.data(channel_name, asset.id));
  });

  listen<ApplicationEventsSubscription>(
    socket,
    SocketMessage.subscribeToApplicationEvents,
    ({ client_id = "" }) => {
      const customer = customerFor(user, client_id);
      if (customer) socket.join(rooms.events(customer.id));
    },
  );

  listen<EntityDetailsSubscription>(socket, SocketMessage.subscribeToEntityDetails, ({ entity_ids = [] }) => {
    // Ids are checked one by one, so an unseen id in the list doesn't cost the others their room.
    for (const id of entity_ids) {
      const asset = seenBy(user, id);
      if (asset) socket.join(rooms.details(asset.id));
    }
  });

  listen<CommandRequest>(socket, SocketMessage.triggerThingCommand, (request, answer) => {
    const reply = answerCommand(user, request as CommandRequest);
    // The sender has the answer before the new details go out to the room. Success implies that
    // seenBy found the thing, which is why the lookup after it can do without a check.
    answer(reply);
    if (reply.status === "success") world.tellDetails(assetOf(Number(request.thing_id))!);
  });
}

/** Seconds between two looks at what is new in the world. */
const TICK = 1;

export function openSockets(server: HttpServer): { close(): Promise<void> } {
  // The phone's web view loads the application from an address of its own.
  const io = new Server(server, { cors: { origin: true, credentials: true }, serveClient: false });

  const audience: Audience = {
    // Derives the listened-to ids from the room names instead of keeping a list. With rooms "x
    // 12", "x 15" and "events 3", asking for "x" gives [12, 15]. The space in the prefix keeps a
    // channel "x" from matching a room of "xy".
    subscribed: (channel) => {
      const start = `${channel} `;
      return [...io.sockets.adapter.rooms.keys()].flatMap((room) =>
        room.startsWith(start) ? [Number(room.slice(start.length))] : [],
      );
    },
    sendData: (channel, record) =>
      io.to(rooms.data(channel, record.thing_id)).emit(SocketMessage.newData, record),
    // All rooms go into one emit, so a socket that sits in several of them gets the event once.
    sendEvent: (clients, event) => io.to(clients.map(rooms.events)).emit(SocketMessage.newEvent, event),
    sendDetails: (id, details) =>
      io
        .to(rooms.details(id))
        .emit(SocketMessage.detailsUpdated, { entity_type: "thing", entity_id: id, details }),
  };
  const world = new LiveWorld(audience);
  const tickDevices = watchDevices(io);

  io.use((socket, next) => {
    // This runs before "connection" fires, and an error passed to next refuses the socket. That is
    // what makes the casts to Account in the connection handler hold.
    socket.data.user = signedInUser(socket);
    next(socket.data.user ? undefined : new Error("Please sign in."));
  });
  // Live data and the device service are two hosts of the platform, and one here.
  io.on("connection", (socket) => {
    serveSocket(socket, socket.data.user as Account, world);
    serveCalibrations(io, socket, socket.data.user as Account);
    serveDevices(io, socket, socket.data.user as Account);
  });
  serveDisplayBoards(io);
  serveQcTests(io);

  // A fast world is looked at as often as one that runs at the pace of ours.
  const timer = setInterval(
    () => {
      // One timer drives all three, with at least 1000 ms between looks: a waitFor(TICK) of 50
      // would still give 1000.
      world.tick();
      tickDevices();
      tellCalibrations(io);
    },
    Math.max(waitFor(TICK), 1000),
  );
  return {
    close: async () => {
      // The timer stops first, so that no tick emits while the server is closing. Closing
      // Socket.IO also closes the HTTP server it is attached to.
      clearInterval(timer);
      await io.close();
    },
  };
}
