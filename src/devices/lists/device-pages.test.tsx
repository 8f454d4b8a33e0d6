import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { requestPlatformApi, type RequestRecord } from "@/data/requests/services";
import { FakeSocket } from "@/data/socket/fake-socket";
import { choose, press as pressOne, type } from "@/kit/fake-user";
import type { Assignment, DevicePageProps } from "../shared/paths";
import { AssignedDevice, UnassignedDevice } from "./device-pages";

let socket: FakeSocket;
vi.mock("@/data/socket", async (original) => ({
  ...(await original<object>()),
  openNamespaceSocket: () => socket,
}));
vi.mock("@/data/requests/services", async (original) => ({
  ...(await original<object>()),
  requestPlatformApi: vi.fn(),
}));

/** Stands in for somebody's file. */
const sheet = {
  name: "Devices.xlsx",
  records: ["KQ81", "KQ82"].map((serial, place) => ({
    row: place + 2,
    cells: { "Device serial no": serial, "Device type": "Gateway 4G", Description: "Spare" },
  })),
};
vi.mock("@/kit/files/SpreadsheetPicker", () => ({
  SpreadsheetPicker: ({ onPick }: { onPick(picked: typeof sheet): void }) => (
    <button onClick={() => onPick(sheet)}>Pick a file</button>
  ),
}));

const NOW = Date.parse("2026-03-10T10:00:00Z") / 1000;

/** As the platform sends it: some services write numbers as texts, and null for what is empty. */
const reply = {
  status: "success",
  devices: [
    {
      id: 71,
      qr_code: "KQ71",
      type_id: 11,
      name: ["Boiler", "Pump", "Fan"],
      client_id: 30,
      application_id: 16,
      vendor_id: 5,
      vendor_name: "Northgate Rentals",
      created_at: NOW - 90 * 86_400,
      status_code: 1,
      last_data_receive_time: NOW - 60,
      online_percentage: 97.6,
      device_modem_type: "gprs",
      device_sim_slot: 2,
      device_signal_strength: 21,
      device_power_status: false,
      device_battery_percent: 87.5,
      device_charging_status: true,
      firmware_version: "2.1.0",
      sim_details: [{ sim_slot: 2, serial_no: "8991", operator: "Airline" }],
      is_editable: true,
    },
    {
      id: "72",
      qr_code: "KT72",
      type_id: "17",
      name: null,
      client_id: null,
      application_id: "18",
      vendor_id: "6",
      vendor_name: "Westgate",
      created_at: null,
      status_code: "7",
      last_data_receive_time: null,
      firmware_version: "1.0.0",
      description: "Spare",
      device_auth_token: "s3cret",
      device_auth_protocols: {
        MQTT: { is_default: 0, domain: "mqtt.example", ip: "203.0.113.1", port: 1883 },
        TCP: { is_default: 1, domain: "tcp.example", ip: "203.0.113.2", port: 7100, auth_packet: "#KT72" },
      },
      is_editable: true,
    },
  ],
  device_types: [
    {
      id: 11,
      name: "Gateway 4G",
      sl_prefix: "KQ",
    },
    {
      id: 17,
      name: "Third Party",
      firmwares: [
        { id: 3, version: "1.0.1", is_release: 1 },
        { id: 4, version: "1.0.2", is_release: 1 },
      ],
    },
  ],
  clients: [{ id: 30, name: "Millbrook Hospitals" }],
  customers: [
    { id: 30, name: "Millbrook Hospitals", vendor_id: 5, applications: [16, 18], status: "active" },
    { id: 32, name: "Closed Mill", vendor_id: 5, applications: [16], status: "inactive" },
  ],
  applications: [
    { id: 16, name: "Generators" },
    { id: 18, name: "Energy" },
  ],
  firmwares: [
    { id: 1, device_type_id: 11, version: "2.0.0" },
    { id: 2, device_type_id: 11, version: "2.1.0" },
    { id: 4, device_type_id: 17, version: "1.0.2" },
  ],
  release_log: { features: ["Wakes up faster"] },
};

const sent: [path: string, body: unknown][] = [];
const writes = () => sent.filter(([, body]) => body !== undefined);

