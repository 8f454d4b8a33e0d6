import { prepareThingsListData, type ThingsDigest } from "@/data/digest";
import {
  copyStatusToDependentThings,
  findByThing,
  getOnlineOfflineArray,
  LiveFeed,
  machineState,
  noteFillings,
  realTimeDrawerFunc,
  realTimeEventsUpdate,
  renewList,
  thingIdOf,
  updateEntityDetails,
  urgentOf,
  type Connectivity,
  type LatestRow,
  type LiveBucket,
} from "@/data/live";
import type { DetailsUpdate, Event, LatestDataRecord, Thing, ThingsListResponse } from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";
import type { PlatformSocket } from "@/data/socket";
import type { LiveList, LiveListener, LiveThingsOptions } from "./options";

interface Source {
  ids: ClientApplication;
  /** That of a surrounding page. */
  socket?: PlatformSocket;
  reload(): Promise<ThingsListResponse>;
  /** The list is a surrounding page's choice: of the renewed one, only its things count. */
  isGiven: boolean;
  /** Tells the customers apart where the list is that of several. */
  customerOf?(thing: Thing): unknown;
}

/** Keeps a loaded list of things up to date, and says when there is something new to draw. */
export class ThingsFeed {
  private readonly live: LiveFeed;
  private readonly listeners = new Set<LiveListener>();
  private digest: ThingsDigest;
  private rows: LatestRow[];
  private offlineArray: Connectivity[];
  /** Things whose connection was told of since the list was asked for anew: what it says of that is older. */
  private readonly connectionsTold = new Set<number>();
  /** When the platform gave a thing up; a message from before that may still be waiting. */
  private readonly offlineSince = new Map<number, number>();

  constructor(
    private totalData: ThingsListResponse,
    private readonly options: LiveThingsOptions,
    private readonly source: Source,
    /** Calls back when the change is drawn. */
    private readonly onChange: (list: LiveList, then?: () => void) => void,
  ) {
    this.live = new LiveFeed(this.changeToOffline, options.state);
    this.digest = prepareThingsListData(totalData);
    this.rows = this.digest.latest_parameter_data;
    this.offlineArray = getOnlineOfflineArray(totalData.things);
  }

  open(): void {
    const { daily, events, flushEvery } = this.options;
    const { ids, socket } = this.source;
    this.followDependents();
    this.rows = this.live.offlineTimeOutFunction(undefined, this.rows, this.digest);
    this.live.open({
      socket,
      subscriptions: () => {
        const all = this.digest.all_thing_ids;
        return {
          raw: all,
          details: all,
          daily: daily ? all : undefined,
          events: events ? ids : undefined,
        };
      },
      onData: this.handleData,
      ...(flushEvery && { flushEvery, onFlush: this.handleFlush }),
      onDetails: this.handleDetails,
      reload: () => {
        this.connectionsTold.clear();
        return this.source.reload();
      },
      onReload: this.handleReload,
    });
    this.draw();
  }

  close(): void {
    this.live.close();
  }

  private get valuesWait() {
    return Boolean(this.options.flushEvery) && !this.options.valuesAtOnce;
  }

  private draw(then?: () => void) {
    const { totalData, digest, rows, offlineArray, statusOf, listen } = this;
    const { things = [] } = totalData;
    const socket = this.live.socket!;
    this.onChange({ totalData, things, digest, rows, offlineArray, socket, statusOf, listen }, then);
  }

  private readonly statusOf = (row: LatestRow): string =>
    this.options.statusOf?.(row, findByThing(this.totalData.things, row.thing_id), this.offlineArray) ??
    row.OnOffStatus ??
    "";

  private readonly listen = (listener: LiveListener) => {
    this.listeners.add(listener);
    return () => void this.listeners.delete(listener);
  };

  private readonly handleData = (bucket: LiveBucket) => {
    const { raw_data, event_data } = bucket;
    const hasValues = this.take(this.valuesWait ? this.pressing(raw_data) : raw_data);
    const before = this.totalData;
    this.totalData = noteFillings(before, event_data);
    if (this.takeEvents(event_data) || hasValues || this.totalData !== before) this.draw();
    for (const listener of this.listeners) listener.onData?.(bucket);
  };

  private readonly handleFlush = (bucket: LiveBucket) => {
    if (this.valuesWait && this.take(bucket.raw_data)) this.draw();
    for (const listener of this.listeners) listener.onFlush?.(bucket);
  };

