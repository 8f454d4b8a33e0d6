import { now } from "./platform-clock";

/** Milliseconds after which an open page asks again for what no live message tells it. */
export const RENEWAL = 5 * 60_000;

/** The same for long lists whose records change from day to day. */
export const LIST_RENEWAL = 60 * 60_000;

/**
 * Renews each time so many milliseconds have passed. Timers stand still while a phone sleeps: who comes back
 * after longer than that doesn't wait for the next one. Gives what ends it.
 */
export function renewEvery(every: number, renew: () => void): () => void {
  let last = now();
  const renewNow = () => {
    last = now();
    renew();
  };
  const onReturn = () => {
    if (!document.hidden && (now() - last) * 1000 >= every) renewNow();
  };
  const timer = setInterval(renewNow, every);
  document.addEventListener("visibilitychange", onReturn);
  return () => {
    clearInterval(timer);
    document.removeEventListener("visibilitychange", onReturn);
  };
}