beforeEach(() => {
  vi.useFakeTimers({ now: NOW * 1000 });
  socket = new FakeSocket();
  sent.length = 0;
  vi.mocked(requestPlatformApi).mockImplementation(async ({ url, body }: RequestRecord) => {
    sent.push([url, body && JSON.parse(body)]);
    return structuredClone(reply);
  });
});
afterEach(() => {
  cleanup();
  vi.restoreAllMocks();
  vi.useRealTimers();
});

const location = { pathname: "/devices/assigned", search: "" };
const partner = {
  client_id: 5,
  application_id: 17,
  location,
  history: { location, name() {}, push() {}, replace() {}, returnTo() {} },
  match: { params: {} },
  enabled_features: ["DeviceManagement:DeviceManagement", "FirmwareManagement:FirmwareManagement"],
  getViewAccess: () => true,
} as unknown as DevicePageProps;
const owner = { ...partner, client_id: 1, application_id: 12 };
const customer = { ...partner, client_id: 30, application_id: 16 };
const ofCustomer = { is_application_filter: true, customer_id: 30 };
const applications = (value: number) => ({ application_select_list: [{ value, name: "Chosen" }] });

/** A drawer slides in before it holds its form. */
async function settle() {
  for (let step = 0; step < 2; step++) await act(() => vi.advanceTimersByTimeAsync(600));
}
async function open(page: DevicePageProps, assignment: Assignment) {
  const Page = assignment === "assigned" ? AssignedDevice : UnassignedDevice;
  render(
    <MemoryRouter>
      <Page {...page} />
    </MemoryRouter>,
  );
  await settle();
}

/** What a cell says, also by its icons. */
function saidBy(node: Node): string {
  if (!(node instanceof Element)) return node.textContent ?? "";
  if (node.getAttribute("role") === "switch") return `Active: ${node.getAttribute("aria-checked")}`;
  if (node.getAttribute("aria-hidden")) return "";
  const label = node.getAttribute("title") ?? node.getAttribute("aria-label");
  if (label && !node.textContent) return label;
  return [...node.childNodes].map(saidBy).filter(Boolean).join(" ");
}
const cellsOf = (serial: string) =>
  [...screen.getByText(serial).closest("tr")!.children].slice(1).map(saidBy);

const device = "KQ71 Gateway 4G Online 10 Mar 2026, 15:29";
const created = "10 Dec 2025, 15:30";
const firmware = "2.1.0 Up to date";
const things = "Boiler, +2 more";
const holder = "Millbrook Hospitals Northgate Rentals Generators";
const connection = [
  "Strength: 21 (Excellent) GPRS Sim  2",
  "Power Status: Off (87.50%) Charging",
  "NA\nSIM2 : 8991 (Airline)",
];
const links = "Debug Configure Device";
const allLinks = "Debug Raw log Configure Device Custom Command";

it.each<[string, DevicePageProps, Assignment, asked: string, cells: string[]]>([
  [
    "the platform's staff",
    owner,
    "assigned",
    "/devices/vendors/1/list?assignment=assigned&account_type=production",
    [device, created, firmware, things, holder, ...connection, "98", allLinks, "Active: true"],
  ],
  [
    "a partner",
    partner,
    "assigned",
    "/devices/vendors/5/list?assignment=assigned",
    [device, created, firmware, things, holder, ...connection, links],
  ],
  [
    "a partner, of what it has in stock",
    partner,
    "unassigned",
    "/devices/vendors/5/list?assignment=unassigned",
    [device, created, firmware, ...connection, links],
  ],
  [
    "a partner, of a customer's application",
    { ...partner, ...ofCustomer, ...applications(16) },
    "assigned",
    "/clients/30/applications/16/devices/list",
    [device, created, "2.1.0", things, ...connection, links],
  ],
  [
    "a partner, of what a partner of its own hands out",
    { ...partner, ...ofCustomer, ...applications(17) },
    "assigned",
    "/devices/vendors/30/list?assignment=assigned",
    [device, created, "2.1.0", things, ...connection, links],
  ],
  [
    "a customer",
    customer,
    "assigned",
    "/clients/30/applications/16/devices/list",
    [device, created, firmware, things, "98", ...connection, links, "Active: true"],
  ],
])("%s reads what is known of a device", async (_, page, assignment, asked, cells) => {
  await open(page, assignment);
  expect(sent.map(([path]) => path)).toContain(asked);
  expect(cellsOf("KQ71")).toEqual(cells);
});

