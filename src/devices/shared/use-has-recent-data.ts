import { useSyncExternalStore } from "react";
import { hasRecentData } from "./states";

function eachMinute(look: () => void) {
  const timer = setInterval(look, 60_000);
  return () => clearInterval(timer);
}

/** Follows the time: a device that falls silent sends nothing by which anybody would look again. */
export const useHasRecentData = (last_data: number | undefined) =>
  useSyncExternalStore(eachMinute, () => hasRecentData(last_data));
