/*
 * Compares formatTime with the platform's Intl formatter over the same 100,000 instants, in a zone
 * that changes its clocks.
 */
import { formatTime } from "@/data/time";
import type { Figure } from "../measure";

const zone = "Europe/London";
/**
 * Steps of five minutes cover about 347 days, so both winter and summer time occur.
 */
const instants = Array.from({ length: 100_000 }, (_, index) => 1_700_000_000 + index * 300);
const platformFormat = new Intl.DateTimeFormat("en-GB", {
  timeZone: zone,
  day: "2-digit",
  month: "short",
  year: "numeric",
  hour: "2-digit",
  minute: "2-digit",
});

/** Reads every text, because the engine puts off joining one until somebody does. */
function formatAll(format: (at: number) => string) {
  let sum = 0;
  for (const at of instants) sum += format(at).charCodeAt(3);
  return sum;
}

export default [
  {
    name: "formatting 100,000 times against the platform's own formatter",
    work: () => formatAll((at) => formatTime(at, "DD MMM YYYY, HH:mm", zone)),
    // The instants are in seconds, while Intl takes milliseconds.
    against: () => formatAll((at) => platformFormat.format(at * 1000)),
    atMost: 1,
  },
] satisfies Figure[];
