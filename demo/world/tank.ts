import { dayOf, HOUR, startOfDay } from "./calendar";
import { between, random } from "./noise";

/** The level of a tank changed at once, in litres. */
export interface LevelChange {
  time: number;
  before: number;
  after: number;
}

const FULL = 0.94;
const LOWEST = 0.01;

interface TankSettings {
  zone: string;
  seed: number;
  /** Litres. */
  capacity: number;
  /** Litres taken in a span. */
  used: (from: number, upto: number) => number;
  /** The most that is taken in a day. */
  daily: number;
  /** How many of the fillings are followed by a theft. */
  thefts?: number;
}

/**
 * The fuel in a tank. The bowser comes every few days and fills it up, often enough that it never
 * runs dry, so the level follows from what was taken since.
 */
export class Tank {
  readonly capacity: number;
  private readonly everyDays: number;

  constructor(private readonly settings: TankSettings) {
    this.capacity = settings.capacity;
    this.everyDays = Math.min(Math.max(Math.floor((0.72 * settings.capacity) / settings.daily), 1), 21);
  }

  /** Litres at a moment. */
  level(time: number): number {
    const visit = this.lastVisit(time);
    return this.after(visit, time);
  }

  fillings(from: number, upto: number): LevelChange[] {
    const changes: LevelChange[] = [];
    for (let visit = this.lastVisit(from); this.visitTime(visit) < upto; visit++) {
      const time = this.visitTime(visit);
      if (time < from) continue;
      const before = this.after(visit - 1, time);
      if (this.full - before >= 1) changes.push({ time, before, after: this.full });
    }
    return changes;
  }

  /** The newest filling before a moment. */
  lastFilling(time: number): LevelChange {
    const visit = this.lastVisit(time);
    const visited = this.visitTime(visit);
    return { time: visited, before: this.after(visit - 1, visited), after: this.full };
  }

  thefts(from: number, upto: number): LevelChange[] {
    const changes: LevelChange[] = [];
    for (let visit = this.lastVisit(from); this.visitTime(visit) < upto; visit++) {
      const theft = this.theftAfter(visit);
      if (!theft || theft.time < from || theft.time >= upto) continue;
      const before = this.after(visit, theft.time - 1);
      changes.push({ time: theft.time, before, after: this.after(visit, theft.time) });
    }
    return changes;
  }

  filled = (from: number, upto: number) => sumOf(this.fillings(from, upto));
  stolen = (from: number, upto: number) => sumOf(this.thefts(from, upto));

  private get full() {
    return FULL * this.capacity;
  }

  private after(visit: number, time: number): number {
    const theft = this.theftAfter(visit);
    const stolen = theft && theft.time <= time ? theft.litres : 0;
    const left = this.full - this.settings.used(this.visitTime(visit), time) - stolen;
    return Math.max(left, LOWEST * this.capacity);
  }

  private theftAfter(visit: number) {
    const { zone, seed, thefts = 0 } = this.settings;
    if (this.everyDays < 3 || random(seed, visit, 5) >= thefts) return undefined;
    const day =
      dayOf(zone, this.visitTime(visit)) + 1 + Math.floor(random(seed, visit, 6) * (this.everyDays - 2));
    return {
      time: startOfDay(zone, day) + Math.floor(between(1, 4, seed, visit, 7) * HOUR),
      litres: between(0.06, 0.14, seed, visit, 8) * this.capacity,
    };
  }

  private visitTime(visit: number): number {
    const { zone, seed } = this.settings;
    return (
      startOfDay(zone, visit * this.everyDays + (seed % 7)) + Math.floor(between(9, 17, seed, visit) * HOUR)
    );
  }

  private lastVisit(time: number): number {
    const visit = Math.floor((dayOf(this.settings.zone, time) - (this.settings.seed % 7)) / this.everyDays);
    return this.visitTime(visit) <= time ? visit : visit - 1;
  }
}

const sumOf = (changes: LevelChange[]) =>
  changes.reduce((total, { before, after }) => total + Math.abs(after - before), 0);
