import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import { type ComponentType, useState } from "react";
import { MemoryRouter, useLocation } from "react-router";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { Device } from "@/data/records";
import { NOT_SENT, type ReceivedFromDevices } from "@/data/socket";
import { FakeSocket } from "@/data/socket/fake-socket";
import { openNotification } from "@/kit/feedback/open-notification";
import {
  choose,
  chosenIn,
  entriesIn,
  isDialogOpen,
  offered,
  press,
  takeOut,
  textsOf,
  type,
} from "@/kit/fake-user";
import { loadDevices } from "../lists/load";
import { catalogueOf } from "../lists/rows";
import type { DevicePageProps } from "../shared/paths";
import { DeviceCalibration } from "./calibration/DeviceCalibration";
import { DeviceCustomCommand } from "./commands/DeviceCustomCommand";
import { DeviceCommunication } from "./communication/DeviceCommunication";
import { DeviceConfiguration } from "./configuration/DeviceConfiguration";
import { DeviceHealth } from "./DeviceHealth";

let socket: FakeSocket;
vi.mock("@/data/socket", async (original) => ({
  ...(await original<object>()),
  openNamespaceSocket: () => socket,
}));
vi.mock("@/kit/feedback/open-notification", () => ({ openNotification: vi.fn() }));
vi.mock("../lists/load", () => ({ loadDevices: vi.fn<typeof loadDevices>() }));

