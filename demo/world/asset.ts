import type { ThingAttributes, ThingCommand } from "@/data/records";
import type { DemoCustomer } from "../customers";
import type { Connection } from "./connection";
import type { FaultPeriod } from "./faults";
import type { Run } from "./schedule";

export type Value = number | string | null;

/** How a parameter is described to the client. */
export interface Parameter {
  key: string;
  name: string;
  unit: string;
  type?: string;
  source?: string;
  destination_key?: string;
  /** What may be drawn of it: "raw" and aggregates. */
  allowed_visualizations: readonly string[];
}

/** A parameter of a kind of machine, and how its value follows from the machine's state. */
export interface Reading<Machine, State> extends Parameter {
  at(state: State): Value;
  /** The amount of a span, for what adds up; everything else is averaged. */
  sum?(machine: Machine, from: number, upto: number): number;
  /** Means something only while the machine runs: standing times don't count in its averages. */
  whileRunning?: boolean;
}

/** Something that happened to a thing, before it becomes an event of the platform. */
export interface Happening {
  time: number;
  /** Short name, which rules and lists show. */
  title: string;
  text: string;
  tags: string[];
  violation?: boolean;
  data?: Record<string, unknown>;
  parameter?: { value: Value; threshold: number };
}

/** What every kind of thing can tell about any moment and span. */
export interface Behaviour {
  parameters: readonly Parameter[];
  /** Values in the order of the keys; null for what it doesn't measure. */
  values(keys: readonly string[], time: number): Value[];
  sum?(key: string, from: number, upto: number): number | undefined;
  /** Moments that stand for a span when a value is averaged over it. */
  moments(key: string, from: number, upto: number, count: number): number[];
  /** Runs of a machine, trips of a vehicle; with what is told of each. */
  missionKeys?: readonly string[];
  runs?(from: number, upto: number): Run[];
  faults?(from: number, upto: number): FaultPeriod[];
  happenings?(from: number, upto: number): Happening[];
  /** The newest of those that the list of things shows. */
  latest?(time: number): Happening[];
  command?(command: ThingCommand, time: number): void;
}

/** Where a thing belongs and stands. */
export interface Place {
  id: number;
  /** Its position in the customer's fleet of the category, from 0. */
  index: number;
  category: number;
  customer: DemoCustomer;
  latitude: number;
  longitude: number;
}

/** One thing of the world. */
export interface Asset extends Place {
  name: string;
  /** Read anew each time: remote commands change them. */
  details(): ThingAttributes;
  /** Since when it reports. */
  commissioned: number;
  connection: Connection;
  behaviour: Behaviour;
  site_id?: number;
}
