import { listOf } from "@/data/lenient";
import type { DeviceOfflinePeriod, RawLog } from "@/data/records";
import { formatRunTime, formatTime, now } from "@/data/time";
import { DEVICE_ZONE } from "../shared/states";

export const logTime = (at: number | undefined) =>
  (at && formatTime(at, "Do MMM YYYY, HH:mm:ss", DEVICE_ZONE)) || "-";

/** In the order of the file's columns. */
export type RawLogRow = {
  sl_no: number;
  date: string;
  raw_log_sent_by: "device" | "server" | "info";
  message: string;
};

/** `before` rows stand on earlier pages. */
export const rawLogRows = (logs: readonly RawLog[] | undefined, before = 0): RawLogRow[] =>
  listOf(logs).map(({ timestamp, raw_log_sent_by: sender, message }, index) => ({
    sl_no: before + index + 1,
    date: logTime(Math.floor(timestamp / 1000)),
    raw_log_sent_by: sender === 1 ? "device" : sender === 2 ? "server" : "info",
    message: message ?? "",
  }));

export interface OfflineLogRow {
  sl_no: number;
  offline_date: string;
  online_date: string;
  duration: string;
}

function durationOf({ offline_time, online_time, duration }: DeviceOfflinePeriod, at: number): string {
  if (!offline_time) return "-";
  const seconds = online_time ? (duration ?? online_time - offline_time) : at - offline_time;
  return formatRunTime(Math.max(0, seconds));
}

export const offlineLogRows = (
  periods: readonly DeviceOfflinePeriod[] | undefined,
  before = 0,
  at = now(),
): OfflineLogRow[] =>
  listOf(periods).map((period, index) => ({
    sl_no: before + index + 1,
    offline_date: logTime(period.offline_time),
    online_date: logTime(period.online_time),
    duration: durationOf(period, at),
  }));
