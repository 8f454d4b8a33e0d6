import { addRunhourReading, editRunhourReading, getOrderRunhourReadings } from "@/data/endpoints/rental";
import { isBlank, listOf } from "@/data/lenient";
import type { OrderRunhourReadings, RentalOrder, RunhourCycle, RunhourReading } from "@/data/records";
import { outcomeOf, replyOf } from "@/data/requests/outcome";
import { formatTime, now, startOf } from "@/data/time";
import { type Figure, orderDayText } from "../details/figures";
import { isOrderActive, orderZone } from "../rules";

/** The meter of one thing during one order. */
export interface Meter {
  config_data: { client_id: number; thing_id: number };
  order: RentalOrder;
}

export interface ManualRunhours {
  /** 0 is a reading, too. */
  start_runhour?: number;
  start_runhour_id?: number;
  start_default_runhour?: number;
  /** Those that have begun, latest first. */
  cycles: RunhourCycle[];
  /** Earliest first. */
  readings: RunhourReading[];
}

const given = (value: number | undefined) => (isBlank(value) ? undefined : Number(value));

export function manualRunhoursOf(reply: Partial<OrderRunhourReadings>): ManualRunhours {
  const cycles = listOf(reply.billing_cycle);
  return {
    start_runhour: given(reply.start_runhour),
    start_runhour_id: reply.start_runhour_id,
    start_default_runhour: given(reply.start_default_runhour),
    cycles: cycles
      .filter(({ cycle_start }) => cycle_start < now())
      .sort((a, b) => b.cycle_start - a.cycle_start),
    readings: cycles
      .flatMap(({ runhour_readings }) => listOf(runhour_readings))
      .sort((a, b) => a.time - b.time),
  };
}

export const fetchManualRnhr = async ({ config_data, order }: Meter) =>
  manualRunhoursOf(await replyOf(getOrderRunhourReadings(config_data, { order_id: order.order_id })));

export const START_ROW = "Runhour at the start of the order";

/** Before the first reading a thing has nothing to sum up. */
export function summaryWith({ start_runhour, readings }: ManualRunhours, summary: Figure[]): Figure[] {
  if (start_runhour === undefined) return summary;
  return [{ name: START_ROW, value: String(start_runhour) }, ...(readings.length > 0 ? summary : [])];
}

export function getPrevReading({ readings, start_runhour }: ManualRunhours, order: RentalOrder): string {
  const { runhour_reading, time } = readings.at(-1) ?? {
    runhour_reading: start_runhour,
    time: order.start_date,
  };
  return `Previous Reading: ${runhour_reading ?? "-"} noted on ${orderDayText(time)}`;
}

const dayOf = (at = now()) => startOf("day", at, orderZone());

export const getCycleText = ({ cycle_start, cycle_end }: RunhourCycle) =>
  `${formatTime(cycle_start, "DD MMM", orderZone())} - ${cycle_end ? formatTime(cycle_end, "DD MMM, YYYY", orderZone()) : "Now"}`;

/** Today, or the last day of an order that has ended or is overdue; none while it has no day to read on. */
export function firstDayOffered(order: RentalOrder): number | undefined {
  const { rent_status, end_date } = order;
  const isPast = end_date && (!isOrderActive(rent_status) || end_date < dayOf());
  const day = isPast ? end_date : dayOf();
  return isDayRefused(order, day) ? undefined : day;
}

/** A day stands for its start, but the last one of an order that is over for the order's end, picked or not. */
export function timeOfDay(order: RentalOrder, at: number): number {
  const first = firstDayOffered(order);
  return first && dayOf(first) === dayOf(at) ? first : dayOf(at);
}

/** The meter is read when the thing is handed over, at whatever hour of that day. */
export const isBeforeStart = ({ start_date = 0 }: RentalOrder) => dayOf() < dayOf(start_date);

/** From the day after the start up to today, and not after the end. */
export function isDayRefused({ start_date, end_date }: RentalOrder, at: number): boolean {
  const day = dayOf(at);
  return day > now() || day <= dayOf(start_date) || Boolean(end_date && day > end_date);
}

export const isValidRunhourReading = (reading: unknown): reading is number =>
  typeof reading === "number" && reading >= 0;

/** Which reading it is: with an `id` a stored one. */
export interface ReadingPlace {
  id?: number;
  time: number;
  is_start?: boolean;
}

export function sendReading({ config_data, order }: Meter, place: ReadingPlace, reading: number) {
  const send = place.id === undefined ? addRunhourReading : editRunhourReading;
  return outcomeOf(send(config_data, { ...place, data: { rnhr: reading }, order_id: order.order_id }));
}
