import { DAY, dayOf, startOfDay } from "./calendar";
import { random, wave, waveArea } from "./noise";

/** A stretch of work of a day's plan; seconds count from the day's midnight. */
export interface PlannedRun {
  from: number;
  length: number;
  /** Mean output as a share of the machine's full output. */
  pace: number;
}

export interface Run {
  start: number;
  end: number;
}

interface ScheduledRun extends Run {
  pace: number;
  seed: number;
}

/** Somebody started or stopped the machine against its plan. */
interface Change extends ScheduledRun {
  runs: boolean;
}

const WEEKS = 4;
const PLANS = WEEKS * 7;

/** Where the sums before a plan's day stand; each week has one more for its total. */
const slotOf = (plan: number) => Math.floor(plan / 7) * 8 + (plan % 7);

/** Monday is day 4 of 1970. */
const weekdayOf = (day: number) => (((day - 4) % 7) + 7) % 7;

/**
 * When a machine runs, and how hard. Four weeks of plans take turns in changing order, so that
 * what the machine did since any moment is known without walking through the days.
 */
export class Schedule {
  private readonly ranBefore: Float64Array;
  private readonly workedBefore: Float64Array;
  private changes: Change[] = [];

  constructor(
    private readonly zone: string,
    private readonly plans: readonly (readonly PlannedRun[])[],
    private readonly seed: number,
    /** How far the output strays from its mean within a run. */
    private readonly sway = 0.15,
  ) {
    this.ranBefore = new Float64Array(WEEKS * 8);
    this.workedBefore = new Float64Array(WEEKS * 8);
    for (let plan = 0; plan < PLANS; plan++) {
      const at = slotOf(plan);
      let ran = 0;
      let worked = 0;
      for (const [index, run] of this.plans[plan]!.entries()) {
        ran += run.length;
        worked += this.output(
          { start: 0, end: run.length, pace: run.pace, seed: this.seedOf(plan, index) },
          0,
          run.length,
        );
      }
      this.ranBefore[at + 1] = this.ranBefore[at]! + ran;
      this.workedBefore[at + 1] = this.workedBefore[at]! + worked;
    }
  }

  /** What each planned day amounts to, reckoned from its seconds of running and of weighed work. */
  days(amount: (ran: number, worked: number) => number): number[] {
    return Array.from({ length: PLANS }, (_, plan) => {
      const at = slotOf(plan);
      return amount(
        this.ranBefore[at + 1]! - this.ranBefore[at]!,
        this.workedBefore[at + 1]! - this.workedBefore[at]!,
      );
    });
  }

  /** The run that goes on at this moment. */
  at(time: number): ScheduledRun | undefined {
    for (const change of this.changes) {
      if (change.start <= time && time < change.end) return change.runs ? change : undefined;
    }
    return this.plannedAt(time);
  }

  /** How hard the machine works at this moment, as a share of its full output. */
  outputAt(time: number, run = this.at(time)): number {
    return run ? run.pace * (1 + this.sway * wave(time - run.start, run.seed)) : 0;
  }

  /** Seconds of running in a span. */
  ran = (from: number, upto: number) => this.total(from, upto, false);

  /** Seconds of running in a span, each weighed by the output. */
  worked = (from: number, upto: number) => this.total(from, upto, true);

  /** All runs that touch the span, in order and whole. */
  between(from: number, upto: number): Run[] {
    const runs: Run[] = [];
    for (let day = dayOf(this.zone, from) - 1; day <= dayOf(this.zone, upto); day++) {
      for (const run of this.plannedOn(day)) if (run.end > from && run.start < upto) runs.push(run);
    }
    return this.changes.length ? this.withChanges(runs, from, upto) : runs;
  }

  /** The end of the last run before a moment at which the machine stands. */
  lastEnd(time: number): number | undefined {
    return this.between(time - 2 * DAY, time).findLast((run) => run.end <= time)?.end;
  }

  start(time: number, length: number) {
    this.endChanges(time);
    if (this.plannedAt(time)) return;
    const next = this.between(time, time + length).find((run) => run.start > time);
    const end = Math.min(time + length, next?.start ?? Infinity);
    this.changes.push({ start: time, end, pace: 0.55, seed: random(this.seed, time), runs: true });
  }

  /** Stops the run that goes on, or holds the machine back from all its plans. */
  stop(time: number, held = false) {
    this.endChanges(time);
    const end = held ? Infinity : this.plannedAt(time)?.end;
    if (end) this.changes.push({ start: time, end, pace: 0, seed: 0, runs: false });
  }

  /** A machine that is no longer held back stands until its next plan. */
  release = (time: number) => this.stop(time);

