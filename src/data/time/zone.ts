import dayjs, { type Dayjs } from "dayjs";
import utc from "dayjs/plugin/utc.js";

dayjs.extend(utc);

export const phoneZone = Intl.DateTimeFormat().resolvedOptions().timeZone || "UTC";
let chosenZone = phoneZone;

/** The time zone in which the user reads and picks times. */
export const userZone = () => chosenZone;

/** Set with the user's preferences, and by each page as it begins. Without a preference the phone's own zone serves. */
export function setUserZone(zone?: string): void {
  chosenZone = zone || phoneZone;
}

let ownCustomersZone: string | undefined;

/** That of the user's customer, at whose midnight the platform's days begin. Until it is known it is the user's. */
export const customerZone = () => ownCustomersZone || chosenZone;

let seesOnlyOwnThings = false;

/** Partners and staff also see things of other customers, whose midnight may be another one. */
export function setCustomerZone(zone?: string, isOnlyCustomer = false): void {
  ownCustomersZone = zone;
  seesOnlyOwnThings = isOnlyCustomer;
}

/** The clocks of the user and of all things in sight surely show the same at this instant. */
export const isOnCustomersClock = (at: number) =>
  seesOnlyOwnThings && ownCustomersZone !== undefined && offsetAt(at) === offsetAt(at, ownCustomersZone);

const fields: Intl.DateTimeFormatOptions = {
  hourCycle: "h23",
  year: "numeric",
  month: "numeric",
  day: "numeric",
  hour: "numeric",
  minute: "numeric",
  second: "numeric",
};

function formatterOf(zone: string): Intl.DateTimeFormat {
  try {
    return new Intl.DateTimeFormat("en-US", { ...fields, timeZone: zone });
  } catch {
    // Older web views don't know every zone; the phone's is the likeliest guess.
    return new Intl.DateTimeFormat("en-US", fields);
  }
}

/** No zone has changed its clock twice within a week in the last fifty years. */
const SPAN = 7 * 86_400;

interface Span {
  before: number;
  after: number;
  changesAt: number;
}

class ZoneClock {
  private readonly formatter: Intl.DateTimeFormat;
  private readonly spans = new Map<number, Span>();

  constructor(zone: string) {
    this.formatter = formatterOf(zone);
  }

  offsetAt(at: number): number {
    const index = Math.floor(at / SPAN);
    let span = this.spans.get(index);
    if (!span) this.spans.set(index, (span = this.readSpan(index * SPAN)));
    return at < span.changesAt ? span.before : span.after;
  }

  private readSpan(start: number): Span {
    const before = this.readOffset(start);
    const after = this.readOffset(start + SPAN);
    if (before === after) return { before, after, changesAt: start };
    let [last, changesAt] = [start, start + SPAN];
    while (changesAt - last > 1) {
      const middle = Math.floor((last + changesAt) / 2);
      if (this.readOffset(middle) === before) last = middle;
      else changesAt = middle;
    }
    return { before, after, changesAt };
  }

  private readOffset(at: number): number {
    const shown = {} as Record<Intl.DateTimeFormatPartTypes, number>;
    for (const { type, value } of this.formatter.formatToParts(at * 1000)) shown[type] = Number(value);
    const { year, month, day, hour, minute, second } = shown;
    return Date.UTC(year, month - 1, day, hour, minute, second) / 1000 - at;
  }
}

const clocks = new Map<string, ZoneClock>();
/** Dates end a little later; beyond them there is nothing to read an offset from. */
const LAST_INSTANT = 8.6e12;

/** Seconds that the zone's wall clock is ahead of UTC at an instant. */
export function offsetAt(at: number, zone = userZone()): number {
  if (!(Math.abs(at) < LAST_INSTANT)) return 0;
  let clock = clocks.get(zone);
  if (!clock) clocks.set(zone, (clock = new ZoneClock(zone)));
  return clock.offsetAt(at);
}

const DAY = 86_400;

/**
 * The instant at which the zone's clock shows a wall time, written as if it were UTC. One that
 * a clock change skips moves forward by the change; of one that comes twice it is the first.
 */
export function instantOf(wall: number, zone = userZone()): number {
  const before = offsetAt(wall - DAY, zone);
  const after = offsetAt(wall + DAY, zone);
  const isLater = offsetAt(wall - before, zone) !== before && offsetAt(wall - after, zone) === after;
  return wall - (isLater ? after : before);
}

/** The zone's wall clock at an instant, as pickers and calendar work need it: a date in UTC. */
export const wallClock = (at: number, zone = userZone()): Dayjs =>
  dayjs.utc((at + offsetAt(at, zone)) * 1000);

/** Calendar work in a zone: `inZone(at, (clock) => clock.hour(6).startOf("hour"))`. */
export const inZone = (at: number, change: (clock: Dayjs) => Dayjs, zone = userZone()): number =>
  instantOf(change(wallClock(at, zone)).unix(), zone);
