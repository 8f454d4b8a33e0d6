import { chunk } from "es-toolkit";
import type { PlanDetails } from "@/data/access";
import { findByThing } from "@/data/live";
import { ThingCategoryId, type Thing, type ThingDataRow } from "@/data/records";
import type { TimeRange } from "@/data/time";
import { arrangeTrends } from "../../pieces/trends/arrange";
import { kindsOf } from "../../pieces/trends/kinds";
import type { TrendKey } from "../../pieces/trends/tiles";
import type { DashboardOptions } from "../../pieces/machines/options";
import { isTank } from "../../pieces/machines/states";

/** Daily rows, with the days that they were asked for. */
export interface LoadedDays {
  rows: ThingDataRow[];
  range: TimeRange;
}

/** A compressor knows what it burns; a generator needs the sensor in its tank. */
const measuresFuel = ({ category, parameters }: Thing) =>
  category === ThingCategoryId.compressor || parameters?.some(({ key }) => key === "fuel");

/** What a tank gave out is burnt by the machines: its own days only count where none of them tells of it. */
export const countsTanks = (things: readonly Thing[]) =>
  !things.some((thing) => !isTank(thing) && measuresFuel(thing));

/** The machines whose days are those of the fleet. */
export function withoutTanks(thing_ids: readonly number[], things: readonly Thing[]): readonly number[] {
  if (countsTanks(things)) return thing_ids;
  return thing_ids.filter((id) => {
    const thing = findByThing(things, id);
    return thing && !isTank(thing);
  });
}

/** The trends that the machines on show can tell. Each group begins a line of its own. */
export function trendGroupsOf(
  trends: DashboardOptions["trends"],
  plan: PlanDetails | undefined,
  machines: readonly Thing[],
  isCardOpen: boolean,
  isWide: boolean,
): readonly (readonly TrendKey[])[] {
  if (trends !== "plan") return chunk(trends, 1);
  const kinds = kindsOf(machines, isCardOpen);
  const planned = plan?.dashboard_view_section?.dashboard_parameters ?? [];
  const { upper, lower } = arrangeTrends(planned, kinds, isWide);
  const measuresLess = kinds.noFuelAtAll || kinds.isOnlyFuelDG || kinds.isMechanicalDG;
  return measuresLess ? chunk(upper, 1) : [upper, lower];
}