  private endChanges(time: number) {
    for (const change of this.changes) if (change.start <= time && time < change.end) change.end = time;
  }

  private withChanges(planned: Run[], from: number, upto: number): Run[] {
    let runs = planned;
    for (const change of this.changes) {
      if (change.start >= upto || change.end <= from) continue;
      if (change.runs) runs = [...runs, { start: change.start, end: change.end }];
      else {
        runs = runs.flatMap((run) =>
          [
            { start: run.start, end: Math.min(run.end, change.start) },
            { start: Math.max(run.start, change.end), end: run.end },
          ].filter((part) => part.end > part.start),
        );
      }
    }
    const joined: Run[] = [];
    for (const run of runs.toSorted((a, b) => a.start - b.start)) {
      const last = joined.at(-1);
      if (last && last.end >= run.start) joined[joined.length - 1] = { start: last.start, end: run.end };
      else joined.push(run);
    }
    return joined;
  }

  private total(from: number, upto: number, weighed: boolean): number {
    if (upto <= from) return 0;
    let total = this.plannedUntil(upto, weighed) - this.plannedUntil(from, weighed);
    for (const change of this.changes) {
      const start = Math.max(from, change.start);
      const end = Math.min(upto, change.end);
      if (end <= start) continue;
      if (!change.runs) total -= this.plannedUntil(end, weighed) - this.plannedUntil(start, weighed);
      else total += weighed ? this.output(change, start, end) : end - start;
    }
    return total;
  }

  /** The planned work of all time before a moment. */
  private plannedUntil(time: number, weighed: boolean): number {
    const today = dayOf(this.zone, time);
    // Yesterday's last run may go on after midnight.
    let total = this.plannedBefore(today - 1, weighed ? this.workedBefore : this.ranBefore);
    for (let day = today - 1; day <= today; day++) {
      const { plan, midnight } = this.planOf(day);
      for (const [index, run] of this.plans[plan]!.entries()) {
        const start = midnight + run.from;
        if (start >= time) break;
        const end = Math.min(start + run.length, time);
        total += weighed
          ? this.output({ start, end, pace: run.pace, seed: this.seedOf(plan, index) }, start, end)
          : end - start;
      }
    }
    return total;
  }

  private plannedBefore(day: number, sums: Float64Array): number {
    const week = Math.floor((day - 4) / 7);
    const block = Math.floor(week / WEEKS);
    let total = 0;
    for (let plan = 0; plan < WEEKS; plan++) total += sums[plan * 8 + 7]!;
    total *= block;
    for (let earlier = block * WEEKS; earlier < week; earlier++) total += sums[weekPlan(earlier) * 8 + 7]!;
    return total + sums[weekPlan(week) * 8 + weekdayOf(day)]!;
  }

  private output(run: ScheduledRun, from: number, upto: number): number {
    return run.pace * (upto - from + this.sway * waveArea(from - run.start, upto - run.start, run.seed));
  }

  private plannedAt(time: number): ScheduledRun | undefined {
    const today = dayOf(this.zone, time);
    for (let day = today; day >= today - 1; day--) {
      const { plan, midnight } = this.planOf(day);
      const second = time - midnight;
      const index = this.plans[plan]!.findIndex(
        (run) => run.from <= second && second < run.from + run.length,
      );
      if (index >= 0) return this.runOf(plan, index, midnight);
    }
    return undefined;
  }

  private plannedOn(day: number): ScheduledRun[] {
    const { plan, midnight } = this.planOf(day);
    return this.plans[plan]!.map((_, index) => this.runOf(plan, index, midnight));
  }

  private runOf(plan: number, index: number, midnight: number): ScheduledRun {
    const { from, length, pace } = this.plans[plan]![index]!;
    return { start: midnight + from, end: midnight + from + length, pace, seed: this.seedOf(plan, index) };
  }

  private planOf(day: number) {
    const plan = weekPlan(Math.floor((day - 4) / 7)) * 7 + weekdayOf(day);
    return { plan, midnight: startOfDay(this.zone, day) };
  }

  private seedOf = (plan: number, index: number) => random(this.seed, plan, index);
}

/** Each block of four weeks holds every plan once, in an order of its own. */
function weekPlan(week: number): number {
  const block = Math.floor(week / WEEKS);
  const inBlock = week - block * WEEKS;
  return (((inBlock * (block % 2 ? 3 : 1) + block) % WEEKS) + WEEKS) % WEEKS;
}

/** The plans of four weeks, Monday first. */
export const planWeeks = (planDay: (weekday: number, plan: number) => PlannedRun[]): PlannedRun[][] =>
  Array.from({ length: PLANS }, (_, plan) => planDay(plan % 7, plan));
