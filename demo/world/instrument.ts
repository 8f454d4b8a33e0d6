import { offsetAt } from "@/data/time/zone";
import type { Place } from "./asset";
import { DAY, HOUR } from "./calendar";
import { startedAt } from "./clock";
import { between, random, round, seedOf, wave, waveArea } from "./noise";
import { readingsOf, type Machine, type Reading } from "./readings";

/** How a measured value moves through the day; its mean differs a little from thing to thing. */
export interface Course {
  key: string;
  name: string;
  unit: string;
  mean: number;
  /** How far it rises and falls with the day, and the hour at which it is highest. */
  daily?: number;
  peak?: number;
  /** How far it strays within hours and minutes. */
  sway?: number;
  /** How far it strays from day to day. */
  drift?: number;
  digits?: number;
  /** Share by which the means of things differ. */
  spread?: number;
}

const TURN = 2 * Math.PI;
/** A drift is a sway that is this many times slower. */
const SLOWER = 53;

/** Something that measures without ever standing still. */
export class Instrument implements Machine {
  /** Its zone's clock is taken as it is today: the curves don't jump when clocks change. */
  private readonly ahead: number;

  /** `factors` make some of its values higher or lower than those of its kind, by key. */
  constructor(
    readonly place: Place,
    private readonly factors: Partial<Record<string, number>> = {},
  ) {
    this.ahead = offsetAt(startedAt, place.customer.timezone);
  }

  at(course: Course, time: number): number {
    const { mean, daily = 0, sway = 0, drift = 0 } = course;
    const value = mean + daily * Math.cos(this.phase(course, time)) + sway * wave(time, this.swayOf(course));
    const drifted = drift && drift * wave(time / SLOWER, this.swayOf(course));
    return (value + drifted) * this.scale(course);
  }

  /** The exact sum over a span, in units times seconds. */
  area(course: Course, from: number, upto: number): number {
    const { mean, daily = 0, sway = 0, drift = 0 } = course;
    const rise = Math.sin(this.phase(course, upto)) - Math.sin(this.phase(course, from));
    const area =
      mean * (upto - from) + (daily * DAY * rise) / TURN + sway * waveArea(from, upto, this.swayOf(course));
    const drifted = drift && drift * SLOWER * waveArea(from / SLOWER, upto / SLOWER, this.swayOf(course));
    return (area + drifted) * this.scale(course);
  }

  private phase = ({ peak = 14 }: Course, time: number) => (TURN * (time + this.ahead - peak * HOUR)) / DAY;
  private swayOf = ({ key }: Course) => random(this.place.id, seedOf(key), 1);
  private scale = ({ key, spread = 0.15 }: Course) =>
    (this.factors[key] ?? 1) * between(1 - spread, 1 + spread, this.place.id, seedOf(key), 2);
}

const { reading, summed, counter } = readingsOf<Instrument>();

export const measured = (course: Course): Reading<Instrument> =>
  reading(course.key, course.name, course.unit, ({ machine, time }) =>
    round(machine.at(course, time), course.digits ?? 2),
  );

/** What flows at a measured pace adds up: units per hour become units. */
const flowOf = (course: Course) => (machine: Instrument, from: number, upto: number) =>
  machine.area(course, from, upto) / HOUR;

export const amountOf = (course: Course, key: string, name: string, unit: string, factor = 1) =>
  summed(key, name, unit, (machine, from, upto) => factor * flowOf(course)(machine, from, upto));

export const meterOf = (course: Course, key: string, name: string, unit: string, factor = 1) =>
  counter(key, name, unit, (machine, from, upto) => factor * flowOf(course)(machine, from, upto));
