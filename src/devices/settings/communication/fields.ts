import { mapValues, pick } from "es-toolkit";
import { type DeviceCommunicationConfig as Config, ModemType } from "@/data/socket";
import { changesTo } from "@/data/edits";
import { listOf } from "@/data/lenient";

interface Section {
  title: string;
  /** Shown only for a device with this modem. */
  modem?: number;
  fields: Partial<Record<keyof Config, string>>;
}

const sections: Section[] = [
  {
    title: "General Configurations",
    fields: {
      data_transmission_interval: "Data Transmission Interval",
      data_sampling_interval: "Data Sampling Interval",
      fs_ip: "First Server IP",
      fs_port: "First Server Port",
      ss_ip: "Secondary Server IP",
      ss_port: "Secondary Server Port",
    },
  },
  { title: "WiFi", modem: ModemType.WIFI, fields: { wifi_ssid: "WiFi SSID", wifi_pass: "WiFi Password" } },
  {
    title: "Ethernet",
    modem: ModemType.Ethernet,
    fields: {
      device_ip: "Device IP",
      subnet_mask: "Subnet Mask",
      default_gateway: "Default Gateway",
      dns_server: "DNS Server",
    },
  },
];

export const sectionsFor = (modems?: readonly string[]) =>
  sections.filter(({ modem }) => !modem || listOf(modems).some((code) => Number(code) === modem));

export const modemName = (code: string | number) =>
  Object.entries(ModemType).find(([, known]) => known === Number(code))?.[0] ?? String(code);

/** A device that is told a word may fall silent until somebody visits it. An interval may be empty. */
export const intervalProblem = (key: string, value: unknown) =>
  key.endsWith("_interval") &&
  value !== undefined &&
  !/^\d*(\.\d+)?$/.test(String(value).trim()) &&
  "Enter a number from 0 on";

const savedOrder: (keyof Config)[] = [
  "data_transmission_interval",
  "data_sampling_interval",
  "modem_type",
  "wifi_ssid",
  "wifi_pass",
  "fs_ip",
  "fs_port",
  "ss_ip",
  "ss_port",
  "device_ip",
  "subnet_mask",
  "default_gateway",
  "dns_server",
];

/** A device may not find its server by a pasted address with a blank. A network's name and password may hold some. */
export const withoutBlanks = (edits: Config): Config =>
  mapValues(edits, (value, key) =>
    typeof value === "string" && !key.startsWith("wifi_") ? value.trim() : value,
  );

/** What is saved: the stored settings, also those that the form doesn't know, under the user's changes. */
export function configurationsOf(stored: Config | undefined, edits: Config): Config {
  const changed = { ...stored, ...changesTo(stored ?? {}, edits) };
  return { ...pick(changed, savedOrder), ...changed };
}
