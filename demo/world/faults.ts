import { range } from "es-toolkit";
import { DAY, dayOf, HOUR, startOfDay } from "./calendar";
import { between, choose, random } from "./noise";
import type { Schedule } from "./schedule";

export interface FaultKind {
  key: string;
  name: string;
  /** Only a running machine can have it; it ends with the run. */
  running?: boolean;
}

export interface FaultPeriod {
  key: string;
  start: number;
  end: number;
}

/** No fault lasts longer; so many days back have to be searched for one that goes on. */
const LONGEST_DAYS = 4;

interface Settings {
  zone: string;
  seed: number;
  kinds: readonly FaultKind[];
  schedule?: Schedule;
  /** A neglected machine has one fault after the other, most others hardly any. */
  neglected: boolean;
}

/** The faults of a machine: at most one begins each day. */
export class FaultHistory {
  private present?: { time: number; periods: FaultPeriod[] };
  private readonly caused: { key: string; start: number }[] = [];

  constructor(private readonly settings: Settings) {}

  between(from: number, upto: number): FaultPeriod[] {
    const { zone } = this.settings;
    const caused = this.caused.map(({ key, start }) => ({ key, start, end: this.endOfRun(start) }));
    const days = range(dayOf(zone, from) - 2 * LONGEST_DAYS, dayOf(zone, upto) + 1);
    const brought = days.flatMap((day) => this.beginningOn(day) ?? []);
    // None begins while another of its kind lasts: that one's end would be told, and the fault go on.
    const begun = brought.filter(
      ({ key, start }, place) =>
        !brought.slice(0, place).some((earlier) => earlier.key === key && earlier.end >= start),
    );
    return [...caused, ...begun].filter(({ start, end }) => end > from && start < upto);
  }

  /** A fault beside those that the days bring. It ends with the run, however that ends. */
  cause(key: string, start: number) {
    this.caused.push({ key, start });
    this.present = undefined;
  }

  private endOfRun = (time: number) =>
    this.settings.schedule?.between(time, time + DAY)[0]?.end ?? time + HOUR;

  /** All fault parameters of a machine are read at the same moment. */
  isSet(key: string, time: number): boolean {
    if (this.present?.time !== time) this.present = { time, periods: this.between(time, time + 1) };
    return this.present.periods.some((period) => period.key === key && period.start <= time);
  }

  private beginningOn(day: number): FaultPeriod | undefined {
    const { zone, seed, kinds, neglected } = this.settings;
    if (random(seed, day, 11) >= (neglected ? 0.45 : 0.04)) return undefined;
    const kind = choose(kinds, seed, day, 12);
    const midnight = startOfDay(zone, day);
    if (kind.running) {
      const run = this.settings.schedule?.between(midnight, midnight + DAY).at(-1);
      if (!run) return undefined;
      return { key: kind.key, start: Math.floor(run.start + (run.end - run.start) * 0.6), end: run.end };
    }
    const start = Math.floor(midnight + between(0, DAY, seed, day, 13));
    const length = neglected
      ? between(12 * HOUR, LONGEST_DAYS * DAY, seed, day, 14)
      : between(0.2 * HOUR, 5 * HOUR, seed, day, 14);
    return { key: kind.key, start, end: Math.floor(start + length) };
  }
}
