/** Between the platform's answer and its arrival some seconds may pass. */
const WORTH_COUNTING = 60_000;

/** Milliseconds that the platform's clock is ahead of this phone's or computer's, which anybody may set. */
let ahead = 0;

/** Each reply of the platform names its time: the "Date" of its head. */
export function notePlatformTime(date: string | null | undefined): void {
  const difference = Date.parse(date ?? "") - Date.now();
  if (Number.isNaN(difference)) return;
  ahead = Math.abs(difference) > WORTH_COUNTING ? difference : 0;
}

/** The current instant for what machines report: they and the platform agree on the time. */
export const platformNow = () => Math.floor((Date.now() + ahead) / 1000);