beforeEach(() => {
  vi.useFakeTimers({ now: Date.parse("2026-03-10T10:00:00Z") });
  socket = new FakeSocket();
  visited = [];
  vi.mocked(openNotification).mockClear();
  vi.mocked(loadDevices).mockResolvedValue({
    devices: [
      { id: 8, qr_code: "KQ8", type_id: 12, station_id: 8 },
      { id: 7, qr_code: "KQ7", type_id: 11, station_id: 9, name: ["Boiler"], connection_status: "offline" },
    ] as Device[],
    catalogue: catalogueOf({
      status: "success",
      device_types: [
        { id: 12, name: "Tracker" },
        { id: 11, name: "Gateway 4G" },
      ],
    } as never),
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

function Address() {
  const { pathname, search, state } = useLocation();
  return (
    <output id="address" title={state?.openedFrom}>
      {pathname + search}
    </output>
  );
}
const address = () => textsOf("#address")[0];

/** Where a tab has led, apart from its links. */
let visited: string[];

/** The form of a tab is open as long as the address says so. */
function Followed({ Tab, page }: { Tab: ComponentType<DevicePageProps>; page: DevicePageProps }) {
  const [form, setForm] = useState("");
  const go = (path: string) => {
    visited.push(path);
    setForm(/(add|edit)\/\?/.exec(path)?.[1] ?? "");
  };
  const history = { ...page.history, replace: go, push: go, returnTo: go };
  return (
    <Tab {...page} history={history} match={{ ...page.match, params: { ...page.match.params, form } }} />
  );
}

async function shakeHands() {
  act(() => socket.connect());
  await receive("dashboard_successfully_connected");
}

/** Returns the way to another device. */
async function open(
  Tab: ComponentType<DevicePageProps>,
  params: Record<string, string>,
  {
    type_id = 11,
    openedFrom,
    ...facts
  }: Partial<DevicePageProps> & { type_id?: number; openedFrom?: string } = {},
) {
  const location = { pathname: "/iot-platform/devices/assigned/7", search: `?type_id=${type_id}`, hash: "" };
  const page = {
    client_id: 5,
    application_id: 17,
    location,
    history: { location },
    enabled_features: ["DeviceManagement:CustomCommand"],
    getViewAccess: () => true,
    ...facts,
  } as unknown as DevicePageProps;
  const pageOf = (shown: object) => (
    <MemoryRouter initialEntries={[{ pathname: "/", state: { openedFrom } }]}>
      <Followed Tab={Tab} page={{ ...page, match: { ...page.match, params: { ...params, ...shown } } }} />
      <Address />
    </MemoryRouter>
  );
  const { rerender } = render(pageOf({}));
  await settle();
  await shakeHands();
  return async (id: string) => {
    socket = new FakeSocket();
    rerender(pageOf({ device_id: id, station_id: id }));
    await settle();
    await shakeHands();
  };
}

const shown = () =>
  Object.fromEntries(
    // The control kit measures texts in a hidden one.
    [...document.querySelectorAll("input, textarea:not([aria-hidden])")].map((field) => {
      const { labels, value } = field as HTMLInputElement;
      return [labels?.[0]?.textContent, value];
    }),
  );

/** Above the tabs: of which type the device is, and what it is called. */
const named = () => textsOf("small, h2", document.querySelector("h2")!.parentElement!);

const lastSent = () => socket.sent.at(-1);

const ofCustomer = {
  pathname: "/kelvra-x/customer-management/30/applications/18/devices/9/communication",
  search: "?type_id=17",
  hash: "",
};

test.each([
  [{}, ["Communication", "Calibration", "Custom Command"]],
  // Its settings are not kept by the platform.
  [{ type_id: 17 }, ["Custom Command"]],
  [{ type_id: 51 }, ["Communication", "Calibration", "Custom Command"]],
  // Customer management offers them for all devices.
  [{ location: ofCustomer }, ["Communication", "Calibration", "Custom Command"]],
  [{ enabled_features: [] }, ["Communication", "Calibration"]],
])("with %j a device has the tabs %j", async (facts, tabs) => {
  await open(DeviceCommunication, { device_id: "7" }, facts);
  expect(screen.getAllByRole("tab").map(({ textContent }) => textContent)).toEqual(tabs);
});

test("the health page tells which device it is, that nothing is known, and the way to the other tabs", async () => {
  // On a phone it takes the place of the list.
  const openedFrom = "/devices/assigned?search=kq";
  await open(DeviceHealth, { device_id: "7" }, { openedFrom });
  expect(screen.getByLabelText("Back").getAttribute("href")).toBe(openedFrom);
  expect(named()).toEqual(["Gateway 4G", "KQ7 (Boiler)"]);
  // No service tells it here.
  screen.getByTitle("offline");
  expect(textsOf(".device-health > h3, .device-health li")).toEqual([
    "Data Communication Failed",
    "Network Strength - NA",
    "GPRS Strength - NA",
    "Date and Time - NA",
    "Memory Health - NA",
    "Sensor Health - NA",
  ]);
  await press("Calibration");
  expect(address()).toBe("/iot-platform/devices/assigned/7/calibration?type_id=11");
  screen.getByTitle(openedFrom);
  cleanup();
  await open(DeviceHealth, { device_id: "7" }, { getViewAccess: () => false });
  screen.getByText("Access Denied");
});

test("a device is named as in the list that it was reached from, or by its number where that is missing", async () => {
  const catalogue = catalogueOf({ status: "success", device_types: [{ id: 12, name: "Tracker" }] } as never);
  vi.mocked(loadDevices).mockImplementation(async (_, assignment) => ({
    devices: assignment === "unassigned" ? [{ id: 8, qr_code: "", type_id: 99, name: ["Spare"] }] : [],
    catalogue,
  }));
  const location = {
    pathname: "/iot-platform/devices/unassigned/8/custom-command",
    search: "?type_id=12",
    hash: "",
  };
  await open(DeviceCustomCommand, { device_id: "8" }, { location } as never);
  expect(named()).toEqual(["Type not Configured", "No QR Code Configured (Spare)"]);
  // Its other pages are those of the stock.
  await press("Calibration");
  expect(address()).toBe("/iot-platform/devices/unassigned/8/calibration?type_id=12");
  cleanup();
  // Inside customer management it is one of those of the application.
  vi.mocked(loadDevices).mockImplementation(async (_, assignment, { application }) => ({
    devices:
      assignment === "assigned" && application === "18" ? [{ id: 9, qr_code: "KQ9", type_id: 12 }] : [],
    catalogue,
  }));
  const application_select_list = [16, 18].map((value) => ({ value, name: `Application ${value}` }));
  const facts = { is_application_filter: true, customer_id: 30, application_select_list };
  await open(DeviceHealth, { device_id: "9", application_id: "18" }, {
    ...facts,
    location: ofCustomer,
  } as never);
  expect(named()).toEqual(["Tracker", "KQ9 "]);
  // And its other pages stay there.
  await press("Calibration");
  expect(address()).toMatch(
    /customer-management\/30\/applications\/18\/devices\/9\/calibration\?type_id=17$/,
  );
  cleanup();
  vi.mocked(loadDevices).mockRejectedValue(new Error("No network"));
  await open(DeviceHealth, { device_id: "10" });
  expect(named()).toEqual(["", "Device 10 "]);
  cleanup();
  // While the list is on its way, nothing is called missing.
  vi.mocked(loadDevices).mockReturnValue(new Promise(() => {}));
  await open(DeviceHealth, { device_id: "11" });
  expect(named().map((text) => text!.trim())).toEqual(["…", "…"]);
});

test("communication settings are saved as what their fields are called, beside those that have none", async () => {
  await open(DeviceCommunication, { device_id: "7" });
  const stored = {
    device_id: 7,
    device_qr_code: "KQ7",
    connection_status: "online",
    location_name: "Pump house",
    available_modem_types: ["1", "2", "3"],
    configurations: {
      data_transmission_interval: 60,
      fs_ip: "198.51.100.7",
      wifi_pass: "secret",
      later_setting: 5,
    },
  };
  await receive("update_device_configurations", stored);
  // Another message tells nothing of the settings.
  await receive("update_device_configurations", {
    ...stored,
    location_name: undefined,
    configurations: undefined,
  });
  expect(named()).toEqual(["Gateway 4G", "KQ7 (Pump house)"]);
  screen.getByText("In Sync");
  // The list has an older state.
  expect(screen.getByTitle("online").classList).toContain("online");
  expect(shown()).toMatchObject({ "Data Transmission Interval": "60", "WiFi Password": "secret" });
  // Nobody can read it, or have it shown.
  const password = screen.getByLabelText("WiFi Password");
  expect(password.getAttribute("type")).toBe("password");
  expect(password.parentElement!.querySelector(".anticon")).toBeNull();

  await choose("Primary Network Connectivity", "WIFI");
  const typed = {
    "Data Sampling Interval": "10",
    "First Server IP": " 203.0.113.1 ",
    "First Server Port": "7101",
    "Secondary Server IP": "203.0.113.2",
    "Secondary Server Port": "7102",
    "WiFi SSID": "Yard ",
    "Device IP": "192.0.2.5",
    "Subnet Mask": "255.255.255.0",
    "Default Gateway": "192.0.2.1",
    "DNS Server": "192.0.2.53",
  };
  for (const [field, value] of Object.entries(typed)) type(field, value);
  expect(shown()).toMatchObject({ ...typed, "Data Transmission Interval": "60" });
  const saved = () => {
    const { configurations } = lastSent()!.payload as typeof stored;
    return receive("update_device_configurations", { ...stored, configurations });
  };
  // Somebody else has saved something meanwhile.
  const now = { ...stored, configurations: { ...stored.configurations, later_setting: 6 } };
  const told = "Configurations saved successfully!";
  expect(await expectSecondTry("update_device_configurations", now, saved, told)).toEqual({
    name: "save_device_configurations",
    payload: {
      device_id: "7",
      device_qr_code: "KQ7",
      status: "online",
      configurations: {
        data_transmission_interval: 60,
        data_sampling_interval: "10",
        modem_type: "2",
        wifi_ssid: "Yard ",
        wifi_pass: "secret",
        fs_ip: "203.0.113.1",
        fs_port: "7101",
        ss_ip: "203.0.113.2",
        ss_port: "7102",
        device_ip: "192.0.2.5",
        subnet_mask: "255.255.255.0",
        default_gateway: "192.0.2.1",
        dns_server: "192.0.2.53",
        later_setting: 6,
      },
    },
  });
  // There is nothing left to save, and nothing that hides what others save from then on.
  expect(screen.getByText("Save").closest("button")!.disabled).toBe(true);
  await receive("update_device_configurations", { ...stored, configurations: { ss_port: 7999 } });
  expect(shown()).toMatchObject({ "Secondary Server Port": "7999", "Secondary Server IP": "" });
});

test("whoever goes on to another device reads and changes only that one's settings", async () => {
  const goTo = await open(DeviceCommunication, { device_id: "7" });
  const first = {
    device_id: 7,
    device_qr_code: "KQ7",
    available_modem_types: ["1", "3"],
    configurations: { modem_type: 3, fs_ip: "198.51.100.7", fs_port: 7100 },
  };
  await receive("update_device_configurations", first);
  expect(chosenIn("Primary Network Connectivity")).toBe("Ethernet");
  // It has no others.
  fireEvent.mouseDown(screen.getByLabelText("Primary Network Connectivity"));
  expect(offered().slice(1)).toEqual(["GPRS", "Ethernet"]);
  expect(screen.queryByText(/No communication modems/)).toBeNull();
  type("First Server Port", "7200");
  await goTo("8");
  expect(shown()).toEqual({});
  const second = {
    device_id: 8,
    device_qr_code: "KQ8",
    available_modem_types: [],
    configurations: { fs_ip: "198.51.100.8", ss_port: 7108 },
  };
  await receive("update_device_configurations", second);
  // Other devices' settings are told, too.
  await receive("update_device_configurations", first);
  expect(named()).toEqual(["Tracker", "KQ8 "]);
  screen.getByText(/No communication modems have been configured/);
  expect(shown()).toMatchObject({
    "First Server IP": "198.51.100.8",
    "First Server Port": "",
    "Secondary Server Port": "7108",
  });
  type("First Server Port", "7300");
  type("Secondary Server Port", "");
  await press("Save");
  await receive("request_refused", { event: "get_device_configurations", message: "Not in this state" });
  expect(vi.mocked(openNotification).mock.calls).toEqual([["error", "Not in this state"]]);
  await press("Save");
  expect(lastSent()).toEqual({ name: "get_device_configurations", payload: { device_id: "8" } });
  await receive("update_device_configurations", second);
  expect(lastSent()).toMatchObject({
    name: "save_device_configurations",
    payload: {
      device_id: "8",
      device_qr_code: "KQ8",
      configurations: { fs_ip: "198.51.100.8", fs_port: "7300", ss_port: "" },
    },
  });
});

/** Saves after the service has said what is stored by now, is refused, and saves the same again. */
async function expectSecondTry<Stored extends keyof ReceivedFromDevices>(
  name: Stored,
  now: ReceivedFromDevices[Stored],
  answer: () => Promise<void>,
  told: string,
  button = "Save",
) {
  vi.mocked(openNotification).mockClear();
  await press(button);
  await receive(name, now);
  const refused = lastSent()!;
  await receive("request_refused", { event: refused.name as never, message: "Not in this state" });
  await press(button);
  await receive(name, now);
  expect(lastSent()).toEqual(refused);
  // What is stored may be told for another reason, before it has been changed.
  await receive(name, now);
  expect(openNotification).toHaveBeenCalledOnce();
  await answer();
  expect(vi.mocked(openNotification).mock.calls).toEqual([
    ["error", "Not in this state"],
    ["success", told],
  ]);
  return refused;
}

const place = {
  device_id: 7,
  status: "online" as const,
  station_id: 9,
  device_qr_code: "KQ7",
  location_name: "Boiler",
  application_id: 16,
  industry_id: 30,
  lat: 12.97,
  long: 77.59,
  station_full_address: "Gate 2",
  selected_groups: [1],
  all_groups: { 1: "North" },
  tag_ids: [17, 19],
  all_applications: [
    { id: 16, name: "Generators" },
    { id: 18, name: "Energy" },
  ],
  all_industries: [
    { id: 30, name: "Mill" },
    { id: 31, name: "Dairy" },
  ],
  all_tags: [
    { id: 17, name: "Roof" },
    { id: 18, name: "Rented" },
    { id: 19, name: "Old" },
  ],
};
/** The whole form, as it is read. */
const placeShown = () => [
  ...["Application Name", "Customer Name"].map(chosenIn),
  ...textsOf(".device-tags .ant-tag"),
  ...["Device Name", "Device Latitude", "Device Longitude", "Location Full Address"].map(
    (label) => shown()[label],
  ),
];

test("the place of a device is saved with its customer, once that was asked about", async () => {
  await open(DeviceConfiguration, { station_id: "9" });
  expect(lastSent()).toEqual({ name: "get_device_details", payload: { station_id: "9" } });
  await receive("update_device_details", place);
  const first = ["Generators", "Mill", "Roof", "Old", "Boiler", "12.97", "77.59", "Gate 2"];
  // Other devices move, too.
  const other = { station_id: 8, location_name: "Fan", lat: 1, long: 2 };
  await receive("update_location_details_in_dashboard", other);
  await receive("update_device_details", { ...place, ...other });
  expect(placeShown()).toEqual(first);
  expect(named()).toEqual(["Gateway 4G", "KQ7 (Boiler)"]);
  // The other tabs and the live state go by the device, which only the record names.
  expect(screen.getAllByRole("tab")).toHaveLength(3);
  expect(socket.sent).toContainEqual({ name: "subscribe_to_devices", payload: { device_ids: [7] } });
  screen.getByTitle("online");
  await choose("Customer Name", "Dairy");
  expect(offered().slice(1)).toEqual(["Mill", "Dairy"]);
  screen.getByText("Its customer becomes Dairy.");
  await press("Cancel");
  expect(placeShown()).toEqual(first);

  type("Device Name", "Pump");
  expect(named()[1]).toBe("KQ7 (Pump)");
  await press("Communication");
  expect(address()).toBe("/");
  await press("Cancel");
  type("Device Longitude", "139.7");
  type("Location Full Address", "Gate 4");
  await takeOut("Application Name");
  expect(placeShown()[0]).toBe("Select Application");
  await choose("Application Name", "Energy");
  expect(offered().slice(1)).toEqual(["Generators", "Energy"]);
  await choose("Customer Name", "Dairy");
  await press("Ok");
  await choose("Tags", "Rented");
  fireEvent.click(document.querySelectorAll(".device-tags .ant-tag-close-icon")[1]!);
  // Somebody else has renamed it meanwhile, and then moved it.
  await receive("update_location_details_in_dashboard", { station_id: 9, location_name: "Fan" });
  expect(placeShown()).toEqual(["Energy", "Dairy", "Roof", "Rented", "Pump", "12.97", "139.7", "Gate 4"]);
  const saved = () => receive("device_details_saved", { station_id: 9 });
  const now = { ...place, lat: 18.5 };
  const sent = await expectSecondTry("update_device_details", now, saved, "Details saved successfully!");
  expect(sent).toEqual({
    name: "save_device_details",
    payload: {
      device_id: 7,
      station_id: 9,
      device_qr_code: "KQ7",
      location_name: "Pump",
      application_id: 18,
      industry_id: 31,
      lat: 18.5,
      long: "139.7",
      station_full_address: "Gate 4",
      selected_groups: [1],
      new_tags: [],
      existing_tags: [17, 18],
    },
  });
  const savedPlace = ["Energy", "Dairy", "Roof", "Rented", "Pump", "18.5", "139.7", "Gate 4"];
  expect(placeShown()).toEqual(savedPlace);
  // From then on it follows what others change.
  const { existing_tags, ...record } = sent.payload as Record<string, unknown>;
  await receive("update_device_details", { ...now, ...record, tag_ids: existing_tags } as typeof place);
  await receive("update_location_details_in_dashboard", { station_id: 9, location_name: "Fan" });
  expect(placeShown()).toEqual(savedPlace.with(4, "Fan"));
  expect(named()[1]).toBe("KQ7 (Fan)");
});

test("what was typed of one place isn't taken for the next one's", async () => {
  const goTo = await open(DeviceConfiguration, { station_id: "9" });
  await receive("update_device_details", place);
  type("Device Name", "Pump");
  await goTo("8");
  await receive("update_device_details", { ...place, device_id: 6, station_id: 8, location_name: "Fan" });
  expect(placeShown()).toEqual(["Generators", "Mill", "Roof", "Old", "Fan", "12.97", "77.59", "Gate 2"]);
  await press("Save");
  expect(lastSent()).toEqual({ name: "get_device_details", payload: { station_id: 8 } });
  await takeOut("Customer Name");
  screen.getByText("It will have no customer.");
  await press("Cancel");
});

test("a sensor is calibrated without a change to the others", async () => {
  const goTo = await open(DeviceCalibration, { device_id: "7" });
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
  type("Offset", "7");
  type("WEzero", "30");
  const name = "save_device_calibrations";
  // Somebody else has calibrated the other one meanwhile.
  const pm10Now = { sen_id: "15", offset: "3", multiplier: "1" };
  const now = { ...stored, calibrations: { no2, pm10: pm10Now } };
  const changed = {
    calibrations: { no2: { ...no2, offset: "7", we_zero: "30" }, pm10: pm10Now },
    data_sending_configs: stored.data_sending_configs,
  };
  const saved = () => receive("update_device_calibrations", { device_id: 7, ...changed });
  const told = "Calibration saved successfully!";
  expect(await expectSecondTry("update_device_calibrations", now, saved, told)).toEqual({
    name,
    payload: { device_id: "7", ...changed },
  });

  // To the list, to the form and back to the list.
  const calibration = "/iot-platform/devices/assigned/7/calibration";
  expect(visited).toEqual(["", "edit/", ""].map((form) => `${calibration}/${form}?type_id=11`));

  // The next form is that of the next sensor, and the one after it of none.
  await press("Actions for PM10");
  await press("Edit");
  expect(entriesIn("[role=dialog]")).toEqual(["Parameter Name: PM10", "Offset: 3", "Multiplier: 1"]);
  // Else its values would go to another sensor.
  expect(screen.getByLabelText<HTMLInputElement>("Parameter Name").disabled).toBe(true);
  await press("Cancel");
  await press("Add New");
  expect(entriesIn("[role=dialog]")).toEqual(["Parameter Name: Select a parameter"]);
  await press("Cancel");

  const left = { calibrations: { no2 }, data_sending_configs: { no2: "off" } as const };
  vi.mocked(openNotification).mockClear();
  for (const answer of [
    () => receive("request_refused", { event: name, message: "Not in this state" }),
    () => receive("update_device_calibrations", { device_id: 7, ...left }),
  ]) {
    await press("Actions for PM10");
    await press("Delete");
    expect(textsOf(".ant-modal-confirm-title").at(-1)).toBe("Do you want to delete PM10 ?");
    await press("Ok");
    await receive("update_device_calibrations", stored);
    expect(lastSent()).toEqual({ name, payload: { device_id: "7", ...left } });
    await answer();
  }
  expect(vi.mocked(openNotification).mock.calls).toEqual([
    ["error", "Not in this state"],
    ["success", "Calibration deleted successfully: PM10"],
  ]);
  expect(textsOf(".device-calibrations li strong")).toEqual(["NO2"]);

  // The question about one device goes with its page.
  await press("Actions for NO2");
  await press("Delete");
  expect(isDialogOpen()).toBe(true);
  const former = socket;
  await goTo("8");
  expect([isDialogOpen(), former.isClosed]).toEqual([false, true]);
  await receive("update_device_calibrations", { device_id: 8, calibrations: {}, data_sending_configs: {} });
  screen.getByText("No Calibration settings found for device.");
  expect(textsOf(".device-calibrations li")).toEqual([]);
});

test("a calibration that a colleague deletes while it is edited keeps its form, and is saved again", async () => {
  await open(DeviceCalibration, { device_id: "7" });
  const pm10 = { sen_id: "15", offset: "2", multiplier: "3" };
  const stored = { device_id: 7, calibrations: { pm10 }, data_sending_configs: { pm10: "on" } as const };
  await receive("update_device_calibrations", stored);
  await press("Actions for PM10");
  await press("Edit");
  type("Offset", "5");
  const without = { device_id: 7, calibrations: {}, data_sending_configs: {} };
  await receive("update_device_calibrations", without);
  expect(entriesIn("[role=dialog]")).toEqual(["Parameter Name: PM10", "Offset: 5", "Multiplier: 3"]);
  await press("Save");
  await receive("update_device_calibrations", without);
  expect(lastSent()).toEqual({
    name: "save_device_calibrations",
    payload: {
      device_id: "7",
      calibrations: { pm10: { sen_id: "15", offset: "5", multiplier: "3" } },
      data_sending_configs: { pm10: "on" },
    },
  });
});

test("another sensor is calibrated from its first values on, and sent by the device", async () => {
  await open(DeviceCalibration, { device_id: "7" });
  const pm10 = { sen_id: "15", offset: "0", multiplier: "1" };
  const stored = { device_id: 7, calibrations: { pm10 }, data_sending_configs: { pm10: "off" } as const };
  await receive("update_device_calibrations", stored);
  await press("Add New");
  // The newest choice counts, with values of its own.
  await choose("Parameter Name", "PM1");
  type("Offset", "9");
  await choose("Parameter Name", "NO2");
  // PM10 is calibrated already.
  expect(offered().slice(0, 3)).toEqual(["PM1", "PM2.5", "NO"]);
  const before = lastSent();
  type("Sensitivity", "");
  screen.getByText("Please enter a valid number");
  await press("Save");
  expect(lastSent()).toBe(before);
  type("Sensitivity", "0.3");
  await press("Save");
  await receive("update_device_calibrations", stored);
  const no2 = {
    sen_id: "4",
    offset: "0",
    multiplier: "1",
    we_zero: "0",
    aux_zero: "0",
    sensitivity: "0.3",
  };
  expect(lastSent()).toEqual({
    name: "save_device_calibrations",
    payload: {
      device_id: "7",
      calibrations: { pm10, no2 },
      data_sending_configs: { pm10: "off", no2: "on" },
    },
  });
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
  expect(offered()).toEqual(["Configuration", "Command", "Calibration"]);
  const before = lastSent();
  type("Packet", '{"c":');
  await press("Send");
  expect(lastSent()).toBe(before);
  type("Packet", '{"c":1}');
  screen.getByText('{"type":"calibration","message":{"c":1},"message_id":"...number"}');
  await press("Communication");
  expect(address()).toBe("/");
  await press("Cancel");
  const device_id = "7";
  const queued = () => receive("device_message_queued_successfully");
  const told = "Message queued successfully";
  expect(await expectSecondTry("device_message_queue_updated", { messages }, queued, told, "Send")).toEqual({
    name: "send_custom_message_to_device",
    payload: { device_id, type: 2, message: '{"c":1}' },
  });
  expect(shown()["Packet"]).toBe("");
  // The next one is of the same type, until another is chosen.
  expect(chosenIn("Type")).toBe("Calibration");
  vi.mocked(openNotification).mockClear();
  const event = "delete_message_from_device_message_queue";
  for (const [answer, message] of [
    ["request_refused", { event, message: "Not in this state" }],
    ["device_message_deleted_successfully"],
  ] as const) {
    await press("Today, 14:30");
    expect(textsOf(".question-about").at(-1)).toBe('{"a":1}');
    await press("Delete");
    expect(lastSent()).toEqual({ name: event, payload: { device_id, message_id: 41 } });
    await receive(answer, message as never);
  }
  await receive("device_message_queue_updated", {
    messages: [{ ...messages[1]!, id: 43, message: '{"c":1}' }],
  });
  await receive("message_deleted_from_device_message_queue", { message_id: 41 });
  expect(textsOf("tbody code")).toEqual(['{"b":1}', '{"c":1}']);
  // What was deleted while the line was lost is in the queue no more.
  socket.drop();
  act(() => socket.connect());
  await receive("subscribe_to_devices_successful");
  const queue = ['{"c":1}', '{"d":1}'];
  await receive("device_message_queue_updated", {
    messages: queue.map((message, place) => ({ id: 43 + place, message, sent_at, received_at: 0 })),
  });
  // Another device's has been emptied.
  await receive("device_message_queue_cleared", { device_id: 8 });
  expect(textsOf("tbody code")).toEqual(queue);
  await press("Delete all");
  await press("Delete");
  expect(lastSent()).toEqual({ name: "clear_device_message_queue", payload: { device_id } });
  await receive("device_message_queue_cleared_successfully");
  await receive("device_message_queue_cleared", { device_id: 7 });
  expect(textsOf("tbody code")).toEqual([]);
  expect(vi.mocked(openNotification).mock.calls).toEqual([
    ["error", "Not in this state"],
    ["success", 'Message deleted successfully: {"a":1}'],
    ["success", "All Message deleted successfully"],
  ]);
});

test("a packet that was received today has its date tomorrow, also on a page that stays open", async () => {
  await open(DeviceCustomCommand, { device_id: "7" });
  await receive("subscribe_to_devices_successful");
  const received_at = Date.parse("2026-03-10T09:00:00Z") / 1000;
  const messages = [{ id: 41, message: "{}", sent_at: received_at - 60, received_at }];
  await receive("device_message_queue_updated", { messages });
  expect(textsOf("tbody tr")).toEqual(["1{}Today, 14:30"]);
  // Midnight in India.
  vi.setSystemTime(Date.parse("2026-03-10T18:30:10Z"));
  await act(() => vi.advanceTimersByTimeAsync(20_000));
  expect(textsOf("tbody tr")).toEqual(["1{}10 Mar 2026"]);
});

test.each([
  [
    { device_sync_status: "not_in_sync" },
    "Device not in sync",
    "Sync settings to device ?",
    "sync_settings_to_device",
  ],
  [
    { pending_messages_found: true },
    "Waiting for device to connect...",
    "Stop sync settings to device ?",
    "stop_syncing_settings_to_device",
  ],
])("a device that says %j reads '%s', and a press asks '%s'", async (status, text, question, name) => {
  await open(DeviceCalibration, { device_id: "7" });
  const inSync = {
    device_id: 7,
    connection_status: "online",
    device_sync_status: "in_sync",
    pending_messages_found: false,
  } as const;
  await receive("update_device_calibrations", inSync);
  await receive("update_device_calibrations", { ...inSync, device_id: 8, ...status });
  await receive("update_device_details", { device_id: 8, ...status });
  screen.getByText("In Sync");
  await receive("update_device_details", { device_id: 7, ...status });
  // It tells nothing of the settings.
  await receive("update_device_details", { device_id: 7, connection_status: "offline" });
  screen.getByTitle("offline");
  await press(text);
  screen.getAllByText(question);
  expect(textsOf(".question-about").at(-1)).toBe("KQ7");
  await press("Ok");
  expect(lastSent()).toEqual({ name, payload: { device_id: "7" } });
  expect(openNotification).not.toHaveBeenCalled();
  await receive("request_refused", { event: name as never, message: "Not in this state" });
  socket.drop();
  await press(text);
  await press("Ok");
  expect(vi.mocked(openNotification).mock.calls).toEqual([
    ["error", "Not in this state"],
    ["error", NOT_SENT],
  ]);
  // What has changed meanwhile is told with what is stored.
  await shakeHands();
  await receive("update_device_calibrations", inSync);
  screen.getByText("In Sync");
  screen.getByTitle("online");
});

test("a tab whose device stays silent says so, asks again, and shows why it is refused", async () => {
  await open(DeviceCommunication, { device_id: "7" });
  await act(() => vi.advanceTimersByTimeAsync(20_000));
  screen.getByText("Unable to load data!");
  socket = new FakeSocket();
  await press("Try again");
  expect(screen.queryByText("Unable to load data!")).toBeNull();
  act(() => socket.connect());
  await receive("dashboard_successfully_connected");
  const event = "get_device_configurations";
  expect(socket.sent).toContainEqual({ name: event, payload: { device_id: "7" } });
  await receive("request_refused", { event, message: "Not your device" });
  screen.getByText("Not your device");
  cleanup();
  await open(DeviceCommunication, { device_id: "KQ7" });
  screen.getByText("Invalid Device");
});

test("an interval that is no number isn't sent to a device, and nothing typed is lost unasked", async () => {
  await open(DeviceCommunication, { device_id: "7" });
  await receive("update_device_configurations", { device_id: 7, configurations: { fs_port: 7100 } });
  const mayBeSaved = () => !screen.getByText("Save").closest("button")!.disabled;
  const states = [mayBeSaved()];
  type("First Server Port", "7200");
  type("Data Sampling Interval", "5 min");
  screen.getByText("Enter a number from 0 on");
  states.push(mayBeSaved());
  type("Data Sampling Interval", "300");
  states.push(mayBeSaved());
  expect(states).toEqual([false, false, true]);
  // The time in which a device has to answer ends, but it has answered.
  await act(() => vi.advanceTimersByTimeAsync(60_000));
  expect(shown()["First Server Port"]).toBe("7200");
  // Nor by a connection that was lost: what others have saved since stands around it.
  socket.drop();
  socket.sent.length = 0;
  await shakeHands();
  expect(socket.sent).toContainEqual({ name: "get_device_configurations", payload: { device_id: "7" } });
  const now = { fs_port: 7100, fs_ip: "198.51.100.9" };
  await receive("update_device_configurations", { device_id: 7, configurations: now });
  expect(shown()).toMatchObject({ "First Server IP": "198.51.100.9", "First Server Port": "7200" });
  expect(openNotification).not.toHaveBeenCalled();
  await press("Calibration");
  expect(address()).toBe("/");
  await press("Ok");
  expect(address()).toBe("/iot-platform/devices/assigned/7/calibration?type_id=11");
});

test.each<[tab: string, ComponentType<DevicePageProps>, name: keyof ReceivedFromDevices, stored: object]>([
  [
    "its settings",
    DeviceCommunication,
    "update_device_configurations",
    { configurations: { fs_port: 7100 } },
  ],
  [
    "its calibrations",
    DeviceCalibration,
    "update_device_calibrations",
    { calibrations: { pm10: { sen_id: "15", offset: "0", multiplier: "1" } } },
  ],
  [
    "its packets",
    DeviceCustomCommand,
    "device_message_queue_updated",
    { messages: [1, 2].map((id) => ({ id, message: "{}", sent_at: 1, received_at: 0 })) },
  ],
  ["its place", DeviceConfiguration, "update_device_details", place],
])("who may only view a device reads %s, and changes nothing", async (_, Tab, name, stored) => {
  const getViewAccess: DevicePageProps["getViewAccess"] = (keys = []) =>
    keys.includes("DeviceManagement:View");
  await open(Tab, { device_id: "7", station_id: "9" }, { getViewAccess });
  await receive("subscribe_to_devices_successful");
  await receive(name, { device_id: 7, device_sync_status: "not_in_sync", ...stored } as never);
  // Else the service would tell nothing of what others change.
  const followed = socket.sent.flatMap(({ name: sent, payload }) =>
    sent === "subscribe_to_devices" ? (payload as { device_ids: unknown[] }).device_ids.map(Number) : [],
  );
  expect(followed).toEqual([7]);
  screen.getByText("You may view this device, but not change it.");
  const control = ":is(button, input, textarea):enabled:not([readonly], .ant-tabs-nav-more)";
  expect(textsOf(`.device-tab ${control}`)).toEqual([]);
});

test.each<[string, ComponentType<DevicePageProps>, Partial<DevicePageProps>]>([
  ["view devices", DeviceCommunication, { getViewAccess: () => false }],
  ["send commands", DeviceCustomCommand, { enabled_features: [] }],
])("who may not %s gets no tab for it by the address", async (_, Tab, facts) => {
  await open(Tab, { device_id: "7" }, facts);
  screen.getByText("Access Denied");
  expect(socket.sent).toEqual([]);
});
