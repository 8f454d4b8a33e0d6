import type { StatusFilter, ThingsByStatus } from "@/data/live";
import { filterCardFuncTion } from "@/data/live";
import { keepEqual } from "@/data/remember";
import { isPhone } from "@/data/screen";
import { DashboardKpis } from "@/kit/figures/DashboardKpis";
import { mapValues } from "es-toolkit";
import { useState } from "react";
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

/** How many things are in each state; a press shows those alone. */
export function StatusFilterCards(props: Props) {
  const { names, phoneNames, neverStop, total, lists, activeKpi, kpiOnClick } = props;
  const [same] = useState(keepEqual<typeof machineTiles.data>);
  const { data } = filterCardFuncTion(machineTiles, total, lists, {
    ...names,
    ...(isPhone() && { offline: "Not Con.", ...phoneNames }),
  });
  return (
    <DashboardKpis
      rowGutter={config.rowGutter}
      colResponsive={neverStop ? threeColumns : config.colResponsive}
      data={same(data.filter(({ key }) => !neverStop || key !== "switch_off"))}
      activeKpi={activeKpi}
      kpiOnClick={kpiOnClick}
    />
  );
}
