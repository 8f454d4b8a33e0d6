import type { PageProps } from "@/data/access";
import { getPagePath } from "@/data/page-paths";
import type { Thing } from "@/data/records";
import type { LiveThingsOptions } from "../../live-things/options";
import type { DashboardOptions } from "../../pieces/machines/options";
import { isTank, stateOf } from "../../pieces/machines/states";

/** Sums of the day grow slowly; adding up a fleet and drawing its charts for each of them would not. */
const TRENDS_EVERY = 60_000;

export const thingsOptionsOf = ({ prepare, tanks }: DashboardOptions): LiveThingsOptions => ({
  prepare: prepare && ((reply) => ({ ...reply, things: reply.things?.map(prepare) })),
  statusOf: (row, thing, offlineArray) => stateOf(row, thing, tanks, offlineArray),
  merge: { mode: "replace" },
  daily: true,
  events: true,
  flushEvery: TRENDS_EVERY,
  valuesAtOnce: true,
});

/** Who has one machine wants to see that machine. Says whether the user was sent there. */
export function goToSingleThing(
  page: PageProps,
  options: DashboardOptions,
  things: readonly Thing[],
): boolean {
  const [only] = things;
  if (!only || things.length > 1 || page.dg_in_iot_mode) return false;
  if (page.location.pathname.includes("dashboard")) return false;
  const path = getPagePath(page, `detailed-view/?thing_id=${only.id}`);
  if ((options.tanks === "listed" && isTank(only)) || !page.isServed?.(path)) return false;
  page.history.replace(path);
  return true;
}
