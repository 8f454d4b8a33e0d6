/*
 * Keeps the editable settings of devices in memory and joins them with what the device records and
 * their things hold. An entry is seeded from the device record when it is first asked for; from
 * then on callers get the same mutable object and change it by writing to it. Values that the
 * lists show too are laid over the kept details on reading and written through to the device and
 * its thing on saving. The tag list is shared by all devices and grows as new names are saved.
 */
import {
  ModemType,
  type CalibrationSet,
  type DeviceCommunicationConfig,
  type QueuedDeviceMessage,
  type StoredDeviceDetails,
} from "@/data/socket/device-events";
import { customerOf } from "../customers";
import { assetOf } from "../world/assets";
import { DAY, HOUR } from "../world/calendar";
import { changeThing } from "../world/changes";
import { startedAt } from "../world/clock";
import { round } from "../world/noise";
import { addressOf } from "../world/whereabouts";
import type { StoredDevice } from "./seeds";
import { fitDevice, thingNamesOf } from "./store";

/** What the device service keeps of a device. A save replaces its part as a whole. */
interface Settings {
  details: StoredDeviceDetails;
  tag_ids: number[];
  configurations: DeviceCommunicationConfig;
  calibration: Required<CalibrationSet>;
  queue: QueuedDeviceMessage[];
}

/**
 * Ids are the position plus one, so "Critical" is 3. tagIdOf continues the same numbering.
 */
export const tags = ["Rooftop", "Basement", "Critical", "Under warranty"].map((name, i) => ({
  id: i + 1,
  name,
}));
export const groups = { 1: "North", 2: "South" };

/** Nothing is known of the modems of a device that was never switched on. */
export function modemsOf({ type_id, device_modem_type }: StoredDevice): string[] {
  // The lookup below needs a modem type, so a device without one leaves here with an empty list.
  if (!device_modem_type) return [];
  const all = type_id === 11 || type_id === 12;
  const own = { gprs: ModemType.GPRS, wifi: ModemType.WIFI, ethernet: ModemType.Ethernet }[device_modem_type];
  // Types 11 and 12 offer all values of ModemType, other types just the one in use. They are
  // turned into strings in both cases.
  return (all ? Object.values(ModemType) : [own]).map(String);
}

/**
 * The place comes from the first thing. Without one, asset 0 is looked up, and where no asset is
 * found the position and address are empty strings.
 */
function detailsOf(device: StoredDevice): StoredDeviceDetails {
  const asset = assetOf(device.thing_ids[0] ?? 0);
  const sim = device.sim_details?.[0];
  return {
    device_id: device.id,
    station_id: device.station_id,
    device_auth_token: device.device_auth_token ?? "",
    location_id: device.id,
    location_type: 1,
    selected_groups: [1],
    city_id: 1,
    lat: asset ? round(asset.latitude, 5) : "",
    long: asset ? round(asset.longitude, 5) : "",
    station_full_address: asset ? addressOf(asset) : "",
    iot_board_qr_code: `IB${device.id}`,
    iot_board_version: "",
    sim_operator: sim?.operator ?? "",
    sim_sl_no: sim?.serial_no ?? "",
    publicly_accessible: 0,
    enable_data_push: 1,
  };
}

/**
 * A template for devices of type 51. seedOf clones it, so that writing into one device's
 * calibration can't reach another's.
 */
const airCalibration: Required<CalibrationSet> = {
  calibrations: {
    "pm2.5": { sen_id: "14", offset: "-1.5", multiplier: "1.08" },
    no2: { sen_id: "4", offset: "0", multiplier: "1", we_zero: "226", aux_zero: "231", sensitivity: "0.214" },
    temperature: { sen_id: "1", offset: "-0.4", multiplier: "1" },
    press: { sen_id: "12", offset: "0", multiplier: "1.0", p_height: "216" },
  },
  data_sending_configs: { "pm2.5": "on", no2: "on", temperature: "off", press: "on" },
};

