import type { PageProps } from "@/data/access";
import type { ThingsDigest } from "@/data/digest";
import type { Connectivity, DrawerOptions, LatestRow, LiveBucket, StateRule } from "@/data/live";
import type { LatestDataRecord, Thing, ThingsListResponse } from "@/data/records";
import type { CaughtUp, PlatformSocket } from "@/data/socket";

/** How a page wants its things. Read once, when the list is loaded. */
export interface LiveThingsOptions {
  /** In the hub, a partner who has chosen itself sees the things of all its customers. */
  hasPartnerList?: boolean;
  /** The hub narrows a map by more filters than its other views. */
  hubView?: "map-view";
  /** Sorts or changes what the hub has left. It gets a list of its own. */
  prepare?(reply: ThingsListResponse, page: PageProps): ThingsListResponse;
  /** Asked after `prepare`. */
  keep?(thing: Thing, totalData: ThingsListResponse): boolean;

  /** Gives each row its `OnOffStatus`; by default that of a machine. */
  state?: StateRule;
  /** The state to show, where that is not the row's own: the platform's word on the connection may count. */
  statusOf?(row: LatestRow, thing: Thing | undefined, offlineArray: readonly Connectivity[]): string;
  /** Cameras are there as long as anything else of their customer is. */
  hasDependents?: boolean;
  /** An "Offline" event ends a thing's time-out at once, until newer data comes. Needs `events`. */
  followsOfflineEvents?: boolean;
  /** How messages go into rows; by default they are merged, and fuel is the smoothed level. */
  merge?: DrawerOptions;

  /** Subscribed besides the raw data and the details of all things. */
  daily?: boolean;
  events?: boolean;
  /**
   * Milliseconds that values may wait. Starts, stops, faults and the picked thing never do, nor does
   * anything after a lost connection.
   */
  flushEvery?: number;
  /** No value waits: the flush is for the listeners alone. */
  valuesAtOnce?: boolean;
}

/** What a page, or a part of it, wants to hear. The rows are up to date when it is called. */
export interface LiveListener {
  /** Every message and event, as it comes. */
  onData?(bucket: LiveBucket): void;
  /** With `flushEvery`: the last message of each thing and channel, and all events. */
  onFlush?(bucket: LiveBucket): void;
  /**
   * The connection was lost and is back: what the page loaded by itself has a gap. It is called again
   * after a failure.
   */
  onCatchUp?(): Promise<CaughtUp> | void;
  /** The thing whose values don't wait for the flush. */
  picked?(): number | undefined;
  /** Says no to messages that change nothing in sight: they reach the rows, and nothing is drawn. */
  shows?(messages: readonly LatestDataRecord[]): boolean;
}

/** The things of a page as they are now. Each change gives a new record. */
export interface LiveList {
  totalData: ThingsListResponse;
  /** `totalData.things`. A change of details gives a new list, and a new record of that thing alone. */
  things: Thing[];
  /** As it was when the list was loaded, or when things last came or went. */
  digest: ThingsDigest;
  /** Rows stay the same objects; a change gives a new list. */
  rows: LatestRow[];
  /** The platform's word on each connection: from the list, then from events. */
  offlineArray: Connectivity[];
  socket: PlatformSocket;
  statusOf(row: LatestRow): string;
  /** Returns what ends the listening. */
  listen(listener: LiveListener): () => void;
}
