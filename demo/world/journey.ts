import type { Place } from "./asset";
import { HOUR, MINUTE } from "./calendar";
import { between } from "./noise";
import { Tour, type Point } from "./roads";
import { planWeeks, Schedule } from "./schedule";

/** Kilometres per hour of a truck with a machine on its back. */
const PACE = 70;

/** A hired machine is taken from site to site, in the morning, at noon and in the evening. */
const planTransports = (seed: number) =>
  planWeeks((_, plan) =>
    [5.5, 12, 18.5].map((hour, turn) => ({
      from: Math.floor((hour + between(0, 1, seed, plan, turn)) * HOUR),
      length: Math.floor(between(30, 80, seed, plan, 10 + turn) * MINUTE),
      pace: between(0.4, 0.6, seed, plan, 20 + turn),
    })),
  );

export class Journey {
  private readonly schedule: Schedule;
  private readonly tour: Tour;

  constructor(private readonly place: Place) {
    this.schedule = new Schedule(place.customer.timezone, planTransports(place.id), place.id + 1, 0.5);
    this.tour = new Tour(place, place.id, 3);
  }

  at(time: number): Point {
    return this.tour.at((PACE * this.schedule.worked(this.place.commissioned, time)) / HOUR);
  }

  /** When the transport began that goes on; 0 while the machine stands. */
  movingSince = (time: number) => this.schedule.at(time)?.start ?? 0;
}
