import { ThingCategoryId as Category, type Device, type SimDetail } from "@/data/records";
import { customers, type DemoCustomer } from "../customers";
import { DAY } from "../world/calendar";
import { startedAt } from "../world/clock";
import { deviceIdsOf, isFurtherDevice, qrCodeOf } from "../world/devices";
import { numberThings } from "../world/ids";
import { between, choose, random } from "../world/noise";
import { deviceTypeOf, deviceTypes, productModels, projects } from "./catalogue";

/** What the platform stores of a device. Whether it is online, its first thing's connection says. */
export interface StoredDevice extends Device {
  qr_code: string;
  type_id: number;
  station_id: number;
  /** The partner that holds it, in stock or at a customer's. */
  vendor_id: number;
  /** 0 while it lies in stock. */
  client_id: number;
  thing_ids: number[];
  is_blocked?: boolean;
  /** In stock, but switched on. */
  is_on_bench?: boolean;
}

/** Stations have numbers of their own, so that asking with the device's finds nothing. */
export const STATIONS = 4_000_000_000;

const operators = ["Skyreach", "Telmara", "Onward Mobile"];

const simOf = (id: number, sim_slot: number): SimDetail => ({
  sim_slot,
  serial_no: `8991${sim_slot}${String(id).padStart(14, "0")}`,
  operator: choose(operators, id, 80, sim_slot),
});

function networkOf(id: number): Partial<Device> {
  const device_modem_type = choose(["gprs", "gprs", "gprs", "wifi", "ethernet"] as const, id, 81);
  const device_signal_strength = Math.floor(between(3, 32, id, 93));
  if (device_modem_type !== "gprs") return { device_modem_type, device_signal_strength, sim_details: [] };
  const slots = choose([[1], [1], [1, 2], [2]], id, 82);
  return {
    device_modem_type,
    device_signal_strength,
    device_sim_slot: slots[0],
    sim_details: slots.map((slot) => simOf(id, slot)),
  };
}

/** Some have no battery and tell nothing of their supply. */
function powerOf(id: number): Partial<Device> {
  const isOn = choose([true, true, true, false, undefined], id, 83);
  if (isOn === undefined) return {};
  const device_battery_percent = Math.round(between(isOn ? 40 : 0, 100, id, 84));
  return {
    device_power_status: isOn,
    device_charging_status: isOn && device_battery_percent < 95,
    device_battery_percent,
    device_error_status: isOn ? 1 : 2,
  };
}

/** Devices of other makers are told where to send and how to introduce themselves. */
function accessOf(id: number, type_id: number): Partial<Device> {
  if (type_id !== 17 && type_id !== 52) return {};
  const key = `demo-key-${id.toString(36)}`;
  const domain = "devices.kelvra.example";
  return {
    device_auth_token: key,
    device_auth_protocols: {
      TCP: {
        domain,
        ip: "203.0.113.20",
        port: 7100,
        auth_packet: JSON.stringify({ id, key }),
        is_default: 1,
      },
      MQTT: { domain, port: "8883" },
    },
  };
}

/** A device as it leaves production. */
export const newDevice = (id: number, type_id: number, qr_code: string, vendor_id: number): StoredDevice => ({
  id,
  qr_code,
  type_id,
  vendor_id,
  station_id: STATIONS + id,
  client_id: 0,
  thing_ids: [],
  description: "",
  product_model: choose(productModels, id, 85),
  circuit_version: choose([1, 2], id, 92),
  device_sync_status: "in_sync",
  ...accessOf(id, type_id),
});

const used = (id: number): Partial<Device> => ({
  ...networkOf(id),
  ...powerOf(id),
  firmware_version: choose(["1.9.3", "1.10.0", "2.0.0"], id, 91),
  created_at: Math.floor(startedAt - between(2, 900, id, 86) * DAY),
});

const typeOfCategory: Partial<Record<number, number>> = {
  [Category.vehicle]: 52,
  [Category.ipCamera]: 17,
  [Category.aaqmsStation]: 51,
  [Category.environmentStation]: 51,
  [Category.pellmoraMonitor]: 51,
  [Category.energyMeter]: 60,
  [Category.flowMeter]: 79,
};

function fittedAt(customer: DemoCustomer): StoredDevice[] {
  const devices = new Map<number, StoredDevice>();
  for (const thing of numberThings(customer)) {
    for (const id of deviceIdsOf(thing)) {
      const type_id = isFurtherDevice(id)
        ? 5
        : (typeOfCategory[thing.category] ?? choose([11, 1, 12], id, 90));
      const device = devices.get(id) ?? {
        ...newDevice(id, type_id, qrCodeOf(id), customer.vendor_id),
        ...used(id),
        client_id: customer.id,
        application_id: customer.application_id,
        // Half of those that fell silent did so because they were blocked.
        is_blocked: thing.index % 26 === 20,
      };
      device.thing_ids.push(thing.id);
      devices.set(id, device);
    }
  }
  return [...devices.values()];
}

const STOCK = 800_000_000;
const stockSizes = { 1: 45, 1100: 45, 1101: 45, 1102: 45, 392: 12 };

/** Every fifth came from production and can't be deleted; every fourth was never switched on. */
function stockOf(vendor_id: number, size: number): StoredDevice[] {
  return Array.from({ length: size }, (_, index) => {
    const id = STOCK + vendor_id * 100 + index + 1;
    const type_id = deviceTypes[index % deviceTypes.length]!.id;
    const serial = `${deviceTypeOf(type_id)!.sl_prefix}${id - STOCK + 7_000_000}`;
    return {
      ...newDevice(id, type_id, serial, vendor_id),
      ...(index % 4 === 3 ? {} : used(id)),
      created_at: startedAt - (index + 1) * 3 * DAY,
      description: random(id, 87) < 0.4 ? `Shelf ${1 + (index % 6)}` : "",
      project_id: projects[index % 4]?.id,
      is_editable: index % 5 !== 4,
      is_on_bench: index % 4 === 0 || index % 4 === 2,
      is_blocked: index % 11 === 9,
    };
  });
}

export const seededDevices = (): StoredDevice[] => [
  ...customers.flatMap(fittedAt),
  ...Object.entries(stockSizes).flatMap(([vendor_id, size]) => stockOf(Number(vendor_id), size)),
];
