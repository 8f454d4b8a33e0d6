import { listOf, numberOf } from "@/data/lenient";
import type { AggregateValues } from "@/data/records";
import type { TripCategory } from "../kinds";
import { tripFigures } from "./columns";
import type { TripsReply } from "./tags";

export interface TripsWithFigures {
  category: TripCategory;
  /** Its trips are without their details. */
  reply: TripsReply;
  /** Of each trip, in the order of `tripFigures`; NaN for what it lacks. */
  figures: number[][];
}

/** Keeps of a trip's many values those that have a column: copying them all to the worker takes longer than its job. */
export function withFigures(reply: TripsReply, category: TripCategory): TripsWithFigures {
  const trips = listOf(reply.Missions);
  const sources = tripFigures[category].map(({ source }) => source!);
  const Missions = trips.map(({ Id, Devices, StartDate, EndDate, tags, order_purpose }) => ({
    Id,
    Devices,
    StartDate,
    EndDate,
    tags,
    order_purpose,
  }));
  const figures = trips.map(({ Details }) =>
    sources.map(([key, attribute]) =>
      numberOf(Details?.aggregate_data?.[key]?.[attribute as keyof AggregateValues]),
    ),
  );
  return { category, reply: { ...reply, Missions }, figures };
}
