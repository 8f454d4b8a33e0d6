import type { Place } from "./asset";
import { dayOf, HOUR, startOfDay } from "./calendar";
import { between, random } from "./noise";

/** The level of a tank changed at once, in litres. */
export interface LevelChange {
  time: number;
  before: number;
  after: number;
}

const LOWEST = 0.01;

interface TankSettings {
  zone: string;
  seed: number;
  /** Litres. */
  capacity: number;
  /** Litres taken in a span. */
  used: (from: number, upto: number) => number;
  /** Days between two fillings. */
  everyDays: number;
  /** How many of the fillings are followed by a theft. */
  thefts?: number;
}

const VISITS_BACK = 60;

/**
 * The fuel in a tank. The bowser comes every few days and fills it up, often enough that it never
 * runs dry, so the level follows from what was taken since.
 */
export class Tank {
  readonly capacity: number;
  /** How far it is filled. */
  private readonly full: number;

  constructor(private readonly settings: TankSettings) {
    this.capacity = settings.capacity;
    this.full = between(0.88, 0.97, settings.seed, 9) * settings.capacity;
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
      if (this.full > before) changes.push({ time, before, after: this.full });
    }
    return changes;
  }

  /** The newest filling before a moment, if the last visits brought any fuel: a full tank takes none. */
  lastFilling(time: number): LevelChange | undefined {
    const newest = this.lastVisit(time);
    for (let visit = newest; visit > newest - VISITS_BACK; visit--) {
      const visited = this.visitTime(visit);
      const before = this.after(visit - 1, visited);
      if (this.full - before >= 1) return { time: visited, before, after: this.full };
    }
    return undefined;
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

  /** Moments at which the level fell below a share of the capacity. */
  lowMoments(share: number, from: number, upto: number): number[] {
    const low = share * this.capacity;
    const moments: number[] = [];
    for (let visit = this.lastVisit(from); this.visitTime(visit) < upto; visit++) {
      let [above, below] = [this.visitTime(visit), this.visitTime(visit + 1)];
      if (this.after(visit, below) >= low) continue;
      while (below - above > 1) {
        const middle = Math.floor((above + below) / 2);
        if (this.after(visit, middle) < low) below = middle;
        else above = middle;
      }
      if (below >= from && below < upto) moments.push(below);
    }
    return moments;
  }

  filled = (from: number, upto: number) => sumOf(this.fillings(from, upto));
  stolen = (from: number, upto: number) => sumOf(this.thefts(from, upto));

  private after(visit: number, time: number): number {
    const theft = this.theftAfter(visit);
    const stolen = theft && theft.time <= time ? theft.litres : 0;
    const left = this.full - this.settings.used(this.visitTime(visit), time) - stolen;
    return Math.max(left, LOWEST * this.capacity);
  }

  private theftAfter(visit: number) {
    const { zone, seed, everyDays, thefts = 0 } = this.settings;
    if (everyDays < 3 || random(seed, visit, 5) >= thefts) return undefined;
    const day = dayOf(zone, this.visitTime(visit)) + 1 + Math.floor(random(seed, visit, 6) * (everyDays - 2));
    return {
      time: startOfDay(zone, day) + Math.floor(between(1, 4, seed, visit, 7) * HOUR),
      litres: between(0.06, 0.14, seed, visit, 8) * this.capacity,
    };
  }

  private visitTime(visit: number): number {
    const { zone, seed, everyDays } = this.settings;
    return startOfDay(zone, visit * everyDays + (seed % 7)) + Math.floor(between(9, 17, seed, visit) * HOUR);
  }

  private lastVisit(time: number): number {
    const { zone, seed, everyDays } = this.settings;
    const visit = Math.floor((dayOf(zone, time) - (seed % 7)) / everyDays);
    return this.visitTime(visit) <= time ? visit : visit - 1;
  }
}

/** What can be taken between two fillings, even after a theft. */
const USABLE = 0.72;
const LONGEST = 21;

/** A tank that suits a machine: its hardest days in a row don't empty it before the bowser comes. */
export function tankFor(
  { id, customer }: Place,
  machine: { daily: number[]; capacity: number; used: TankSettings["used"]; thefts?: number },
): Tank {
  const { daily, capacity, used, thefts } = machine;
  const hardest = daily.toSorted((a, b) => b - a);
  const least = (hardest[0]! + hardest[1]!) / USABLE;
  const litres = Math.ceil(Math.max(capacity, least) / 10) * 10;

  // From a morning to the evening of another day is a day more.
  let everyDays = 0;
  let taken = hardest[0]!;
  while (everyDays < LONGEST && taken + hardest[everyDays + 1]! <= USABLE * litres) {
    everyDays++;
    taken += hardest[everyDays]!;
  }
  return new Tank({ zone: customer.timezone, seed: id, capacity: litres, everyDays, used, thefts });
}

const sumOf = (changes: LevelChange[]) =>
  changes.reduce((total, { before, after }) => total + Math.abs(after - before), 0);
