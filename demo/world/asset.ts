import type { AggregateValues, ThingAttributes, ThingCommand } from "@/data/records";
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
  /** What may be drawn of it: "raw", "average" or "cumulative". */
  allowed_visualizations: readonly string[];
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
  parameter?: { name: string; unit: string; value: Value; threshold: number };
}

/** What every kind of thing can tell about any moment and span. */
export interface Behaviour {
  parameters: readonly Parameter[];
  /** Values in the order of the keys; null for what it doesn't measure. */
  values(keys: readonly string[], time: number): Value[];
  sum?(key: string, from: number, upto: number): number | undefined;
  /** What the platform itself works out of a span, such as an air-quality index. */
  derived?(key: string, from: number, upto: number): AggregateValues | undefined;
  /** Moments that stand for a span when a value is averaged over it. */
  moments(key: string, from: number, upto: number, count: number): number[];
  /** Runs of a machine, trips of a vehicle; with what is told of each. */
  missionKeys?: readonly string[];
  noteOf?(run: Run): Record<string, AggregateValues | string>;
  runs?(from: number, upto: number): Run[];
  faults?(from: number, upto: number): FaultPeriod[];
  breakDown?(key: string, time: number): void;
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
  /** Since when it reports. */
  commissioned: number;
}

/** What its kind makes of a place. */
export interface Made {
  /** Read anew each time: remote commands change them. */
  details(): ThingAttributes;
  behaviour: Behaviour;
}

/** One thing of the world. */
export interface Asset extends Place, Made {
  name: string;
  connection: Connection;
  site_id?: number;
}
