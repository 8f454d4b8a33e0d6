import { DAY, dayOf, MINUTE, startOfDay } from "./calendar";
import { startedAt } from "./clock";
import { between, random } from "./noise";

/** A device that is unreachable for a while sends what it kept as soon as it is back. */
interface Outage {
  start: number;
  end: number;
}

interface Reporting {
  zone: string;
  seed: number;
  /** Seconds between two reports. */
  every: number;
  /** Days since the last sign of life, for things that fell silent. */
  silentForDays?: number;
  /** Was set up, but has not been heard of. */
  neverReported?: boolean;
  /** Loses its connection nearly every day. */
  unsteady?: boolean;
}

/** How and when a thing's device reports. */
export class Connection {
  readonly every: number;
  private readonly extraReports: number[] = [];

  constructor(private readonly reporting: Reporting) {
    this.every = reporting.every;
  }

  /** A device tells at once what a command has changed. */
  report(time: number) {
    this.extraReports.push(time);
  }

  /** The time of the newest report: nothing later is known of the thing. 0 without any. */
  lastReport(time: number): number {
    const { every, seed, neverReported } = this.reporting;
    if (neverReported) return 0;
    const known = Math.min(this.outageAt(time)?.start ?? time, this.silentSince);
    const regular = known - ((((known - seed) % every) + every) % every);
    return Math.max(regular, this.extraReports.findLast((extra) => extra <= time) ?? regular);
  }

  outages(from: number, upto: number): Outage[] {
    const outages: Outage[] = [];
    if (this.silentSince < upto) outages.push({ start: this.silentSince, end: Infinity });
    if (!this.reporting.unsteady) return outages;
    for (let day = dayOf(this.reporting.zone, from) - 1; day <= dayOf(this.reporting.zone, upto); day++) {
      const outage = this.outageOn(day);
      if (outage && outage.end > from && outage.start < Math.min(upto, this.silentSince))
        outages.push(outage);
    }
    return outages;
  }

  private outageAt = (time: number) =>
    this.outages(time, time + 1).find((outage) => outage.start <= time && time < outage.end);

  private get silentSince() {
    if (this.reporting.neverReported) return 0;
    const days = this.reporting.silentForDays;
    return days === undefined ? Infinity : Math.floor(startedAt - days * DAY);
  }

  private outageOn(day: number): Outage | undefined {
    const { seed, zone } = this.reporting;
    if (random(seed, day, 21) < 0.3) return undefined;
    const start = Math.floor(startOfDay(zone, day) + between(0, DAY, seed, day, 22));
    return { start, end: start + Math.floor(between(20 * MINUTE, 100 * MINUTE, seed, day, 23)) };
  }
}
