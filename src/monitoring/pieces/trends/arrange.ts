import type { TrendKey } from "./tiles";

/** What the machines on show can tell; a tile without data behind it isn't shown. */
export interface TrendKinds {
  noFuelAtAll: boolean;
  isOnlyFuelDG: boolean;
  isMechanicalDG: boolean;
  /** The thing whose card is open is a fuel tank. */
  isTankOpen: boolean;
}

/** Which tiles stand beside the events and which below, in the order of the customer's plan. */
export function arrangeTrends(
  planned: readonly string[],
  { noFuelAtAll, isOnlyFuelDG, isMechanicalDG, isTankOpen }: TrendKinds,
  isWide: boolean,
): { upper: TrendKey[]; lower: TrendKey[] } {
  const upper: TrendKey[] = [];
  const lower: TrendKey[] = [];
  const hasRatios = !isOnlyFuelDG && !isMechanicalDG && !isTankOpen;
  for (const key of planned) {
    if (key === "rnhr" && !isTankOpen) upper.push(key);
    else if (key === "fuel_consumption" && !noFuelAtAll) {
      (isTankOpen || isOnlyFuelDG || isWide ? upper : lower).push(key);
    } else if (key === "enrg" && hasRatios) (noFuelAtAll ? upper : lower).push(key);
    else if ((key === "enrg_per_fuel_consumption" || key === "fuel_consumption_per_rnhr") && hasRatios) {
      lower.push(key);
    }
  }
  return { upper, lower };
}
