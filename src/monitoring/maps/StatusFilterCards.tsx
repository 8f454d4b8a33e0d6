import type { StatusFilter, ThingsByStatus } from "@/data/live";
import { filterCardFuncTion } from "@/data/live";
import { keepEqual } from "@/data/remember";
import { RunStatus } from "@/data/records";
import { isPhone, isWiderThanPhone } from "@/data/screen";
import { DashboardKpis } from "@/kit/figures/DashboardKpis";
import { mapValues } from "es-toolkit";
import { useMemo, useState } from "react";
import { StatusDot } from "../pieces/StatusDot";
import { machineTiles } from "../pieces/machines/tiles";

export interface CardOptions {
  /** Where they differ from "All Things", "Running", "Stopped" and "Not Connected". */
  names?: Partial<Record<StatusFilter, string>>;
  /** Shorter ones, where a phone has no room for those. */
  phoneNames?: CardOptions["names"];
  /** Things that are connected or not, and no more. */
  neverStop?: boolean;
}

interface Props extends CardOptions {
  total: number;
  lists: ThingsByStatus;
  activeKpi: string;
  kpiOnClick(key: string | number): void;
}

const { config } = machineTiles;
const threeColumns = mapValues(config.colResponsive, () => 8);

const stateOf: Partial<Record<string, RunStatus>> = {
  running: RunStatus.running,
  switch_off: RunStatus.stopped,
  offline: RunStatus.notConnected,
};

type Tile = (typeof machineTiles.data)[number];

/** Beside the name: the counts of a large fleet take the whole width of a phone's card. */
function withMark(tile: Tile) {
  const status = stateOf[tile.key];
  if (!status) return tile;
  const name = (
    <>
      <span aria-hidden>
        <StatusDot status={status} />
      </span>
      {tile.name}
    </>
  );
  return { ...tile, name };
}

/** How many things are in each state; a press shows those alone. */
export function StatusFilterCards(props: Props) {
  const { names, phoneNames, neverStop, total, lists, activeKpi, kpiOnClick } = props;
  const [same] = useState(keepEqual<Tile[]>);
  const isMarked = !isWiderThanPhone();
  const { data } = filterCardFuncTion(machineTiles, total, lists, {
    ...names,
    ...(isPhone() && phoneNames),
    ...(isMarked && { offline: "Not Con." }),
  });
  const tiles = same(data.filter(({ key }) => !neverStop || key !== "switch_off"));
  return (
    <DashboardKpis
      rowGutter={config.rowGutter}
      colResponsive={neverStop ? threeColumns : config.colResponsive}
      data={useMemo(() => (isMarked ? tiles.map(withMark) : tiles), [isMarked, tiles])}
      activeKpi={activeKpi}
      kpiOnClick={kpiOnClick}
    />
  );
}
