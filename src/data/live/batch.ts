import { numberOf } from "../lenient";
import type { AggregateValues, Event, LatestDataRecord, ThingDataRow } from "../records";
import { withoutNulls } from "../records/whole-lists";
import { now } from "../time";
import { thingIdOf } from "./lookup";
import { inUserDay } from "./user-day";

/** The values of the hour or day that goes on. A day is the user's, as in loaded rows. */
export interface AggregateRecord
  extends Pick<LatestDataRecord, "thing_id" | "time" | "type">, Pick<ThingDataRow, "began"> {
  data: Record<string, AggregateValues | undefined>;
}

/** What arrived since the last time, by kind. */
export interface LiveBucket {
  raw_data: LatestDataRecord[];
  hr_data: AggregateRecord[];
  day_data: AggregateRecord[];
  event_data: Event[];
}

type Channel = Exclude<keyof LiveBucket, "event_data">;
type Readings = { [Name in Channel]: Map<string | number, LiveBucket[Name][number]> };

const channelOf: Record<string, Channel | undefined> = {
  raw: "raw_data",
  "1_hr_avg": "hr_data",
  "1_day_avg": "day_data",
};

/**
 * Some machines tell the time of their own zone; a clock that is further ahead is wrong. It is more than
 * `isNewest` allows a row, or what comes next would count as old.
 */
const MOST_AHEAD = 43_200;

/** Short enough to feel immediate, long enough for a busy fleet to cost a few renders a second. */
const A_MOMENT = 200;

/**
 * Collects live messages and hands them over together. With a period it does so regularly and
 * keeps the newest reading of each thing, and what was last said of each hour and day; else it keeps
 * all and waits only a moment.
 * Events are all kept. Nothing is handed over when nothing came.
 */
export class Batch {
  private readings = noReadings();
  private events: Event[] = [];
  private soon: ReturnType<typeof setTimeout> | undefined;
  private readonly regular: ReturnType<typeof setInterval> | undefined;

  constructor(
    private readonly deliver: (bucket: LiveBucket) => void,
    private readonly period?: number,
  ) {
    if (period) this.regular = setInterval(this.flush, period);
  }

  addData(message: LatestDataRecord): void {
    const channel = channelOf[message.type ?? "raw"];
    const sent = numberOf(message.time);
    // Charts would go on until a time to come, and let go of all that was measured.
    const time = channel === "raw_data" && sent > now() + MOST_AHEAD ? now() : sent;
    if (!channel || !message.data || !(time > 0)) return;
    const thing_id = thingIdOf(message.thing_id);
    const said = { ...movementOf(message), ...message, thing_id, time };
    const reading = channel === "day_data" ? inUserDay(said) : said;
    const readings = this.readings[channel] as Map<string | number, LatestDataRecord>;
    const place = channel === "raw_data" ? thing_id : `${thing_id} ${reading.time}`;
    // After an outage a machine sends what it has stored: that may come behind newer readings.
    if (this.period && (readings.get(place)?.time ?? 0) > reading.time) return;
    readings.set(this.period ? place : readings.size, reading);
    if (!this.period) this.flushSoon();
  }

  addEvent(event: Event): void {
    this.events.push(withoutNulls(event));
    if (!this.period) this.flushSoon();
  }

  close(): void {
    clearTimeout(this.soon);
    clearInterval(this.regular);
  }

  /** Also what would wait for its period. */
  flushSoon(): void {
    this.soon ??= setTimeout(this.flush, A_MOMENT);
  }

  private readonly flush = () => {
    const { raw_data, hr_data, day_data } = this.readings;
    const event_data = this.events;
    // Emptied first: a handler that fails loses one delivery, not the page.
    this.readings = noReadings();
    this.events = [];
    clearTimeout(this.soon);
    this.soon = undefined;
    if (raw_data.size + hr_data.size + day_data.size + event_data.length === 0) return;
    const inOrder = this.period ? byThing : inOrderOfArrival;
    this.deliver({
      raw_data: inOrder(raw_data),
      hr_data: inOrder(hr_data),
      day_data: inOrder(day_data),
      event_data,
    });
  };
}

/** Vehicles tell of their starts and stops among their values; rows keep them beside. */
function movementOf({ data }: LatestDataRecord): Pick<LatestDataRecord, "status_changes" | "start_time"> {
  const { status_changes, start_time } = data as Partial<LatestDataRecord>;
  return { status_changes, start_time };
}

const noReadings = (): Readings => ({ raw_data: new Map(), hr_data: new Map(), day_data: new Map() });

const inOrderOfArrival = <Message>(readings: Map<unknown, Message>): Message[] => [...readings.values()];

const byThing = <Message extends { thing_id: number }>(readings: Map<unknown, Message>): Message[] =>
  inOrderOfArrival(readings).sort((one, other) => one.thing_id - other.thing_id);
