import type { ActivityItem } from "@/data/live";
import type { EventType } from "@/data/records";

/** The events of one thing, each list newest first. */
export interface ActivityRecord {
  todayActivities: readonly ActivityItem[];
  /** Those of the days before. */
  activityViolance: readonly ActivityItem[];
  eventTypesArray: readonly EventType[];
}

export interface FaultStatus {
  /** Of its parameter: several can have one name. */
  key: string;
  name: string;
  /** 1 while the thing has the fault; absent where the thing has never reported. */
  status?: number;
}

export interface FaultRecord {
  /** Active ones first, or those alone while only they are asked for. */
  faultParams: readonly FaultStatus[];
  /** The thing tells of its faults at all. */
  isConfigured: boolean;
  /** Nobody knows whether a thing that has never reported has a fault. */
  hasReported: boolean;
  /** The thing fell silent: its faults may have come or gone since. */
  isOutdated?: boolean;
}
