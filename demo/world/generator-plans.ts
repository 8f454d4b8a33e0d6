import { HOUR, MINUTE } from "./calendar";
import { between, random } from "./noise";
import { planWeeks, type PlannedRun } from "./schedule";

/** What a generator is there for decides when it runs. */
export type Duty = "standby" | "shift" | "night" | "hybrid";

const SUNDAY = 6;

type DayPlanner = (seed: number, weekday: number, plan: number) => PlannedRun[];

const planners: Record<Duty, DayPlanner> = {
  /** Bridges the power cuts of the day: none, one or a few. */
  standby: (seed, _, plan) => {
    const cuts = Math.floor(random(seed, plan, 1) * 4);
    const runs: PlannedRun[] = [];
    for (let cut = 0; cut < cuts; cut++) {
      const share = (23 * HOUR) / cuts;
      runs.push({
        from: Math.floor(cut * share + between(0, 0.5, seed, plan, 10 + cut) * share),
        length: Math.floor(between(8 * MINUTE, Math.min(share * 0.45, 100 * MINUTE), seed, plan, 20 + cut)),
        pace: between(0.35, 0.8, seed, plan, 30 + cut),
      });
    }
    return runs;
  },

  /** Powers a workshop from morning to evening, with a break at noon. */
  shift: (seed, weekday, plan) => {
    if (weekday === SUNDAY) return [];
    const start = Math.floor(between(7.4, 8.6, seed, plan, 1) * HOUR);
    const noon = Math.floor(between(12.4, 13.1, seed, plan, 2) * HOUR);
    const end = between(17, 19.5, seed, plan, 3) * HOUR;
    const pace = between(0.5, 0.8, seed, plan, 4);
    return [
      { from: start, length: noon - start, pace },
      { from: noon + 40 * MINUTE, length: Math.floor(end - noon - 40 * MINUTE), pace: pace * 0.9 },
    ];
  },

  /** Carries the load of the evening, some days until after midnight. */
  night: (seed, _, plan) => {
    const start = between(17.5, 21, seed, plan, 1) * HOUR;
    const length = between(2, 7, seed, plan, 2) * HOUR;
    return [{ from: Math.floor(start), length: Math.floor(length), pace: between(0.4, 0.7, seed, plan, 3) }];
  },

  /** Charges the batteries of a site: on for some minutes, off for some minutes, until late. */
  hybrid: (seed, _, plan) =>
    Array.from({ length: 48 }, (_, turn) => ({
      from: 7 * HOUR + turn * 20 * MINUTE + (seed % 8) * MINUTE,
      length: Math.floor(between(8, 12, seed, plan, turn) * MINUTE),
      pace: between(0.45, 0.7, seed, plan, 100 + turn),
    })),
};

export const planGenerator = (duty: Duty, seed: number) =>
  planWeeks((weekday, plan) => planners[duty](seed, weekday, plan));
