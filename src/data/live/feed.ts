import { Lifetime } from "../Lifetime";
import type { Id } from "../requests/endpoint";
import {
  AggregationPeriod,
  DEFAULT_OFFLINE_TIMEOUT,
  type DetailsUpdate,
  type LatestDataRecord,
  type ThingsListResponse,
} from "../records";
import { settled } from "../requests/outcome";
import {
  CatchUp,
  closeSocket,
  openSocket,
  SocketMessage,
  subscribeToApplicationEvents,
  subscribeToEntityDetails,
  subscribeToThingsData,
  type CaughtUp,
  type PlatformSocket,
} from "../socket";
import { LIST_RENEWAL, now, renewEvery } from "../time";
import { Batch, type LiveBucket } from "./batch";
import { messagesOf } from "./catch-up";
import { findByThing, renewList, thingIdOf } from "./lookup";
import { OfflineTimers } from "./offline-timers";
import { machineState, type LatestRow, type ListedThings, type StateRule } from "./run-state";

/** Thing ids by channel, and the application whose events the page shows. */
export interface Subscriptions {
  raw?: readonly Id[];
  hourly?: readonly Id[];
  daily?: readonly Id[];
  /** Changes of things, such as the progress of commands. */
  details?: readonly Id[];
  events?: { client_id: Id; application_id: Id };
}

export interface LiveOptions {
  /**
   * Read on every connection, and when the page calls `subscribe`. Whoever listens to a borrowed
   * socket can leave them to its page.
   */
  subscriptions?(): Subscriptions;
  /** The open socket of a surrounding page; it stays open when this feed closes. */
  socket?: PlatformSocket;
  /** Data and events of all other things are passed over: the socket of a surrounding page brings them, too. */
  thing_id?: number;
  /** Data and events as they come: what arrives in one moment, together. */
  onData?(bucket: LiveBucket): void;
  /** Data and events once in `flushEvery` milliseconds: the last message of each thing and channel, all events. */
  onFlush?(bucket: LiveBucket): void;
  flushEvery?: number;
  onDetails?(update: DetailsUpdate): void;
  /**
   * Asks for the page's things anew: each hour, and after a lost connection, since nothing that happened
   * meanwhile is sent again. They come as live messages, and until then people are told of the lost connection.
   */
  reload?(): Promise<ThingsListResponse>;
  /** They have come, and are about to be told. */
  onReload?(reply: ThingsListResponse): void;
  /** Asks anew for what else the page has loaded, and takes it in. What fails is tried again. */
  catchUp?(): Promise<CaughtUp>;
}

/** A first connection that was so long in coming has missed as much as a lost one. */
const LONG_IN_COMING = 5000;

/**
 * The lifetime of a live page, with its socket, the waiting messages and the offline timers: after
 * `close` nothing opens, either.
 */
export class LiveFeed extends Lifetime {
  /** For the controls that send commands; there is none before `open`. */
  socket: PlatformSocket | undefined;

  private subscriptions = (): Subscriptions => ({});
  private readonly sent = new Map<string, Set<Id>>();
  private stops: (() => void)[] = [];
  private readonly fresh: OfflineTimers;
  private readonly missed = new CatchUp();

  /** The callback gets the things whose data has just grown too old. */
  constructor(
    changeToOffline: (thing_ids: number[]) => void = () => {},
    private readonly stateOf: StateRule = machineState,
  ) {
    super();
    this.fresh = new OfflineTimers(changeToOffline);
  }

