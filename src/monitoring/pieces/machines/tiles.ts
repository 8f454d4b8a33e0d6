import type { Thing } from "@/data/records";
import type { DashboardOptions } from "./options";
import { isTank } from "./states";

/** The four tiles by which the machines of a dashboard are counted and chosen. */
export const machineTiles = {
  data: [
    { key: "all_things", name: "All DGs", value: 0 },
    { key: "running", name: "Running", value: 0 },
    { key: "switch_off", name: "Stopped", value: 0 },
    { key: "offline", name: "Not Connected", value: 0 },
  ],
  config: {
    rowGutter: { xxl: 24, xl: 16, lg: 16, md: 12, sm: 8, xs: 8 },
    colResponsive: { xxl: 6, xl: 6, lg: 6, md: 6, sm: 6, xs: 6 },
  },
};

/** A fuel tank is no DG, and where its connection is its state, it doesn't run. A phone's tile breaks at the slash. */
export function tileNames(
  things: readonly Thing[],
  { allName, tanks }: Pick<DashboardOptions, "allName" | "tanks">,
): { all_things: string; running?: string } {
  if (!things.some(isTank)) return { all_things: allName };
  return { all_things: "All Things", ...(tanks && { running: "Running/\u200bOnline" }) };
}
