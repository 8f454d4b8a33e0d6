import { memo } from "react";
import type { PlanDetails } from "@/data/access";
import { findByThing } from "@/data/live";
import { ThingCategoryId, type Thing } from "@/data/records";
import type { Failure } from "@/data/requests/outcome";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { dailyFiguresOf } from "../../pieces/trends/figures";
import { trendTiles } from "../../pieces/trends/tiles";
import { machineWord } from "../../pieces/machines/machine-word";
import type { DashboardOptions } from "../../pieces/machines/options";
import { TrendCards, TrendSections } from "./TrendCards";
import { trendGroupsOf, withoutTanks, type LoadedDays } from "./trend-view";

interface Props {
  /** Absent while they are asked for. */
  daily?: LoadedDays;
  /** Why the days last asked for could not be had. */
  failure?: Failure;
  onRetry(): void;
  trends: DashboardOptions["trends"];
  tanks: DashboardOptions["tanks"];
  plan?: PlanDetails;
  things: readonly Thing[];
  /** The machines whose days are added up. */
  thing_ids: readonly number[];
  /** The machines of the list, or the open one: what they measure decides which trends there are. */
  shown: readonly number[];
  isCardOpen: boolean;
  bottomTitle: string;
  hasPlainAxes?: boolean;
  isPhone: boolean;
  /** Charts are smaller where the window has no more to give. */
  isCompact: boolean;
  hoursUnit: string;
  timezone?: string;
}

/** Daily figures of the chosen days. Live values of single machines leave them alone. */
export const TrendArea = memo(function TrendArea(props: Props) {
  const { daily, things, shown, isCardOpen } = props;
  const failed = (message: string) => (
    <FailedNotice message={message} failure={props.failure} onRetry={props.onRetry} />
  );
  if (!daily) return props.failure ? failed("The trends could not be loaded.") : <SkeletonRows count={4} />;
  const countedOf = (ids: readonly number[]) => {
    const machines = isCardOpen ? ids : withoutTanks(ids, things);
    // Where a tank has the state of a machine, a tile may have chosen nothing else.
    return machines.length > 0 || props.tanks ? machines : ids;
  };
  const counted = countedOf(props.thing_ids);
  const machines = countedOf(shown).flatMap((id) => findByThing(things, id) ?? []);
  const groups = trendGroupsOf(props.trends, props.plan, machines, isCardOpen, !props.isCompact);
  if (counted.length === 0) {
    const word = machineWord(things);
    return (
      <p className="machines-empty">
        No {word} is available in the selected category. Please select other categories to view{" "}
        <strong>{word} trends &amp; Violations</strong> !
      </p>
    );
  }
  if (groups.flat().length === 0) {
    return <p className="machines-empty">There are no trends for these machines.</p>;
  }
  const fuelAsColumns = isCardOpen && machines[0]?.category === ThingCategoryId.fuelTank;
  const figures = dailyFiguresOf(daily.rows, counted, things, daily.range);
  const known = trendTiles(figures, { ...props, fuelAsColumns });
  const tiles = groups.map((keys) => keys.map((key) => known[key]));
  return (
    <>
      {props.failure && failed("The trends could not be loaded. These are the ones shown before.")}
      {props.isPhone ? (
        <TrendSections tiles={tiles.flat()} />
      ) : (
        // Charts keep the height that they were created with.
        <TrendCards key={String(props.isCompact)} groups={tiles} />
      )}
    </>
  );
});
