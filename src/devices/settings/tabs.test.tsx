import { act, cleanup, render, screen } from "@testing-library/react";
import type { ComponentType } from "react";
import { MemoryRouter } from "react-router";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { Device } from "@/data/records";
import type { ReceivedFromDevices } from "@/data/socket";
import { FakeSocket } from "@/data/socket/fake-socket";
import { choose, press, textsOf, type } from "@/kit/fake-user";
import { loadDevices } from "../lists/load";
import { catalogueOf } from "../lists/rows";
import type { DevicePageProps } from "../shared/paths";
import { DeviceCalibration } from "./calibration/DeviceCalibration";
import { DeviceCustomCommand } from "./commands/DeviceCustomCommand";
import { DeviceCommunication } from "./communication/DeviceCommunication";
import { DeviceConfiguration } from "./configuration/DeviceConfiguration";

let socket: FakeSocket;
vi.mock("@/data/socket", async (original) => ({
  ...(await original<object>()),
  openNamespaceSocket: () => socket,
}));
vi.mock("../lists/load", () => ({ loadDevices: vi.fn<typeof loadDevices>() }));

beforeEach(() => {
  vi.useFakeTimers({ now: Date.parse("2026-03-10T10:00:00Z") });
  socket = new FakeSocket();
  vi.mocked(loadDevices).mockResolvedValue({
    devices: [
      { id: 7, qr_code: "KQ7", type_id: 11, name: ["Boiler"], connection_status: "offline" } as Device,
    ],
    catalogue: catalogueOf({ status: "success", device_types: [{ id: 11, name: "Gateway 4G" }] } as never),
  });
});
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

const settle = () => act(() => vi.advanceTimersByTimeAsync(100));
const receive = async <Name extends keyof ReceivedFromDevices>(
  name: Name,
  message?: ReceivedFromDevices[Name],
) => {
  act(() => socket.receive(name, message));
  await settle();
};

async function open(
  Tab: ComponentType<DevicePageProps>,
  params: Record<string, string>,
  { type_id = 11, ...facts }: Partial<DevicePageProps> & { type_id?: number } = {},
) {
  const location = { pathname: "/iot-platform/devices/assigned/7", search: `?type_id=${type_id}`, hash: "" };
  const page = {
    client_id: 5,
    application_id: 17,
    location,
    history: { location, replace() {}, push() {}, returnTo() {} },
    match: { params },
    enabled_features: ["DeviceManagement:CustomCommand"],
    getViewAccess: () => true,
    ...facts,
  } as unknown as DevicePageProps;
  render(
    <MemoryRouter>
      <Tab {...page} />
    </MemoryRouter>,
  );
  await settle();
  act(() => socket.connect());
  await receive("dashboard_successfully_connected");
}

const shown = () =>
  Object.fromEntries(
    [...document.querySelectorAll("input, textarea")].map((field) => {
      const { labels, value } = field as HTMLInputElement;
      return [labels?.[0]?.textContent, value];
    }),
  );

const lastSent = () => socket.sent.at(-1);

test.each([
  [{}, ["Communication", "Calibration", "Custom Command"]],
  // Its settings are not kept by the platform.
  [{ type_id: 17 }, ["Custom Command"]],
  [{ enabled_features: [] }, ["Communication", "Calibration"]],
])("with %j a device has the tabs %j", async (facts, tabs) => {
  await open(DeviceCommunication, { device_id: "7" }, facts);
  expect(screen.getAllByRole("tab").map(({ textContent }) => textContent)).toEqual(tabs);
});

test("communication settings are saved as what their fields are called, beside those that have none", async () => {
  await open(DeviceCommunication, { device_id: "7" });
  const stored = {
    device_id: 7,
    device_qr_code: "KQ7",
    connection_status: "online",
    available_modem_types: ["1", "2", "3"],
    configurations: { data_transmission_interval: 60, wifi_pass: "secret", later_setting: 5 },
  };
  await receive("update_device_configurations", stored);
  expect(document.querySelector(".device-tab-identity")!.textContent).toBe("Gateway 4GKQ7 (Boiler)In Sync");
  expect(shown()).toMatchObject({ "Data Transmission Interval": "60", "WiFi Password": "secret" });

  await choose("Primary Network Connectivity", "WIFI");
  const typed = {
    "Data Sampling Interval": "10",
    "First Server IP": "203.0.113.1",
    "First Server Port": "7101",
    "Secondary Server IP": "203.0.113.2",
    "Secondary Server Port": "7102",
    "WiFi SSID": "Yard",
    "Device IP": "192.0.2.5",
    "Subnet Mask": "255.255.255.0",
    "Default Gateway": "192.0.2.1",
    "DNS Server": "192.0.2.53",
  };
  for (const [field, value] of Object.entries(typed)) type(field, value);
  await press("Save");
  expect(lastSent()).toEqual({ name: "get_device_configurations", payload: { device_id: "7" } });
  await receive("update_device_configurations", stored);
  expect(lastSent()).toEqual({
    name: "save_device_configurations",
    payload: {
      device_id: "7",
      device_qr_code: "KQ7",
      status: "online",
      configurations: {
        data_transmission_interval: 60,
        data_sampling_interval: "10",
        modem_type: "2",
        wifi_ssid: "Yard",
        wifi_pass: "secret",
        fs_ip: "203.0.113.1",
        fs_port: "7101",
        ss_ip: "203.0.113.2",
        ss_port: "7102",
        device_ip: "192.0.2.5",
        subnet_mask: "255.255.255.0",
        default_gateway: "192.0.2.1",
        dns_server: "192.0.2.53",
        later_setting: 5,
      },
    },
  });
});