  open({ socket: borrowed, thing_id, ...options }: LiveOptions): void {
    this.stop();
    if (this.isClosed) return;
    const socket = borrowed ?? openSocket();
    this.socket = socket;
    if (options.subscriptions) this.subscriptions = options.subscriptions;

    const batches: Batch[] = [];
    if (options.onData) batches.push(new Batch(options.onData));
    if (options.onFlush) batches.push(new Batch(options.onFlush, options.flushEvery));
    const listeningTo = (id: unknown) =>
      thing_id === undefined || thingIdOf(id) === thing_id ? batches : [];
    const takeData = (message: LatestDataRecord) => {
      for (const batch of listeningTo(message.thing_id)) batch.addData(message);
    };

    /** Things whose details were told since the list was asked for: what it says of them is older. */
    let toldSince = new Set<number>();
    const reload = async (isCurrent: () => boolean): Promise<CaughtUp> => {
      const told = (toldSince = new Set());
      const outcome = await settled(options.reload!());
      if (outcome.kind !== "done" || !isCurrent()) return outcome;
      options.onReload?.(outcome.reply);
      const { data, details } = messagesOf(outcome.reply);
      for (const message of data) takeData(message);
      // What stands there may be days old, and the notice that said so goes.
      for (const batch of batches) batch.flushSoon();
      for (const update of details) if (!told.has(thingIdOf(update.entity_id))) options.onDetails?.(update);
    };
    const openedAt = Date.now();
    let wasConnected = socket.connected;

    this.stops = [
      socket.on("connect", () => {
        this.subscribeAnew();
        this.missed.stop();
        if (wasConnected || Date.now() - openedAt > LONG_IN_COMING) {
          if (options.reload) void this.missed.ask(reload, true);
          if (options.catchUp) this.catchUp(options.catchUp);
        }
        wasConnected = true;
      }),
      socket.on(SocketMessage.newData, (message) => message && takeData(message)),
      socket.on(SocketMessage.newEvent, (event) => {
        if (event) for (const batch of listeningTo(event.entity_id)) batch.addEvent(event);
      }),
      socket.on(SocketMessage.detailsUpdated, (update) => {
        if (!update) return;
        toldSince.add(thingIdOf(update.entity_id));
        options.onDetails?.(update);
      }),
      ...batches.map((batch) => () => batch.close()),
    ];
    // No message tells of things that come or go, and some pages stay open for weeks.
    if (options.reload) this.stops.push(renewEvery(LIST_RENEWAL, () => void this.missed.ask(reload)));
    if (!borrowed) this.stops.push(() => closeSocket(socket));
    this.subscribeAnew();
  }

  /** Sends the subscriptions that the connection lacks: a page calls it when it shows another thing. */
  subscribe(): void {
    const { socket } = this;
    if (!socket?.connected) return;
    const { raw, hourly, daily, details, events } = this.subscriptions();
    subscribeToThingsData(socket, this.unsent("raw", raw), AggregationPeriod.raw);
    subscribeToThingsData(socket, this.unsent("hourly", hourly), AggregationPeriod.hour);
    subscribeToThingsData(socket, this.unsent("daily", daily), AggregationPeriod.day);
    if (events && this.unsent("events", [events.client_id]).length > 0) {
      subscribeToApplicationEvents(socket, events.client_id, events.application_id);
    }
    const entities = this.unsent("details", details);
    if (entities.length > 0) subscribeToEntityDetails(socket, entities, "thing");
  }

  /** Asks until there is an answer, or another connection. */
  catchUp(question: () => Promise<CaughtUp> | void): void {
    if (!this.isClosed) void this.missed.ask(question);
  }

  /**
   * Gives rows their `OnOffStatus`: all of them without messages, which is a newly loaded list,
   * else only those of the messages' things. Returns the rows in a new list.
   */
  offlineTimeOutFunction(
    messages: readonly LatestDataRecord[] | undefined,
    rows: readonly LatestRow[],
    digest: ListedThings,
  ): LatestRow[] {
    if (messages) {
      for (const { thing_id } of messages) this.rate(findByThing(rows, thing_id), digest);
      return renewList(rows);
    }
    this.fresh.clear();
    return digest.all_thing_ids.flatMap((id) => this.rate(findByThing(rows, id), digest) ?? []);
  }

  override close(): void {
    super.close();
    this.stop();
    this.fresh.close();
  }

  private rate(row: LatestRow | undefined, digest: ListedThings): LatestRow | undefined {
    const listed = row && findByThing(digest.things_list, row.thing_id);
    if (!listed) return undefined;
    const timeout = listed.offline_timeout || DEFAULT_OFFLINE_TIMEOUT;
    const left = timeout - (now() - row.time);
    // In its last second a thing keeps the state it had: its timer is about to decide.
    if (left > 0) this.fresh.set(row.thing_id, Date.now() + left * 1000);
    else if (left !== 0) this.fresh.delete(row.thing_id);
    row.OnOffStatus = this.stateOf(row, this.fresh.has(row.thing_id));
    return row;
  }

  private readonly subscribeAnew = () => {
    this.sent.clear();
    this.subscribe();
  };

  private unsent(channel: string, ids: readonly Id[] = []): Id[] {
    const sent = this.sent.get(channel) ?? new Set();
    this.sent.set(channel, sent);
    return ids.filter((id) => !sent.has(id) && sent.add(id));
  }

  private stop() {
    for (const stop of this.stops) stop();
    this.stops = [];
    this.missed.stop();
  }
}
