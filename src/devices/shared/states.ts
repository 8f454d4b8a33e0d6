import { figureText } from "@/data/generator-figures";
import type { Device } from "@/data/records";
import { formatTime, now } from "@/data/time";

/** Device pages tell the time of the platform's own staff, whatever the user's zone is. */
export const DEVICE_ZONE = "Asia/Kolkata";
const DEVICE_TIME = "DD MMM YYYY, HH:mm";
export const deviceTime = (at: number | undefined) => formatTime(at, DEVICE_TIME, DEVICE_ZONE);

/** The codes between these two are kinds of being offline; 0 is a device that was never active. */
export const DeviceStatusCode = { online: 1, blocked: 7 } as const;

type Coded = Pick<Device, "status_code">;
export const isOnline = ({ status_code }: Coded) => status_code === DeviceStatusCode.online;
export const isBlocked = ({ status_code }: Coded) => status_code === DeviceStatusCode.blocked;
export const isActive = (device: Coded) => Boolean(device.status_code) && !isBlocked(device);

const RECENT = 900;

/** The other reading of "online": by the age of the last data. */
export const hasRecentData = (last_data: number | undefined, at = now()) => at - (last_data ?? 0) <= RECENT;

export type SignalBand = "Excellent" | "Good" | "Poor" | "No Signal";

/** Between 12 and 13 there is none. */
export function signalBand(strength: number | null | undefined): SignalBand | undefined {
  const value = strength ?? 0;
  if (value > 20) return "Excellent";
  if (value >= 13) return "Good";
  if (value > 12) return undefined;
  return value >= 6 ? "Poor" : "No Signal";
}

export function signalText(strength: number | null | undefined, online: boolean): string {
  const band = signalBand(strength);
  if (!band) return "";
  if (band === "No Signal") return online ? band : "Last Reported Strength: No Signal";
  return `${online ? "Strength: " : "Last Reported Strength: "}${strength} (${band})`;
}

export function powerState(power: Device["device_power_status"]): "On" | "Off" | "Unknown" {
  if (power === undefined || power === null) return "Unknown";
  return power === false ? "Off" : "On";
}

export const powerText = (power: Device["device_power_status"], online: boolean) =>
  `${online ? "Power Status: " : "Last Reported Status: "}${powerState(power)}`;

/** Of ten; the first one stands for everything below 20 percent. */
export const batteryBars = (percent: number) =>
  percent > 0 ? Math.min(10, Math.max(1, Math.floor(percent / 10))) : 0;

export const batteryText = (percent: number) => `(${percent === 0 ? 0 : figureText(percent)}%)`;
