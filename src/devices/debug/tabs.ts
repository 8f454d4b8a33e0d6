import { CustomerSpecificIds, type PageProps, viewerOf } from "@/data/access";
import { readQuery, writeQuery } from "@/data/page-paths";
import { type ChosenPeriod, rangeNow, type RangePresets, type TimeRange } from "@/data/time";
import { debugPresets } from "./windows";

export const tabTitles = {
  offline_trend: "Offline Trend",
  network_details: "Network Details",
  device_error: "Device Error",
  raw_log: "Raw Log",
  offline_logs: "Offline Logs",
};
export type DebugTab = keyof typeof tabTitles;

type Viewer = Pick<PageProps, "application_id" | "client_id">;

/** Raw messages are for the platform's own staff, and for one partner. */
export function maySeeRawLog(page: Viewer) {
  const { side } = viewerOf(page);
  const isPellmora = Number(page.client_id) === CustomerSpecificIds.pellmoraVendor;
  return side === "owner" || (side === "partner" && isPellmora);
}

export const tabsFor = (viewer: Viewer) =>
  (Object.keys(tabTitles) as DebugTab[]).filter((tab) => tab !== "raw_log" || maySeeRawLog(viewer));

/** An address can't open a tab that the user isn't offered. */
export const tabOfAddress = (viewer: Viewer, search: string): DebugTab =>
  tabsFor(viewer).find((tab) => tab === readQuery(search)["tab"]) ?? "offline_trend";

export const queryWithTab = (search: string, tab: DebugTab) => writeQuery({ ...readQuery(search), tab });

/** The device that all tabs ask about. */
export interface DebuggedDevice {
  device_id: number;
  device_qr_code?: string;
  /** The account of raw logs and data files. */
  clientId: number;
  is_rental_asset: boolean;
}

export interface TabProps {
  device: DebuggedDevice;
  /** What the tab is about until somebody chooses a period. Each day has another one. */
  firstWindow: TimeRange;
  /** The select then shows the window's dates, not a preset's name. */
  isDated: boolean;
  /** Counts how often the tab was entered: it loads again each time. */
  visit: number;
}

/** What a tab is about now, and what its select shows. */
export const shownIn = (
  { firstWindow, isDated }: Pick<TabProps, "firstWindow" | "isDated">,
  chosen: ChosenPeriod | undefined,
  presets: RangePresets = debugPresets,
) => ({
  range: rangeNow(chosen, presets) ?? firstWindow,
  period: chosen ?? (isDated ? firstWindow : undefined),
});

/** How requests name a window. */
export const windowOf = ({ is_rental_asset }: DebuggedDevice, [from_time, upto_time]: TimeRange) => ({
  from_time,
  upto_time,
  rental: is_rental_asset,
});