it("a blocked device that never sent anything shows no figures", async () => {
  await open(owner, "assigned");
  expect(cellsOf("KT72")).toEqual([
    "KT72 Third Party  Connect Never Never",
    "-",
    "1.0.0 Update Firmware",
    "-",
    "- Westgate Energy",
    "",
    "Last Reported Status: Unknown",
    "NA",
    "-",
    "Debug Raw log Custom Command",
    "Active: false",
  ]);
});

it("a phone tells of a device what the table does", async () => {
  vi.spyOn(window, "innerWidth", "get").mockReturnValue(390);
  await open(partner, "assigned");
  const card = screen.getByText("KQ71").closest("article")!;
  expect(saidBy(card)).toBe("KQ71 Online 10 Mar 2026, 15:29 Gateway 4G");
  await press("KQ71");
  const facts = document.querySelectorAll("#assign_unassign_device_details dl > *");
  expect([...facts].map(saidBy)).toEqual([
    "Firmware 2.1.0",
    "Device Type Gateway 4G",
    "Assigned to customer Millbrook Hospitals Northgate Rentals Un-assign",
    "Linked to Thing Boiler, +2 more",
    "Network status Strength: 21 (Excellent) GPRS Sim  2 Strength: 21 (Excellent)",
    "Power Status Power Status: Off Power Status: Off (87.50%) Charging",
    "SIM NA\n,SIM2 : 8991 (Airline) NA\nSIM2 : 8991 (Airline)",
  ]);
});

it("the newest devices come first, until the list is sorted by a column", async () => {
  const devices = [
    { id: 1, qr_code: "A2", created_at: 1, name: ["Fan"], client_id: 32 },
    { id: 2, qr_code: "A10", created_at: 3, name: ["Pump"], client_id: 31 },
    { id: 3, qr_code: "B1", created_at: 2, name: ["Boiler"], client_id: 30 },
  ];
  const clients = ["Cold", "Dairy", "Mill"].map((name, place) => ({ id: 30 + place, name }));
  vi.mocked(requestPlatformApi).mockResolvedValue({ ...reply, devices, clients });
  await open(partner, "assigned");
  const serials = () => screen.getAllByText(/^[AB]\d+$/).map(({ textContent }) => textContent);
  const orders = [serials().join(" ")];
  for (const column of ["Device Serial ID", "Created Date", "Things", "Customer Name"]) {
    await press(column);
    orders.push(serials().join(" "));
  }
  expect(orders).toEqual(["A10 B1 A2", "A2 A10 B1", "A2 B1 A10", "B1 A2 A10", "B1 A10 A2"]);
});

async function press(...names: string[]) {
  for (const name of names) {
    await pressOne(name);
    await settle();
  }
}

it("a gateway of another make is told how to reach the platform", async () => {
  await open(partner, "assigned");
  await press("Connect");
  expect([...document.querySelectorAll(".device-connection-line")].map(saidBy)).toEqual([
    "Device Type :  Third Party",
    "Serial Id :  KT72",
    "Key :  s3cret  Copy",
    "Domain : tcp.example  Copy",
    "IP :  203.0.113.2  Copy",
    "Port :  7100  Copy",
    "Authentication Packet : #KT72  Copy",
  ]);
});

const bothTicked = ["Select KQ71", "Select KT72"];
const unassigned = [
  { id: 71, customer_id: 30, serial_no: "KQ71" },
  // It lies in a partner's stock.
  { id: 72, customer_id: 6, serial_no: "KT72" },
];
it.each<[Assignment, steps: string[], path: string, body: object, told: string]>([
  [
    "assigned",
    [...bothTicked, "Un-assign", "Ok"],
    "unassign",
    { devices: unassigned, client_id: 5 },
    "Device/s unassigned successfully: KQ71, KT72",
  ],
  [
    "assigned",
    [...bothTicked, "Update Status", "Block", "Ok"],
    "status",
    { is_blocked: true, device_ids: [71, 72], client_id: 5 },
    "Device/s status updated successfully: KQ71, KT72",
  ],
  [
    "assigned",
    ["KT72 is active", "Active"],
    "status",
    { is_blocked: false, device_ids: [72], client_id: 5 },
    "Device/s status updated successfully: KT72",
  ],
  [
    "unassigned",
    [...bothTicked, "Delete", "Yes"],
    "delete",
    { device_ids: [71, 72], client_id: 5 },
    "Device/s deleted successfully: KQ71, KT72",
  ],
])("the %s devices are changed by %j", async (assignment, steps, path, body, told) => {
  const enabled_features = [...partner.enabled_features, "DeviceManagement:DeviceDeactivate" as const];
  await open({ ...partner, enabled_features }, assignment);
  await press(...steps);
  screen.getByText(told);
  expect(writes()).toEqual([[`/devices/vendors/5/${path}`, body]]);
});