function seedOf(device: StoredDevice): Settings {
  const { id, type_id, device_modem_type, thing_ids } = device;
  // Dates a message back from the start of the clock and counts it as received 5 later, so seeded
  // messages never look pending.
  const packet = (number: number, message: string, ago: number) => {
    const sent_at = startedAt - ago;
    return { id: number, message, sent_at, received_at: sent_at + 5 };
  };
  // Device 8 on a thing gets tag 1 + 0 = 1 and tag 3, device 9 gets 2 and 3. The modem becomes 1,
  // 2 or 3 in the order of the array, and 0 if there is none. A device without things starts with
  // no tags and an empty queue.
  return {
    details: detailsOf(device),
    tag_ids: thing_ids.length > 0 ? [1 + (id % 2), 3] : [],
    configurations: {
      data_transmission_interval: 60,
      data_sampling_interval: 10,
      modem_type: device_modem_type ? ["gprs", "wifi", "ethernet"].indexOf(device_modem_type) + 1 : 0,
      wifi_ssid: "plant-floor",
      wifi_pass: "demo-wifi",
      fs_ip: "203.0.113.20",
      fs_port: 7100,
      ss_ip: "203.0.113.21",
      ss_port: 7100,
      device_ip: "192.168.1.50",
      subnet_mask: "255.255.255.0",
      default_gateway: "192.168.1.1",
      dns_server: "192.168.1.1",
    },
    calibration:
      type_id === 51 ? structuredClone(airCalibration) : { calibrations: {}, data_sending_configs: {} },
    queue:
      thing_ids.length > 0
        ? [packet(1, '{"restart":true}', 9 * DAY), packet(2, '{"report":"now"}', HOUR / 4)]
        : [],
  };
}

const stored = new Map<number, Settings>();

export function settingsOf(device: StoredDevice): Settings {
  // Seeding waits for the first call, so the place in the details is that of the thing at that
  // moment.
  let settings = stored.get(device.id);
  if (!settings) stored.set(device.id, (settings = seedOf(device)));
  return settings;
}

/** What the lists show as well is kept once, with the device and its thing. */
export function storedDetailsOf(device: StoredDevice): StoredDeviceDetails {
  // The fields after the spread win over the kept ones. The kept location name counts just for a
  // device without a named thing; an empty name of a thing stays, as ?? passes over undefined and
  // null alone.
  const { details } = settingsOf(device);
  return {
    ...details,
    location_name: thingNamesOf(device)[0] ?? details.location_name ?? "",
    application_id: device.application_id ?? "",
    industry_id: device.client_id,
    device_qr_code: device.qr_code,
    device_firmware_version: device.firmware_version ?? "",
  };
}

/** A device that goes to another customer, or back into stock, leaves its things. */
export function saveDetails(device: StoredDevice, details: StoredDeviceDetails) {
  // A missing or non-numeric industry becomes 0, which stands for stock.
  const client_id = Number(details.industry_id) || 0;
  const customer = customerOf(client_id);
  // This must come before the thing is looked up below: once thing_ids is empty, the new name
  // can't reach the thing the device has just left. Where no customer is found, the vendor stays
  // as it was.
  if (client_id !== device.client_id) {
    fitDevice(device, []);
    device.client_id = client_id;
    if (customer) device.vendor_id = customer.is_vendor ? customer.id : customer.vendor_id;
  }
  device.application_id = Number(details.application_id) || undefined;
  const asset = assetOf(device.thing_ids[0] ?? 0);
  if (asset && details.location_name) changeThing(asset, { name: details.location_name });
  settingsOf(device).details = details;
}

/**
 * Adds the name if it is new, so the lookup after it finds a tag. Names must match exactly, case
 * included. With four tags a new name gets id 5, which is free as long as tags are never taken out
 * of the list.
 */
export function tagIdOf(name: string): number {
  if (!tags.some((tag) => tag.name === name)) tags.push({ id: tags.length + 1, name });
  return tags.find((tag) => tag.name === name)!.id;
}
