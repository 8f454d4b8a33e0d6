/*
 * Checks and stores the hours read by hand from a thing's meter. A reading must fit between its
 * neighbours in time, and the order is touched only after all checks have passed. A refusal comes
 * back as text, success as undefined.
 */
import type { RunhourRecord } from "@/data/records";
import { DAY } from "../world/calendar";
import { now } from "../world/clock";
import { readingsOf } from "./bills";
import type { Objection } from "./order-changes";
import { nextReadingId, orders, type StoredOrder } from "./orders";

/** What the meter showed when the thing came back from its last order. */
export const lastReadingBefore = (order: StoredOrder, thing_id: number) =>
  orders
    .filter(({ start_date }) => start_date < order.start_date)
    .flatMap((earlier) => readingsOf(earlier, thing_id))
    .toSorted((a, b) => a.time - b.time)
    .at(-1)?.hours;

/** Adds a reading, or changes the one that the record names. A meter never runs backwards. */
export function saveReading(order: StoredOrder, thing_id: number, record: RunhourRecord): Objection {
  const all = readingsOf(order, thing_id);
  // A changed reading isn't compared with its own old value. If nothing was taken out, the id is
  // unknown for this thing.
  const others = all.filter(({ id }) => id !== record.id);
  if (record.id !== undefined && others.length === all.length) return "This reading could not be found.";
  const [hours, is_start, time] = [Number(record.data?.rnhr), Boolean(record.is_start), Number(record.time)];
  // Written as a negation so that NaN is refused too; the check of the date does the same.
  if (!(hours >= 0)) return "Please enter a valid reading.";
  // There has to be exactly one starting reading, and it comes first.
  if (others.some((other) => other.is_start) === is_start) {
    return is_start ? "The starting runhour is there already." : "Please enter the starting runhour first.";
  }
  if (!(time >= order.start_date && time <= Math.min(order.end_date || Infinity, now() + DAY))) {
    return "The date lies outside the order.";
  }
  if (!is_start && others.some((other) => !other.is_start && other.time === time)) {
    return "There is a reading for this day already.";
  }
  // A starting reading has nothing before it. The searches below take the nearest neighbours only
  // if readingsOf lists by time.
  const isEarlier = (other: (typeof others)[number]) => !is_start && (other.is_start || other.time < time);
  const previous = others.findLast(isEarlier);
  const next = others.find((other) => !isEarlier(other));
  if (previous && hours < previous.hours)
    return `The reading can't be below the previous one (${previous.hours}).`;
  if (next && hours > next.hours) return `The reading can't be above the next one (${next.hours}).`;
  const reading = { id: record.id ?? nextReadingId(), thing_id, time, hours, is_start };
  // A changed reading moves to the end, so this list isn't in order of time.
  order.readings = [...order.readings.filter(({ id }) => id !== reading.id), reading];
  return undefined;
}
