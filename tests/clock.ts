// What the demo world's machines do follows the clock: which one runs, which is out of reach, where
// an axis ends. So its tests always begin at the same moment, a Tuesday morning in India.
const BEGINNING = Date.parse("2026-11-17T10:38:00+05:30");

/** Time goes on from there, and timers stay as they are. Runs in the pages too: it can use nothing around it. */
export function shiftClock(by: number) {
  const realNow = Date.now;
  Date.now = () => realNow() + by;
  globalThis.Date = new Proxy(Date, {
    construct: (real, values, made) =>
      Reflect.construct(real, values.length > 0 ? values : [Date.now()], made),
  });
}

export const clockShift = BEGINNING - Date.now();

shiftClock(clockShift);