it("the ticked devices go to the chosen customer and application", async () => {
  await open(partner, "unassigned");
  await press("Select KQ71", "Select KT72", "Assign To Customer", "Remove KT72");
  fireEvent.mouseDown(screen.getByLabelText("Customer *"));
  expect(screen.queryByTitle("Closed Mill")).toBeNull();
  await choose("Customer *", "Millbrook Hospitals");
  await choose("Application *", "Energy");
  await press("Convert devices to things", "Assign");
  expect(writes()).toEqual([
    [
      "/devices/vendors/5/assign",
      {
        device_ids: [{ id: 71, serial_no: "KQ71" }],
        customer_id: 30,
        application_id: 18,
        device_vendor_id: 5,
        convert_device_to_things: true,
      },
    ],
  ]);
});

it("devices are added one by one, or those of a sheet together", async () => {
  await open(partner, "unassigned");
  await press("Add Device");
  await choose("Device type *", "Gateway 4G");
  type("Device serial no *", "80");
  type("Description", "Shelf 4");
  await press("Submit", "Bulk Add", "Pick a file", "Add Devices");
  const device_type = "Gateway 4G";
  const spare = { device_type, description: "Spare" };
  const added = [
    [{ serial_no: "KQ80", device_type, description: "Shelf 4" }],
    [
      { serial_no: "KQ81", ...spare },
      { serial_no: "KQ82", ...spare },
    ],
  ];
  expect(writes()).toEqual(added.map((devices) => ["/devices/vendors/5/add", { devices, client_id: 5 }]));
});

it("an edit has an address of its own, and sends the device's type, serial and description", async () => {
  const push = vi.fn<(path: string) => void>();
  await open({ ...partner, history: { ...partner.history, push } }, "unassigned");
  await press("Select KT72", "Edit");
  const [[pathname]] = push.mock.calls as [[string]];
  expect(pathname).toBe("/iot-platform/devices/unassigned/72/edit");
  cleanup();

  const match = { ...partner.match, params: { device_id: "72" } };
  await open({ ...partner, match, location: { ...location, pathname, hash: "" } }, "unassigned");
  // The form waits for the list.
  await settle();
  type("Description", "Shelf 4");
  await press("Submit");
  expect(writes()).toEqual([
    [
      "/vendors/vendors/5/devices/72/edit",
      { serial_no: "KT72", device_type: "Third Party", description: "Shelf 4" },
    ],
  ]);
});

it("a SIM card is changed in its slot", async () => {
  await open(partner, "assigned");
  await press("SIM details of KQ71");
  const [first, second] = screen.getAllByLabelText<HTMLInputElement>("Serial No.");
  expect([first!.value, second!.value]).toEqual(["", "8991"]);
  fireEvent.change(screen.getAllByLabelText("Operator")[1]!, { target: { value: "Skynet" } });
  await press("Save");
  screen.getByText("Sim Details Updated Successfully: KQ71");
  expect(writes()).toEqual([
    [
      "/clients/5/devices/71/sim-details/edit",
      { sim_details: [{ sim_slot: 2, serial_no: "8991", operator: "Skynet" }] },
    ],
  ]);
});

it("a firmware that fits is sent to the device", async () => {
  await open(partner, "assigned");
  await press("Update firmware of KT72");
  expect(sent.at(-1)![0]).toBe("/devices/customers/5/firmwares/list?application=18");
  await choose("Firmware Version* :", "1.0.1");
  await settle();
  screen.getByText("Wakes up faster");
  socket.connect();
  await press("Update");
  expect(socket.sent.at(-1)).toEqual({
    name: "update_device_firmware",
    payload: { firmware_id: 3, device_ids: [72] },
  });
});