test("the place of a device is saved with its customer, once that was asked about", async () => {
  await open(DeviceConfiguration, { station_id: "9" });
  expect(lastSent()).toEqual({ name: "get_device_details", payload: { station_id: "9" } });
  const stored = {
    device_id: 7,
    station_id: 9,
    device_qr_code: "KQ7",
    location_name: "Boiler",
    application_id: 16,
    industry_id: 30,
    all_applications: [
      { id: 16, name: "Generators" },
      { id: 18, name: "Energy" },
    ],
    all_industries: [
      { id: 30, name: "Mill" },
      { id: 31, name: "Dairy" },
    ],
  };
  await receive("update_device_details", stored);
  type("Device Name", "Pump");
  type("Device Latitude", "18.5");
  type("Device Longitude", "73.8");
  type("Location Full Address", "Gate 4");
  await choose("Application Name", "Energy");
  await choose("Customer Name", "Dairy");
  screen.getByText("Its customer becomes Dairy.");
  await press("Ok");
  await press("Save");
  await receive("update_device_details", stored);
  expect(lastSent()).toEqual({
    name: "save_device_details",
    payload: {
      device_id: 7,
      station_id: 9,
      device_qr_code: "KQ7",
      location_name: "Pump",
      application_id: 18,
      industry_id: 31,
      lat: "18.5",
      long: "73.8",
      station_full_address: "Gate 4",
      selected_groups: [],
      new_tags: [],
      existing_tags: [],
    },
  });
});

test("a sensor is calibrated without a change to the others", async () => {
  await open(DeviceCalibration, { device_id: "7", form: "edit" });
  const no2 = { sen_id: "4", offset: "1", multiplier: "2", we_zero: "3", aux_zero: "4", sensitivity: "5" };
  const pm10 = { sen_id: "15", offset: "0", multiplier: "1" };
  const stored = {
    device_id: 7,
    calibrations: { no2, pm10 },
    data_sending_configs: { no2: "off", pm10: "on" } as const,
  };
  await receive("update_device_calibrations", stored);
  expect(textsOf(".device-calibrations li")).toEqual([
    "Parameter NameNO2Offset1Multiplier2WEzero3AUXzero4Sensitivity5",
    "Parameter NamePM10Offset0Multiplier1",
  ]);

  await press("Actions for NO2");
  await press("Edit");
  type("WEzero", "30");
  await press("Save");
  await receive("update_device_calibrations", stored);
  const name = "save_device_calibrations";
  const changed = {
    calibrations: { no2: { ...no2, we_zero: "30" }, pm10 },
    data_sending_configs: stored.data_sending_configs,
  };
  expect(lastSent()).toEqual({ name, payload: { device_id: "7", ...changed } });

  await press("Actions for PM10");
  await press("Delete");
  await press("Ok");
  await receive("update_device_calibrations", stored);
  const left = { calibrations: { no2 }, data_sending_configs: { no2: "off" } };
  expect(lastSent()).toEqual({ name, payload: { device_id: "7", ...left } });
});

test("a packet goes out under its type, and is taken back by its number", async () => {
  await open(DeviceCustomCommand, { device_id: "7" });
  await receive("subscribe_to_devices_successful");
  const sent_at = Date.parse("2026-03-10T09:00:00Z") / 1000;
  const messages = [
    { id: 41, message: '{"a":1}', sent_at: sent_at - 60, received_at: sent_at },
    { id: 42, message: '{"b":1}', sent_at, received_at: 0 },
  ];
  await receive("device_message_queue_updated", { messages });
  expect(textsOf("tbody tr")).toEqual(['1{"b":1}Delete', '2{"a":1}Today, 14:30']);

  await choose("Type", "Calibration");
  type("Packet", '{"c":1}');
  screen.getByText('{"type":"calibration","message":{"c":1},"message_id":"...number"}');
  await press("Send");
  await receive("device_message_queue_updated", { messages });
  const device_id = "7";
  expect(lastSent()).toEqual({
    name: "send_custom_message_to_device",
    payload: { device_id, type: 2, message: '{"c":1}' },
  });
  await press("Today, 14:30");
  await press("Delete");
  expect(lastSent()).toEqual({
    name: "delete_message_from_device_message_queue",
    payload: { device_id, message_id: 41 },
  });
  await press("Delete all");
  await press("Delete");
  expect(lastSent()).toEqual({ name: "clear_device_message_queue", payload: { device_id } });
});
