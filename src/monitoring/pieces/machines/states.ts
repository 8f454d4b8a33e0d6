import { checkOfflineOnlineStatus, type Connectivity, type LatestRow } from "@/data/live";
import { RunStatus, ThingCategoryId, type Thing } from "@/data/records";
import type { DashboardOptions } from "./options";

export const isTank = ({ category }: Thing) => category === ThingCategoryId.fuelTank;

/** The run state that the page shows of a machine; a tank doesn't run. */
export function stateOf(
  { thing_id, OnOffStatus = "" }: LatestRow,
  thing: Thing | undefined,
  tanks: DashboardOptions["tanks"],
  offlineArray: readonly Connectivity[],
): string {
  if (!tanks || !thing || !isTank(thing)) return OnOffStatus;
  if (tanks === "listed") return checkOfflineOnlineStatus(offlineArray, RunStatus.running, thing_id, "2");
  return OnOffStatus === RunStatus.notConnected ? OnOffStatus : RunStatus.running;
}