  /** The messages that can't wait for the flush, in their order. */
  private pressing(messages: readonly LatestDataRecord[]) {
    const urgent = urgentOf(messages, this.rows, this.totalData.things).map(({ thing_id }) => thing_id);
    const ids = new Set([...urgent, ...[...this.listeners].map((listener) => listener.picked?.())]);
    return messages.filter(({ thing_id }) => ids.has(thing_id));
  }

  /** Says whether anything in sight has changed. */
  private take(received: readonly LatestDataRecord[]): boolean {
    const { merge = { mode: "merge" } } = this.options;
    const news = realTimeDrawerFunc(this.rows, received, this.totalData.things, merge);
    if (news.length === 0) return false;
    const messages = [...news, ...this.followDependents()];
    this.rows = this.live.offlineTimeOutFunction(messages, this.rows, this.digest);
    for (const { thing_id } of news) {
      const { time } = findByThing(this.rows, thing_id)!;
      if (time <= (this.offlineSince.get(thing_id) ?? 0)) this.markSilent(thing_id);
    }
    return [...this.listeners].every((listener) => listener.shows?.(messages) ?? true);
  }

  private followDependents(): LatestRow[] {
    if (!this.options.hasDependents) return [];
    const { ids, customerOf } = this.source;
    return copyStatusToDependentThings(this.totalData, this.rows, ids.client_id, customerOf);
  }

  /** Says whether a connection has changed. */
  private takeEvents(events: readonly Event[]): boolean {
    const before = this.offlineArray;
    this.offlineArray = realTimeEventsUpdate(before, events);
    if (this.offlineArray === before) return false;
    for (const { entity_type, entity_id, tags, generated_at } of events) {
      if (tags?.includes("Offline") || tags?.includes("Online")) {
        this.connectionsTold.add(thingIdOf(entity_id));
      }
      if (!this.options.followsOfflineEvents || entity_type !== "thing") continue;
      if (!tags?.includes("Offline") || tags.includes("Online")) continue;
      this.offlineSince.set(thingIdOf(entity_id), generated_at);
      this.markSilent(thingIdOf(entity_id));
    }
    this.rows = renewList(this.rows);
    return true;
  }

  private markSilent(thing_id: number) {
    const row = findByThing(this.rows, thing_id);
    if (row) row.OnOffStatus = (this.options.state ?? machineState)(row, false);
  }

  private readonly changeToOffline = (thing_ids: number[]) => {
    // What the hub leaves out isn't followed: cameras stay there as the last list found them.
    const dependents = this.totalData.unlisted?.length ? this.followDependents() : [];
    for (const thing_id of thing_ids) if (!findByThing(dependents, thing_id)) this.markSilent(thing_id);
    this.rows = renewList(this.rows);
    this.draw();
  };

  private readonly handleDetails = (update: DetailsUpdate) => {
    const before = this.totalData;
    this.totalData = updateEntityDetails(before, update);
    if (this.totalData !== before) this.draw();
  };

  /** Things may have come and gone. Those that stay keep what was heard of them, and hear the rest as messages. */
  private takeList(reply: ThingsListResponse) {
    const { things = [] } = reply;
    const { things: known = [] } = this.totalData;
    if (things.length === known.length && things.every(({ id }) => findByThing(known, id))) return;
    this.totalData = { ...reply, things: things.map((thing) => findByThing(known, thing.id) ?? thing) };
    this.digest = prepareThingsListData(this.totalData);
    const { latest_parameter_data } = this.digest;
    const rows = latest_parameter_data.map((row) => findByThing(this.rows, row.thing_id) ?? row);
    const added = latest_parameter_data.filter(({ thing_id }) => !findByThing(known, thing_id));
    this.rows = this.live.offlineTimeOutFunction(added, rows, this.digest);
    this.live.subscribe();
  }

  /** What the page loaded by itself is asked for only now: the phone has found its network. */
  private readonly handleReload = (reply: ThingsListResponse) => {
    if (!this.source.isGiven) this.takeList(reply);
    this.totalData = { ...this.totalData, unlisted: reply.unlisted };
    const known = this.offlineArray;
    this.offlineArray = getOnlineOfflineArray(reply.things).map(
      (listed) =>
        (this.connectionsTold.has(listed.thing_id) && findByThing(known, listed.thing_id)) || listed,
    );
    this.rows = this.live.offlineTimeOutFunction(this.followDependents(), this.rows, this.digest);
    // They ask about the things that they were drawn with.
    this.draw(() => {
      for (const listener of this.listeners) {
        this.live.catchUp(() => (this.listeners.has(listener) ? listener.onCatchUp?.() : undefined));
      }
    });
  };
}
