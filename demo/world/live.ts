/*
 * Pushes news of the demo world to whoever subscribed. On each tick it first completes commands,
 * then sends the records of things that reported since the last tick, then their events. The
 * moment up to which all has been told is the only state kept here, and it moves forward last,
 * because the other steps compare against it. Data goes out by channel: raw reports as they come,
 * hourly and daily rows at a slower pace.
 */
import type { Event, LatestDataRecord, Thing } from "@/data/records";
import { channelOfPeriod } from "@/data/socket/events";
import { customers } from "../customers";
import type { Asset } from "./asset";
import { assetOf, assetsOf } from "./assets";
import { DAY, HOUR, periodStarts } from "./calendar";
import { now } from "./clock";
import { commandsOf, finishCommands } from "./commands";
import { newsOf } from "./events";
import { aggregate } from "./rows";
import { allKeys } from "./thing-records";

/** Who listens, and how they are reached. */
export interface Audience {
  /** Ids of what somebody subscribed on a channel, or clients for "events". */
  subscribed(channel: string): number[];
  sendData(channel: string, record: LatestDataRecord): void;
  /**
   * One event goes to several clients at once, while data is addressed by channel alone.
   */
  sendEvent(clients: number[], event: Event): void;
  sendDetails(id: number, details: Partial<Thing>): void;
}

const raw = channelOfPeriod[0]!;
/**
 * Here every is the least number of seconds between two turns of a thing's row: a minute for
 * hours, five minutes for days.
 */
const aggregated = [
  { period: HOUR, type: "1_hr_avg", every: 60 },
  { period: DAY, type: "1_day_avg", every: 300 },
];

/**
 * The order counts, as changesOf takes the values by position.
 */
const stateKeys = ["mc_st", "start_time"];

/** Whether a machine started or stopped since its report before; vehicles say when. */
function changesOf({ behaviour, connection }: Asset, time: number): Partial<LatestDataRecord> {
  const [state, start_time] = behaviour.values(stateKeys, time);
  // Since time is itself the moment of a report, looking from a second earlier finds the one
  // before it.
  const [before] = behaviour.values(stateKeys, connection.lastReport(time - 1));
  return {
    ...(state === before ? {} : { status_changes: { mc_st: { old: before, new: state } } }),
    ...(start_time ? { start_time: Number(start_time) } : {}),
  };
}

function latestRecord(asset: Asset, time: number): LatestDataRecord {
  // Values come back in the order of the keys, which is how they are paired below.
  const keys = allKeys(asset.behaviour.parameters);
  const values = asset.behaviour.values(keys, time);
  return {
    thing_id: asset.id,
    time,
    type: "raw",
    data: Object.fromEntries(keys.map((key, index) => [key, values[index]])),
    ...changesOf(asset, time),
  };
}

/** The row of the hour or day that goes on. */
function currentRow(asset: Asset, period: number, type: string, time: number): LatestDataRecord {
  // The row bears the start of its period, so later sendings for the same hour or day carry the
  // same time.
  const start = periodStarts(asset.customer.timezone, period, time, time + 1)[0]!;
  // Parameters that no view can draw are left out of the rows.
  const drawn = asset.behaviour.parameters.filter(
    ({ allowed_visualizations }) => allowed_visualizations.length > 0,
  );
  const data = drawn.map(({ key }) => [key, aggregate(asset, key, start, time, ["sum", "avg"])]);
  return { thing_id: asset.id, time: start, type, data: Object.fromEntries(data) };
}

/** Tells those who listen what the world has new for them. */
export class LiveWorld {
  /**
   * Starts at the present, so reports made before this object existed are not sent.
   */
  private told = now();

  constructor(private readonly audience: Audience) {}

  /**
   * The clock is read once, so all steps share one end and the next tick goes on from exactly
   * there.
   */
  tick() {
    const time = now();
    for (const asset of finishCommands(time, assetOf)) {
      // The report has to come before tellData, which passes over things that have not reported
      // since the last tick.
      asset.connection.report(time);
      this.tellDetails(asset);
    }
    this.tellData(time);
    this.tellEvents(time);
    this.told = time;
  }

  tellDetails(asset: Asset) {
    const { dg_lock_status } = asset.details();
    this.audience.sendDetails(asset.id, { commands: commandsOf(asset), thing_details: { dg_lock_status } });
  }

  private tellData(time: number) {
    for (const asset of this.reporting(raw, time)) {
      this.audience.sendData(raw, latestRecord(asset, asset.connection.lastReport(time)));
    }
    for (const { period, type, every } of aggregated) {
      const channel = channelOfPeriod[period]!;
      for (const asset of this.reporting(channel, time)) {
        const last = asset.connection.lastReport(time);
        // The rows of a fleet change slowly; they take turns.
        const turn = (at: number) => Math.floor((at + asset.id) / every);
        // Adding the id shifts the turns. With 60 seconds, thing 7 has its turn 53 seconds after a
        // full multiple and thing 8 after 52, so a fleet's rows don't all go out together.
        if (turn(last) > turn(asset.connection.lastReport(this.told)))
          this.audience.sendData(channel, currentRow(asset, period, type, last));
      }
    }
  }

  /** What somebody listens to and has reported since the last look. */
  private reporting(channel: string, time: number): Asset[] {
    // Ids that belong to no thing are dropped before their connection is asked.
    return this.audience
      .subscribed(channel)
      .map(assetOf)
      .filter((asset) => asset !== undefined)
      .filter(({ connection }) => connection.lastReport(time) > connection.lastReport(this.told));
  }

  private tellEvents(time: number) {
    const listening = new Set(this.audience.subscribed("events"));
    // Spares the walk through all customers when nobody listens.
    if (listening.size === 0) return;
    for (const customer of customers) {
      // A customer's events go to itself, its vendor and client 1, as far as they listen.
      const clients = [customer.id, customer.vendor_id, 1].filter((id) => listening.has(id));
      if (clients.length === 0) continue;
      for (const event of newsOf(assetsOf(customer), this.told, time))
        this.audience.sendEvent(clients, event);
    }
  }
}
