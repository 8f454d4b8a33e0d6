import type { Thing, ThingDataRow } from "@/data/records";
import type { TimeRange } from "@/data/time";
import { findByThing } from "@/data/live";
import { arrangeTrends } from "../trends/arrange";
import { dailyFiguresOf } from "../trends/figures";
import { kindsOf } from "../trends/kinds";
import { trendTiles, type TrendTile } from "../trends/tiles";

export interface TrendView {
  upper: TrendTile[];
  lower: TrendTile[];
  /** None of the machines on show measures fuel and energy alike. */
  isReduced: boolean;
}

/** Charts are smaller where the window has no more to give. */
export const isCompact = (width: number) => width <= 1536;

/** The trends of the open machine, or of all. */
export function trendView(
  daily: readonly ThingDataRow[],
  things: readonly Thing[],
  thing_ids: readonly number[],
  shown: readonly number[],
  listId: number | undefined,
  range: TimeRange,
  planned: readonly string[],
  compact: boolean,
  hoursUnit: string,
  timezone: string | undefined,
): TrendView {
  const isCardOpen = listId !== undefined;
  const kinds = kindsOf(
    (isCardOpen ? [listId] : shown).flatMap((id) => findByThing(things, id) ?? []),
    isCardOpen,
  );
  const figures = dailyFiguresOf(daily, isCardOpen ? [listId] : thing_ids, things, range);
  const tiles = trendTiles(figures, {
    hoursUnit,
    timezone,
    isCompact: compact,
    fuelAsColumns: kinds.isTankOpen,
  });
  const { upper, lower } = arrangeTrends(planned, kinds, !compact);
  const isReduced = kinds.noFuelAtAll || kinds.isOnlyFuelDG || kinds.isMechanicalDG;
  return { upper: upper.map((key) => tiles[key]), lower: lower.map((key) => tiles[key]), isReduced };
}
