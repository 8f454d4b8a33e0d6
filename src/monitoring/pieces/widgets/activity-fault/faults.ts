import { partition } from "es-toolkit";
import { listOf, numberOf } from "@/data/lenient";
import type { LatestRow } from "@/data/live";
import { RunStatus, type Thing } from "@/data/records";
import type { FaultRecord } from "./records";

/** The state of every fault that a thing tells of, those that it has now first, or only those. */
export function faultyParamFunc(thing: Thing, latest: LatestRow, onlyActive = false): FaultRecord {
  const faults = listOf(thing.parameters).filter(({ type }) => type === "fault");
  const hasReported = latest.time > 0 || faults.some(({ key }) => numberOf(latest.data[key]) >= 0);
  const statusOf = (key: string) => (hasReported ? Math.trunc(numberOf(latest.data[key])) || 0 : undefined);
  const [active, others] = partition(
    faults.map(({ key, name }) => ({ key, name, status: statusOf(key) })),
    ({ status }) => status === 1,
  );
  return {
    isConfigured: faults.length > 0,
    hasReported,
    isOutdated: latest.OnOffStatus === RunStatus.notConnected,
    faultParams: onlyActive ? active : [...active, ...others],
  };
}
