/** Between the platform's answer and its arrival some seconds may pass. */
const WORTH_COUNTING = 60_000;

/** Milliseconds that the platform's clock is ahead of this phone's or computer's, which anybody may set. */
let ahead = 0;

export const clockDifference = () => ahead;
export const setClockDifference = (difference: number) => void (ahead = difference);

/**
 * A reply of the platform names its time: the "Date" of its head. One that took long proves nothing: the phone may have
 * slept since.
 */
export function notePlatformTime(date: string | null | undefined, askedAt = Date.now()): void {
  const difference = Date.parse(date ?? "") - Date.now();
  if (Number.isNaN(difference) || Date.now() - askedAt > WORTH_COUNTING) return;
  ahead = Math.abs(difference) > WORTH_COUNTING ? difference : 0;
}

/**
 * The current instant in whole seconds, on which machines and platform agree. By a phone's own clock, what is asked for
 * "until now" could lack the newest data, and what is asked for "now" could have none yet.
 */
export const now = () => Math.floor((Date.now() + ahead) / 1000);
