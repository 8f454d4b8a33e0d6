import { uniq } from "es-toolkit";
import { listOf, numberOf } from "@/data/lenient";
import type { DataAvailabilityList } from "@/data/records";
import { daysOf, formatTime, nearestDay, startOf, type TimeRange } from "@/data/time";
import { namesOf } from "../../figures/names";
import type { Catalogue } from "./filters";

/** Widths are those on screen. */
export const assetColumns = [
  { dataIndex: "thing_name", title: "Asset Name", width: 240 },
  { dataIndex: "thing_category", title: "Asset Category", width: 160 },
  { dataIndex: "start_date", title: "Start Date", width: 160 },
  { dataIndex: "vendor_name", title: "Partner Name", width: 160 },
  { dataIndex: "client_name", title: "Customer Name", width: 160 },
] as const;

export const deviceColumns = [
  { dataIndex: "device_qr_code", title: "Device QR Code", width: 160 },
  { dataIndex: "device_type_name", title: "Device Type", width: 140 },
  { dataIndex: "firmware_version", title: "Firmware Version", width: 160 },
  { dataIndex: "circuit_version", title: "Hardware Version", width: 160 },
  { dataIndex: "signal_strength", title: "Signal Strength", width: 160 },
  { dataIndex: "no_of_things_with_device", title: "No. of Assets with Device", width: 140 },
  { dataIndex: "device_prc", title: "PRC", width: 90 },
  { dataIndex: "device_crc", title: "CRC", width: 90 },
  { dataIndex: "diagnostic_error", title: "Errors", width: 120 },
] as const;

export type DeviceLine = { id: number } & Record<
  (typeof deviceColumns)[number]["dataIndex"],
  string | number
>;

export interface AvailabilityRow extends Record<(typeof assetColumns)[number]["dataIndex"], string> {
  thing_id: number;
  devices: DeviceLine[];
  /** Percent, by the title of its column. */
  availability: Partial<Record<string, number>>;
}

export const OVERALL = "Overall";
const dayTitle = (at: number) => formatTime(at, "DD-MMM-YYYY");

/** The whole period, then its days from the newest. Today is not over, and has no figure yet. */
export function availabilityTitles(range: TimeRange): string[] {
  const days = daysOf(range);
  if (days.at(-1) === startOf("day")) days.pop();
  return [OVERALL, ...days.map(dayTitle).reverse()];
}

/** The same colours on screen and in the spreadsheet. */
export function getAvailabilityBand(percent: number | undefined): string | undefined {
  if (percent === undefined) return undefined;
  if (percent < 80) return "#FF0000";
  return percent < 98 ? "#FFC000" : "#92D050";
}

function signalLabel(strength: number): string {
  if (strength > 20) return "Excellent";
  if (strength >= 13) return "Good";
  if (strength > 12) return "";
  return strength >= 6 ? "Poor" : "No Signal";
}

export function getSignalStrengthText(value: unknown): string {
  const strength = numberOf(value);
  return Number.isNaN(strength) ? "-" : `${strength} (${signalLabel(strength)})`;
}

function deviceLineOf(device: DataAvailabilityList["devices"][number]): DeviceLine {
  const { PRC, CRC, ...others } = device.diagnostic_error ?? {};
  return {
    id: device.id,
    device_qr_code: device.qr_code || "-",
    device_type_name: device.device_type_name || "-",
    firmware_version: device.firmware_version || "-",
    circuit_version: device.circuit_version || "-",
    signal_strength: getSignalStrengthText(device.signal_strength),
    no_of_things_with_device: device.assigned_thing_count ?? "-",
    device_prc: PRC || "-",
    device_crc: CRC || "-",
    diagnostic_error: device.diagnostic_error ? JSON.stringify(others) : "-",
  };
}

/** Devices that the platform doesn't list with their asset, by the asset's id. */
const unlistedDevices: Partial<Record<number, number[]>> = { 11_002: [2678] };

function availabilityOf({ overall, data }: DataAvailabilityList["things"][number]) {
  const days = listOf(data).map(
    (day) => [dayTitle(nearestDay(day.time)), numberOf(day.data_availability)] as const,
  );
  const all = [[OVERALL, numberOf(overall)] as const, ...days];
  return Object.fromEntries(all.filter(([, percent]) => Number.isFinite(percent)));
}

export function rowsOf(reply: Partial<DataAvailabilityList>, catalogue: Catalogue): AvailabilityRow[] {
  const things = namesOf(catalogue.things);
  const categories = namesOf(catalogue.categories);
  const customers = namesOf(catalogue.customers);
  const devices = new Map(listOf(reply.devices).map((device) => [Number(device.id), device]));
  return listOf(reply.things).map((asset) => {
    const thing_id = Number(asset.thing_id);
    const deviceIds = uniq([...listOf(unlistedDevices[thing_id]), ...listOf(asset.device_ids).map(Number)]);
    return {
      thing_id,
      thing_name: things.get(thing_id) ?? "-",
      thing_category: categories.get(Number(asset.category)) ?? "-",
      start_date: asset.first_data_time ? formatTime(asset.first_data_time, "DD-MM-YYYY") : "-",
      vendor_name: customers.get(Number(asset.vendor_id)) ?? "",
      client_name: customers.get(Number(asset.client_id)) ?? "",
      devices: deviceIds.map((id) => deviceLineOf(devices.get(id) ?? { id })),
      availability: availabilityOf(asset),
    };
  });
}
