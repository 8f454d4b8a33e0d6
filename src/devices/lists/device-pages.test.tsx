import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import type { AccessKey } from "@/data/access";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { requestPlatformApi, type RequestRecord } from "@/data/requests/services";
import { FakeSocket } from "@/data/socket/fake-socket";
import { LIST_RENEWAL } from "@/data/time";
import { openNotification } from "@/kit/feedback/open-notification";
import { choose, chosenIn, isDialogOpen, press as pressOne, textsOf, type } from "@/kit/fake-user";
import type { Assignment, DevicePageProps } from "../shared/paths";
// A link may lead to it, and its code would come late.
import "./DebugOfDevice";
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
vi.mock("@/kit/feedback/open-notification", () => ({ openNotification: vi.fn() }));
const notices = () => vi.mocked(openNotification).mock.calls;

/** Stand in for somebody's files. */
const sheetOf = (name: string, ...rows: [serial: string, type: string][]) => ({
  name,
  records: rows.map(([serial, type], place) => ({
    row: place + 2,
    cells: { "Device serial no": serial, "Device type": type, Description: "Spare" },
  })),
});
const sheets = [
  sheetOf("Empty.xlsx"),
  sheetOf("Old.xlsx", ["KQ80", "Gateway 4G"]),
  sheetOf("Faulty.xlsx", ["KQ81", "Gateway 4G"], ["KQ82", ""]),
  sheetOf("Devices.xlsx", ["KQ81", "Gateway 4G"], ["KQ82", "Gateway 4G"]),
];
let sample: { load(): Promise<unknown> };
interface PickerProps {
  fileName?: string;
  onPick(picked?: object): void;
  sample: typeof sample;
}
vi.mock("@/kit/files/spreadsheet", () => ({ spreadsheetFile: (rows: string[][]) => rows }));
vi.mock("@/kit/files/SpreadsheetPicker", () => ({
  SpreadsheetPicker({ onPick, fileName, ...props }: PickerProps) {
    sample = props.sample;
    const pick = (sheet: object) => {
      // While a file is read, the former one is gone.
      onPick(undefined);
      onPick(sheet);
    };
    return (
      <>
        <output>{fileName}</output>
        {sheets.map((sheet) => (
          <button key={sheet.name} onClick={() => pick(sheet)}>
            {sheet.name}
          </button>
        ))}
      </>
    );
  },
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
      apps: [16, 18],
      firmwares: [
        { id: 3, version: "1.0.1", is_release: 1 },
        { id: 4, version: "1.0.2", is_release: 1 },
        { id: 5, version: "1.1.0", is_release: 0, build_no: 8 },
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
/** What the platform says to a change. */
let refusal: object | undefined;
/** In place of some of the reply. */
let others: object;
/** The network goes with the second change. */
let isLostAfterwards: boolean;

Element.prototype.scrollIntoView = () => {};
beforeEach(() => {
  vi.useFakeTimers({ now: NOW * 1000 });
  socket = new FakeSocket();
  sent.length = 0;
  refusal = undefined;
  others = {};
  isLostAfterwards = false;
  vi.mocked(openNotification).mockClear();
  vi.mocked(requestPlatformApi).mockImplementation(async ({ url, body }: RequestRecord) => {
    sent.push([url, body && JSON.parse(body)]);
    const [, accepted] = writes();
    if (!body && isLostAfterwards && accepted) throw new RequestFailure("failed", "No network");
    return structuredClone((body && refusal) || { ...reply, ...others });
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
const partnerWithAll: DevicePageProps = {
  ...partner,
  enabled_features: [...partner.enabled_features, "DeviceManagement:DeviceDeactivate"],
};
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

/** What a device's row says below each title. */
function rowOf(serial: string) {
  const cells = screen.getByText(serial).closest("tr")!.children;
  return Object.fromEntries(
    textsOf(".ant-table-thead th").flatMap((title, column) =>
      title ? [[title, saidBy(cells[column]!)]] : [],
    ),
  );
}

it("the platform's staff read in its row all that is known of a device", async () => {
  await open(owner, "assigned");
  const inProduction = "/devices/vendors/1/list?assignment=assigned&account_type=production";
  expect(sent.map(([path]) => path)).toContain(inProduction);
  expect(rowOf("KQ71")).toEqual({
    "Device Serial ID": "KQ71 Gateway 4G Online 10 Mar 2026, 15:29",
    "Created Date": "10 Dec 2025, 15:30",
    Firmware: "2.1.0 Up to date",
    Things: "Boiler, +2 more",
    "Customer Name": "Millbrook Hospitals Northgate Rentals Generators",
    "Network Status": "Strength: 21 (Excellent) GPRS Sim  2",
    "Power Status": "Power Status: Off (87.50%) Charging",
    SIM: "NA\nSIM2 : 8991 (Airline)",
    "Online Percentage": "98",
    "Debug & Configure": "Debug Raw log Configure Device Custom Command",
    "Device Status": "Active: true",
  });
  // It is blocked, and has never sent anything.
  expect(rowOf("KT72")).toEqual({
    "Device Serial ID": "KT72 Third Party  Connect Never Never",
    "Created Date": "-",
    Firmware: "1.0.0 Update Firmware",
    Things: "-",
    "Customer Name": "- Westgate Energy",
    "Network Status": "",
    "Power Status": "Last Reported Status: Unknown",
    SIM: "NA",
    "Online Percentage": "-",
    "Debug & Configure": "Debug Raw log Custom Command",
    "Device Status": "Active: false",
  });
});

const marked = ["2.1.0 Up to date", "1.0.0 Update Firmware"] as const;
const unmarked = ["2.1.0", "1.0.0"] as const;
it.each<
  [string, DevicePageProps, Assignment, asked: string, firmware: readonly [string, string], links: string]
>([
  ["a partner", partner, "assigned", "/devices/vendors/5/list?assignment=assigned", marked, "Debug"],
  [
    "a partner, of what it has in stock",
    partner,
    "unassigned",
    "/devices/vendors/5/list?assignment=unassigned",
    marked,
    "Debug",
  ],
  [
    "a partner, of a customer's application",
    { ...partner, ...ofCustomer, ...applications(16) },
    "assigned",
    "/clients/30/applications/16/devices/list",
    unmarked,
    "Debug",
  ],
  [
    "a partner, of what a partner of its own hands out",
    { ...partner, ...ofCustomer, ...applications(17) },
    "assigned",
    "/devices/vendors/30/list?assignment=assigned",
    unmarked,
    "Debug",
  ],
  [
    "a customer",
    customer,
    "assigned",
    "/clients/30/applications/16/devices/list",
    marked,
    "Debug & Configure",
  ],
])(
  "%s reads of each device its firmware, and has the links that lead on",
  async (_, page, assignment, asked, [newest, old], links) => {
    await open(page, assignment);
    // The customers are those of whoever looks.
    const customers = `/clients/${page.client_id}/customers/list`;
    expect(sent.map(([path]) => path).toSorted()).toEqual([asked, customers].toSorted());
    expect(rowOf("KQ71")).toMatchObject({ Firmware: newest, [links]: "Debug Configure Device" });
    expect(rowOf("KT72")).toMatchObject({ Firmware: old, [links]: "Debug" });
  },
);

it("a partner that sees only the outline of its devices reads whose each is, and whether it is in use", async () => {
  await open({ ...partner, client_id: 392 }, "assigned");
  expect(rowOf("KQ71")).toEqual({
    "Device QR": "KQ71 Gateway 4G",
    "Customer Name": "Millbrook Hospitals",
    Status: "Online 10 Mar 2026, 15:29",
    "Device Status": "Active",
    Description: "",
  });
  expect(rowOf("KT72")).toMatchObject({
    "Customer Name": "-",
    Status: "Never Never",
    "Device Status": "Blocked",
    Description: "Spare",
  });
});

it.each<[Assignment, whose: string, customers: string]>([
  ["assigned", "all customers, whoever they work for", "/clients/1/customers/list"],
  ["unassigned", "those of the partner whose stock it is", "/clients/5/customers/list"],
])("to the platform's staff the customers of %s devices are %s", async (assignment, _, customers) => {
  await open({ ...owner, client_id: 5 }, assignment);
  expect(sent.map(([path]) => path).filter((path) => path.includes("/customers/"))).toEqual([customers]);
});

it("what a device reports meanwhile is read in its row at once", async () => {
  await open(owner, "assigned");
  act(() => socket.connect());
  for (const answer of ["dashboard_successfully_connected", "unsubscribe_from_devices_successful"])
    await act(async () => socket.receive(answer));
  expect(socket.sent.at(-1)).toEqual({ name: "subscribe_to_devices", payload: { device_ids: [71, 72] } });
  const before = rowOf("KQ71");
  await act(async () =>
    socket.receive("update_location_details_in_dashboard", {
      device_id: "72",
      status_code: "1",
      last_data_receive_time: String(NOW),
      firmware_version: "1.0.2",
      device_modem_type: "wifi",
      device_sim_slot: 2,
      device_signal_strength: "21",
      device_power_status: true,
      online_percentage: "0",
      name: ["Fan", "Pump"],
    }),
  );
  expect(rowOf("KT72")).toMatchObject({
    "Device Serial ID": "KT72 Third Party  Connect Online 10 Mar 2026, 15:30",
    Firmware: "1.0.2 Up to date",
    Things: "Fan, +1 more",
    "Network Status": "Strength: 21 (Excellent) Wi-Fi",
    "Power Status": "Power Status: On",
    "Online Percentage": "0",
    "Device Status": "Active: true",
  });
  expect(rowOf("KQ71")).toEqual(before);
  // Others come into sight.
  type(/^Search/, "kt");
  await act(async () => socket.receive("unsubscribe_from_devices_successful"));
  expect(socket.sent.at(-1)).toEqual({ name: "subscribe_to_devices", payload: { device_ids: [72] } });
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
  await press("Boiler, +2 more");
  screen.getByText("Pump, Fan");
  await press("Un-assign");
  expect(textsOf(".ant-modal-confirm-title")).toEqual([
    "Do you want to Un-assign the device KQ71 to the customer Millbrook Hospitals ?",
  ]);
  others = { devices: reply.devices.slice(1) };
  await press("Yes,Sure");
  expect(writes()).toEqual([["/devices/vendors/5/unassign", { devices: [unassigned[0]], client_id: 5 }]]);
  // Its details have left with it.
  expect(isDrawerOpen()).toBe(false);
  await press("KT72");
  expect(isDrawerOpen()).toBe(true);
  await press("Close");
  expect(document.querySelector("#assign_unassign_device_details dl")).toBeNull();
});

it.each([
  ["a customer", customer],
  ["the platform's staff", owner],
])("on a phone %s can update an old firmware", async (_, page) => {
  vi.spyOn(window, "innerWidth", "get").mockReturnValue(390);
  await open(page, "assigned");
  await press("KT72");
  expect(saidBy(document.querySelector("#assign_unassign_device_details dl > *")!)).toBe(
    "Firmware 1.0.0 Update Firmware",
  );
});

it.each([
  ["online", "a minute", 60, 1, "10 Mar 2026, 15:29"],
  ["offline", "a day", 86_400, 3, "09 Mar 2026, 15:30"],
])(
  "on a phone a device is %s %s after its last data, and who may only view devices can't un-assign it",
  async (state, _, silence, status_code, time) => {
    vi.spyOn(window, "innerWidth", "get").mockReturnValue(390);
    others = { devices: [{ ...reply.devices[0], status_code, last_data_receive_time: NOW - silence }] };
    const getViewAccess: DevicePageProps["getViewAccess"] = (keys = []) =>
      keys.includes("DeviceManagement:View");
    await open({ ...partner, getViewAccess }, "assigned");
    const card = saidBy(screen.getByText("KQ71").closest("article")!);
    expect(card.toLowerCase()).toBe(`kq71 ${state} ${time} gateway 4g`.toLowerCase());
    await press("KQ71");
    const title = document.querySelector("[role=dialog] .ant-drawer-title")!;
    expect(title.textContent).toBe(`KQ71 Last data received: ${time}`);
    expect(title.querySelector(".device-dot")!.classList).toContain(state);
    expect(screen.getByText("Un-assign").closest("button")!.disabled).toBe(true);
    // What it sends meanwhile is read there at once.
    const sentNow = { device_id: "71", status_code: 1, last_data_receive_time: NOW };
    await act(async () => socket.receive("update_location_details_in_dashboard", sentNow));
    expect(title.textContent).toBe("KQ71 Last data received: 10 Mar 2026, 15:30");
    expect(title.querySelector(".device-dot")!.classList).toContain("online");
  },
);

it("a phone assigns a device of the stock from its card", async () => {
  vi.spyOn(window, "innerWidth", "get").mockReturnValue(390);
  await open(partner, "unassigned");
  // The stock can be narrowed there, too.
  await press("Filters");
  screen.getByLabelText("Device Type");
  await press("Done", "KT72");
  const facts = document.querySelectorAll("#assign_unassign_device_details dl > *");
  expect([...facts].map(saidBy)).toEqual([
    "Firmware 1.0.0",
    "Device Type Third Party",
    "Assigned to customer NA Westgate Assign Now",
    "Network status -",
    "Power Status Last Reported Status: Unknown Last Reported Status: Unknown",
    "SIM NA NA",
  ]);
  await press("Assign Now");
  await choose("Customer *", "Millbrook Hospitals");
  await choose("Application *", "Energy");
  await press("Assign");
  const assignment = { customer_id: 30, application_id: 18, device_vendor_id: 5 };
  expect(writes()).toEqual([
    [
      "/devices/vendors/5/assign",
      { device_ids: [{ id: 72, serial_no: "KT72" }], ...assignment, convert_device_to_things: false },
    ],
  ]);
});

it("a phone adds devices, and assigns those that are picked, from the list's round button", async () => {
  vi.spyOn(window, "innerWidth", "get").mockReturnValue(390);
  await open(partner, "unassigned");
  const titles = [];
  for (const way of ["Add Device", "Bulk Add", "Assign Device"]) {
    await press("Add", way);
    titles.push(textsOf(".ant-drawer-title").at(-1));
    if (way === "Assign Device") break;
    await press("Cancel");
    expect(isDrawerOpen()).toBe(false);
  }
  expect(titles).toEqual(["Add New Device", "Bulk Add", "Assign To Customer"]);
  // None is picked yet.
  expect(screen.getByText("Assign").closest("button")!.disabled).toBe(true);
  await choose("Select Devices", "KT72");
  await choose("Customer *", "Millbrook Hospitals");
  await choose("Application *", "Generators");
  await press("Assign");
  expect(writes()).toMatchObject([
    ["/devices/vendors/5/assign", { device_ids: [{ id: 72, serial_no: "KT72" }], application_id: 16 }],
  ]);
  cleanup();
  const getViewAccess: DevicePageProps["getViewAccess"] = (keys = []) =>
    keys.includes("DeviceManagement:Delete");
  // Also where there is none yet.
  others = { devices: [] };
  await open({ ...partner, getViewAccess }, "unassigned");
  expect(textsOf(".device-list .kelvra-all-pages-no-data")).toEqual([
    "No Devices! Please add your devices here.",
  ]);
  await press("Add");
  screen.getByText("Bulk Add");
  expect(screen.queryByText("Assign Device")).toBeNull();
});

it("the newest devices come first, until the list is sorted by a column", async () => {
  const devices = [
    { id: 1, qr_code: "A2", created_at: 1, name: ["Fan"], client_id: 32, vendor_id: 5, vendor_name: "Ours" },
    {
      id: 2,
      qr_code: "A10",
      created_at: 3,
      name: ["Pump"],
      client_id: 31,
      vendor_id: 1,
      vendor_name: "Ours",
    },
    {
      id: 3,
      qr_code: "B1",
      created_at: 2,
      name: ["Boiler"],
      client_id: 30,
      vendor_id: 30,
      vendor_name: "Ours",
    },
  ];
  const clients = ["Cold", "Dairy", "Mill"].map((name, place) => ({ id: 30 + place, name }));
  others = { devices, clients };
  await open(partner, "assigned");
  const serials = () => screen.getAllByText(/^[AB]\d+$/).map(({ textContent }) => textContent);
  // Neither the platform nor a customer is a partner between the two.
  expect(["A2", "A10", "B1"].map((serial) => rowOf(serial)["Customer Name"])).toEqual([
    "Mill Ours -",
    "Dairy -",
    "Cold -",
  ]);
  const orders = [serials().join(" ")];
  for (const column of ["Device Serial ID", "Created Date", "Things", "Customer Name"]) {
    await press(column);
    orders.push(serials().join(" "));
  }
  expect(orders).toEqual(["A10 B1 A2", "A2 A10 B1", "A2 B1 A10", "B1 A2 A10", "B1 A10 A2"]);
  // It stays sorted when it is renewed.
  await act(() => vi.advanceTimersByTimeAsync(LIST_RENEWAL));
  expect(serials().join(" ")).toBe("B1 A10 A2");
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
  const writeText = vi.fn<(text: string) => Promise<void>>().mockResolvedValue();
  vi.stubGlobal("navigator", { ...navigator, clipboard: { writeText } });
  await choose("Protocol", "MQTT");
  for (const button of screen.getAllByText("Copy")) fireEvent.click(button);
  expect(writeText.mock.calls.flat()).toEqual(["s3cret", "mqtt.example", "203.0.113.1", "1883"]);

  // A phone's web view may refuse that, and copies what is selected instead: here only the key.
  await settle();
  vi.mocked(openNotification).mockClear();
  writeText.mockRejectedValue(new Error("Not allowed"));
  document.execCommand = () => getSelection()!.toString() === "s3cret";
  for (const button of screen.getAllByText("Copy").slice(0, 2)) {
    fireEvent.click(button);
    await settle();
  }
  expect(notices()).toEqual([
    ["success", "Device key copied to clipboard"],
    ["error", "The text could not be copied. Please select it and copy it by hand."],
  ]);
  vi.unstubAllGlobals();
  fireEvent.click(screen.getAllByText("Close").at(-1)!);
  await settle();
  expect(isDialogOpen()).toBe(false);
});

it("gateways of both other makes are told so, and our own need nothing", async () => {
  const [own, other] = reply.devices;
  others = { devices: [own, other, { ...other, id: 73, qr_code: "KT73", type_id: 52 }] };
  await open(partner, "assigned");
  const connectable = screen.getAllByText("Connect").map((button) => button.closest("tr")!.textContent);
  expect(connectable).toEqual([expect.stringMatching(/^KT72/), expect.stringMatching(/^KT73/)]);
});

/** Every button that changes something, as far as it may be pressed. */
const pressable = () =>
  [...document.querySelectorAll(".list-page-add, .selection-bar-actions, tbody tr")]
    .flatMap((part) => [...part.querySelectorAll("button:enabled")])
    .map((button) => button.getAttribute("aria-label") ?? button.textContent!.trim());

const onRow = ["Connect", "Update firmware of KT72", "SIM details of KT72"];
const adding = ["Bulk Add", "Add Device"];
it.each<[AccessKey, Assignment, buttons: string[]]>([
  ["DeviceManagement:View", "assigned", []],
  ["FirmwareManagement:FirmwareManagement", "assigned", ["Update Firmware", "Update firmware of KT72"]],
  ["DeviceManagement:Assign", "assigned", ["Un-assign", "Update Firmware", ...onRow]],
  [
    "DeviceManagement:DeviceDeactivate",
    "assigned",
    ["Update Status", "Update Firmware", ...onRow, "KT72 is active"],
  ],
  [
    "DeviceManagement:Assign",
    "unassigned",
    [...adding, "Assign To Customer", "Update Firmware", "Edit", ...onRow],
  ],
  ["DeviceManagement:Delete", "unassigned", [...adding, "Update Firmware", "Delete", "Edit", ...onRow]],
])(
  "with no right but %s, somebody can change %s devices by no other button",
  async (right, assignment, buttons) => {
    others = { devices: reply.devices.slice(1) };
    const getViewAccess: DevicePageProps["getViewAccess"] = (keys = []) => keys.includes(right);
    await open({ ...partnerWithAll, getViewAccess }, assignment);
    await press("Select KT72");
    expect(pressable().toSorted()).toEqual(buttons.toSorted());
  },
);

/** The devices in the table, or those of its ticked rows. */
const serialsShown = (rows = "tbody tr") => textsOf(rows).flatMap((row) => /K[QT]\d+/.exec(row)?.[0] ?? []);
const isDrawerOpen = () => document.querySelector(".ant-drawer-open") !== null;
const both = ["KQ71", "KT72"];
const all = ["KQ71", "KQ73", "KT72"];
const bothTicked = ["Select KQ71", "Select KT72"];
const unassigned = [
  { id: 71, customer_id: 30, serial_no: "KQ71" },
  // It lies in a partner's stock.
  { id: 72, customer_id: 6, serial_no: "KT72" },
];
/**
 * Tells the reason of a refusal, lets the same be sent once more, and then asks for the list as it is by now. Returns
 * what stands in it until that has come.
 */
async function expectSecondTry(assignment: Assignment, told: string, ...steps: string[]) {
  const list = () => [...serialsShown(), ...textsOf(".selection-bar > strong")];
  const before = list();
  refusal = { status: "failure", message: "Not in this state" };
  await press(...steps);
  expect(list()).toEqual(before);
  refusal = undefined;
  isLostAfterwards = true;
  await press(...steps);
  expect(notices()).toEqual([
    ["error", "Not in this state"],
    ["success", told],
  ]);
  const [refused, ...accepted] = writes();
  expect(accepted).toEqual([refused]);
  expect(sent.at(-1)).toEqual([`/devices/vendors/5/list?assignment=${assignment}`, undefined]);
  return serialsShown();
}
it.each<
  [told: string, Assignment, ticks: string[], steps: string[], path: string, body: object, left: string[]]
>([
  [
    "Device/s unassigned successfully: KQ71, KT72",
    "assigned",
    bothTicked,
    ["Un-assign", "Ok"],
    "unassign",
    { devices: unassigned, client_id: 5 },
    ["KQ73"],
  ],
  [
    "Device/s status updated successfully: KQ71, KT72",
    "assigned",
    bothTicked,
    ["Update Status", "Block", "Ok"],
    "status",
    { is_blocked: true, device_ids: [71, 72], client_id: 5 },
    all,
  ],
  [
    // What is blocked can only be unblocked.
    "Device/s status updated successfully: KT72",
    "assigned",
    ["Select KT72"],
    ["Update Status", "Unblock", "Ok"],
    "status",
    { is_blocked: false, device_ids: [72], client_id: 5 },
    all,
  ],
  [
    "Device/s status updated successfully: KT72",
    "assigned",
    [],
    ["KT72 is active", "Active"],
    "status",
    { is_blocked: false, device_ids: [72], client_id: 5 },
    all,
  ],
  [
    "Device/s status updated successfully: KQ71",
    "assigned",
    [],
    ["KQ71 is active", "Inactive"],
    "status",
    { is_blocked: true, device_ids: [71], client_id: 5 },
    all,
  ],
  [
    "Device/s deleted successfully: KQ71, KT72",
    "unassigned",
    bothTicked,
    ["Delete", "Yes"],
    "delete",
    { device_ids: [71, 72], client_id: 5 },
    ["KQ73"],
  ],
])("after a refusal it can be tried again: %s", async (told, assignment, ticks, steps, path, body, left) => {
  // The third one is never ticked.
  others = { devices: [...reply.devices, { ...reply.devices[0], id: 73, qr_code: "KQ73" }] };
  await open(partnerWithAll, assignment);
  await press(...ticks);
  expect(await expectSecondTry(assignment, told, ...steps)).toEqual(left);
  // What was ticked and is still listed stays ticked, for whatever comes next.
  expect(serialsShown(".ant-table-row-selected")).toEqual(
    left.filter((serial) => ticks.includes(`Select ${serial}`)),
  );
  expect(writes()[0]).toEqual([`/devices/vendors/5/${path}`, body]);
});

it("a device that was never active can be blocked, and not unblocked", async () => {
  others = { devices: [{ ...reply.devices[0], status_code: null }] };
  await open(partnerWithAll, "assigned");
  await press("Select KQ71", "Update Status");
  expect(screen.queryByText("Unblock")).toBeNull();
  await press("Block", "Ok");
  expect(writes()).toEqual([
    ["/devices/vendors/5/status", { is_blocked: true, device_ids: [71], client_id: 5 }],
  ]);
});

it("a customer blocks a device of his own in his own name, and then reads that it is inactive", async () => {
  await open(customer, "assigned");
  others = { devices: [{ ...reply.devices[0], status_code: 7 }] };
  await press("KQ71 is active", "Inactive");
  expect(rowOf("KQ71")["Device Status"]).toBe("Active: false");
  expect(writes()).toEqual([
    ["/devices/vendors/30/status", { is_blocked: true, device_ids: [71], client_id: 30 }],
  ]);
});

it("the ticked devices go to the chosen customer and application", async () => {
  await open(partner, "unassigned");
  await press("Select KQ71", "Select KT72", "Assign To Customer", "Remove KT72");
  fireEvent.mouseDown(screen.getByLabelText("Customer *"));
  expect(screen.queryByTitle("Closed Mill")).toBeNull();
  await choose("Customer *", "Millbrook Hospitals");
  await choose("Application *", "Energy");
  await press("Convert devices to things");
  const left = await expectSecondTry("unassigned", "Devices assigned successfully. KQ71", "Assign");
  expect([left, isDrawerOpen()]).toEqual([["KT72"], false]);
  expect(writes()[0]).toEqual([
    "/devices/vendors/5/assign",
    {
      device_ids: [{ id: 71, serial_no: "KQ71" }],
      customer_id: 30,
      application_id: 18,
      device_vendor_id: 5,
      convert_device_to_things: true,
    },
  ]);
});

it("of a partner whose devices always become things, the box says so and stays ticked", async () => {
  await open({ ...partner, client_id: 392 }, "unassigned");
  await press("Select KQ71", "Assign To Customer");
  const box = screen.getByLabelText<HTMLInputElement>("Convert devices to things");
  expect([box.checked, box.disabled]).toEqual([true, true]);
});

it("another customer is assigned devices for an application of its own", async () => {
  const dairy = { ...reply.customers[0], id: 31, name: "Dairy", applications: [16] };
  const city = { ...dairy, id: 33, name: "City", applications: [16, 20] };
  const water = { id: 20, name: "Water" };
  others = {
    customers: [reply.customers[0], dairy, city],
    applications: [...reply.applications, water],
  };
  await open(partner, "unassigned");
  await press("Select KQ71", "Assign To Customer", "Assign");
  screen.getByText("Please select customer");
  await choose("Customer *", "Millbrook Hospitals");
  await choose("Application *", "Energy");
  await choose("Customer *", "City");
  await press("Assign");
  screen.getByText("Please select application");
  expect(writes()).toEqual([]);
  await choose("Customer *", "Dairy");
  await press("Assign");
  expect(writes()).toMatchObject([["/devices/vendors/5/assign", { customer_id: 31, application_id: 16 }]]);
});

it("the platform's staff assign a device as the partner's, or as the platform's own", async () => {
  others = {
    customers: [
      { id: 1, name: "Kelvra", is_vendor: 1, status: "active" },
      { id: 5, name: "Northgate Rentals", is_vendor: 1, vendor_id: 1, status: "active" },
      reply.customers[0],
      { ...reply.customers[0], id: 31, name: "Dairy", applications: [16] },
    ],
  };
  await open(owner, "unassigned");
  await press("Select KQ71", "Assign To Customer");
  await choose("Customer *", "Millbrook Hospitals");
  await press("Assign");
  screen.getByText("Please select application");
  expect(writes()).toEqual([]);
  await choose("Application *", "Generators");
  expect(chosenIn("Device vendor")).toBe("Northgate Rentals");
  refusal = { status: "failure", message: "Not in this state" };
  await press("Assign");
  await choose("Device vendor", "Kelvra");
  await press("Assign");
  // Another customer's vendor is his own again.
  await choose("Customer *", "Dairy");
  await press("Assign");
  const device_ids = [{ id: 71, serial_no: "KQ71" }];
  const assignment = { device_ids, customer_id: 30, application_id: 16, convert_device_to_things: false };
  expect(writes()).toEqual([
    ["/devices/vendors/1/assign", { ...assignment, device_vendor_id: 5 }],
    ["/devices/vendors/1/assign", { ...assignment, device_vendor_id: 1 }],
    ["/devices/vendors/1/assign", { ...assignment, customer_id: 31, device_vendor_id: 5 }],
  ]);
});

it("a device is added with its type's prefix before its number", async () => {
  await open(partner, "unassigned");
  await press("Add Device", "Submit");
  expect(textsOf(".ant-form-item-explain-error, .klvr-error")).toEqual([
    "Please select device type",
    "Please enter serial no",
  ]);
  await choose("Device type *", "Gateway 4G");
  await press("Submit");
  expect(writes()).toEqual([]);
  type("Device serial no *", "KQ80");
  // Another type has another prefix.
  await choose("Device type *", "Third Party");
  expect(screen.getByLabelText<HTMLInputElement>("Device serial no *").value).toBe("80");
  await choose("Device type *", "Gateway 4G");
  type("Description", "Shelf 4");
  await expectSecondTry("unassigned", "Device added successfully", "Submit");
  expect(isDrawerOpen()).toBe(false);
  const devices = [{ serial_no: "KQ80", device_type: "Gateway 4G", description: "Shelf 4" }];
  expect(writes()[0]).toEqual(["/devices/vendors/5/add", { devices, client_id: 5 }]);
});

it("the devices of a sheet are added together", async () => {
  await open(partner, "unassigned");
  await press("Bulk Add", "Empty.xlsx");
  expect(await sample.load()).toEqual([
    ["Device serial no", "Device type", "Description"],
    ["KQ000001", "Gateway 4G", "Example device 1"],
    ["000002", "Third Party", "Example device 2"],
  ]);
  screen.getByText("This sheet holds no devices.");
  expect(screen.queryByText(/will be added/)).toBeNull();
  await press("Old.xlsx");
  screen.getByText("1 device will be added.");
  await press("Faulty.xlsx");
  expect(notices()).toEqual([["error", "No Device type at row no - 3"]]);
  expect(screen.getByText("Add Devices").closest("button")!.disabled).toBe(true);
  vi.mocked(openNotification).mockClear();
  await press("Devices.xlsx");
  expect(textsOf("output")).toEqual(["Devices.xlsx", "2 devices will be added."]);
  await expectSecondTry("unassigned", "Devices added successfully", "Add Devices");
  expect(isDrawerOpen()).toBe(false);
  const spare = { device_type: "Gateway 4G", description: "Spare" };
  const devices = [
    { serial_no: "KQ81", ...spare },
    { serial_no: "KQ82", ...spare },
  ];
  expect(writes()[0]).toEqual(["/devices/vendors/5/add", { devices, client_id: 5 }]);
});

it("devices that the factory has registered aren't deleted", async () => {
  const [first, second] = reply.devices;
  others = { devices: [first, { ...second, is_editable: false }] };
  await open(partner, "unassigned");
  await press("Select KQ71");
  // Only a device of a third party can be edited.
  expect(screen.queryByText("Edit")).toBeNull();
  await press("Select KT72", "Delete");
  expect(notices()).toEqual([["error", "Only bulk or single added device can be deleted"]]);
  expect(writes()).toEqual([]);
});

const query = "customer_id=30&application_id=16&device_id=71&device_qr_code=KQ71&type_name=Gateway%204G";
it.each<[string, DevicePageProps, devices: string]>([
  ["the list", owner, "/kelvra-x/devices/assigned"],
  [
    "a customer's details",
    { ...owner, ...ofCustomer, ...applications(16) },
    "/kelvra-x/customer-management/30/applications/16/devices",
  ],
])("from %s, links lead to the device's own pages", async (_, page, devices) => {
  await open({ ...page, location: { ...page.location, pathname: "/kelvra-x/devices/assigned" } }, "assigned");
  const links = screen.getByText("KQ71").closest("tr")!.querySelectorAll("a");
  expect([...links].map((link) => link.getAttribute("href"))).toEqual([
    `${devices}/71/debug?${query}`,
    `${devices}/71/debug?${query}&tab=raw_log`,
    `${devices}/71/communication?type_id=11`,
    `${devices}/71/custom-command?type_id=11`,
  ]);
});

it("the link to a device's debug page opens it", async () => {
  const search = `?${query.replace("&device_id=71", "")}`;
  const at = { pathname: "/iot-platform/devices/assigned/71/debug", search };
  const match = { params: { device_id: "71" } };
  await open({ ...partner, location: at, match } as unknown as DevicePageProps, "assigned");
  expect(textsOf("h1")).toEqual([" Debug details for KQ71 Gateway 4G"]);
  expect(sent[0]![0]).toMatch(/^\/diagnostics\/vendors\/5\/devices\/71\/debug/);
});

it("an edit has an address of its own, begins with what is stored, and sends what was changed of it", async () => {
  const push = vi.fn<(path: string) => void>();
  const returnTo = vi.fn<(path: string) => void>();
  const found = { ...location, search: "?search=kt", hash: "" };
  const listed = { ...partner.history, location: found };
  await open({ ...partner, location: found, history: { ...listed, push } }, "unassigned");
  expect(serialsShown()).toEqual(["KT72"]);
  await press("Select KT72", "Edit");
  const [[address]] = push.mock.calls as [[string]];
  expect(address).toBe("/iot-platform/devices/unassigned/72/edit?search=kt");
  cleanup();

  const match = { ...partner.match, params: { device_id: "72" } };
  const edited = { ...found, pathname: address.replace(found.search, "") };
  // A colleague changes it after the list has come.
  const answer = vi.mocked(requestPlatformApi).getMockImplementation()!;
  vi.mocked(requestPlatformApi).mockImplementation(async (request) => {
    const answered = await answer(request);
    if (request.url.includes("/list?assignment"))
      others = { devices: [reply.devices[0], { ...reply.devices[1], description: "Tested" }] };
    return answered;
  });
  await open({ ...partner, match, history: { ...listed, returnTo }, location: edited }, "unassigned");
  // The form waits for the list.
  await settle();
  const form = () => [
    chosenIn("Device type *"),
    ...textsOf(".device-serial-prefix"),
    ...["Device serial no *", "Description"].map(
      (name) => screen.getByLabelText<HTMLInputElement>(name).value,
    ),
  ];
  expect(textsOf(".ant-drawer-title")).toEqual(["Edit Device"]);
  expect(form()).toEqual(["Third Party", "", "KT72", "Tested"]);
  // It is looked for where it stands.
  expect(sent.at(-1)![0]).toBe("/devices/vendors/5/list?assignment=unassigned");
  await choose("Device type *", "Gateway 4G");
  type("Device serial no *", "90");
  type("Description", "Shelf 4");
  expect(form()).toEqual(["Gateway 4G", "KQ", "90", "Shelf 4"]);
  await expectSecondTry("unassigned", "Device edited successfully", "Submit");
  expect(writes()[0]).toEqual([
    "/vendors/vendors/5/devices/72/edit",
    { serial_no: "KQ90", device_type: "Gateway 4G", description: "Shelf 4" },
  ]);
  expect(returnTo).toHaveBeenCalledWith("/iot-platform/devices/unassigned?search=kt");
});

it("a SIM card is changed in its slot, and the other stays as a colleague has entered it since", async () => {
  await open(partner, "assigned");
  const other = { sim_slot: 1, serial_no: "7700", operator: "Bell" };
  const [device, ...devices] = reply.devices;
  others = { devices: [{ ...device, sim_details: [other, ...device!.sim_details!] }, ...devices] };
  await press("SIM details of KQ71");
  const [first, second] = screen.getAllByLabelText<HTMLInputElement>("Serial No.");
  expect([first!.value, second!.value]).toEqual(["7700", "8991"]);
  expect(textsOf(".ant-drawer-title, legend")).toEqual(["SIM Details - KQ71", "SIM 1", "SIM 2"]);
  fireEvent.change(screen.getAllByLabelText("Operator")[1]!, { target: { value: "Skynet" } });
  // The list below is renewed meanwhile.
  await act(() => vi.advanceTimersByTimeAsync(LIST_RENEWAL));
  await expectSecondTry("assigned", "Sim Details Updated Successfully: KQ71", "Save");
  expect(isDrawerOpen()).toBe(false);
  expect(writes()[0]).toEqual([
    "/clients/5/devices/71/sim-details/edit",
    { sim_details: [other, { sim_slot: 2, serial_no: "8991", operator: "Skynet" }] },
  ]);
});

it("the SIM cards of a device that a colleague has taken away meanwhile can't be changed, and it says why", async () => {
  await open(partner, "assigned");
  others = { devices: reply.devices.slice(1) };
  await press("SIM details of KQ71");
  screen.getByText(/This device could not be found/);
  expect(screen.queryByText("Save")).toBeNull();
});

it.each<[serials: string, Assignment, begin: () => Promise<unknown>, device_ids: number[]]>([
  ["KT72", "assigned", () => press("Update firmware of KT72"), [72]],
  ["KT71, KT72", "assigned", () => press("Select KT71", "Select KT72", "Update Firmware"), [71, 72]],
  [
    "KT72",
    "unassigned",
    async () => {
      await press("Update firmware of KT72");
      await choose("Application* :", "Generators");
      await choose("Firmware Version* :", "1.0.1");
      // Another application has builds of its own.
      await choose("Application* :", "Energy");
      expect(screen.getByText("Update").closest("button")!.disabled).toBe(true);
    },
    [72],
  ],
])(
  "a firmware that fits is sent to %s, which are %s, also after a refusal",
  async (serials, assignment, begin, device_ids) => {
    const [, one] = reply.devices;
    others = { devices: [{ ...one, id: 71, qr_code: "KT71" }, one] };
    await open(partner, assignment);
    await begin();
    await settle();
    expect(sent.at(-1)![0]).toBe("/devices/customers/5/firmwares/list?application=18");
    expect(chosenIn("Application* :")).toBe("Energy");
    await choose("Firmware Version* :", "1.0.1");
    // One of the other sort has to be chosen anew.
    await press("Dev");
    expect(screen.getByText("Update").closest("button")!.disabled).toBe(true);
    await choose("Firmware Version* :", "1.1.0 (Build no: 8)");
    await press("Release");
    await choose("Firmware Version* :", "1.0.1");
    await settle();
    screen.getByText("Wakes up faster");
    socket.connect();
    const event = "update_device_firmware";
    const update = { name: event, payload: { firmware_id: 3, device_ids } };
    for (const [answer, message] of [
      ["request_refused", { event, message: "Not now" }],
      ["device_firmware_updated"],
    ]) {
      await press("Update");
      expect(socket.sent.at(-1)).toEqual(update);
      await act(async () => socket.receive(answer as string, message));
    }
    expect(notices()).toEqual([
      ["error", "Not now"],
      ["success", `Devices firmware update queued successfully. ${serials}`],
    ]);
    expect(isDialogOpen()).toBe(false);
  },
);

it.each<[string, string, DevicePageProps]>([
  ["a partner, who can send one", "Update Firmware", partner],
  ["a partner without the feature", "-", { ...partner, enabled_features: ["DeviceManagement:View"] }],
  ["a customer", "-", customer],
])("where no firmware of a device's type is known, %s reads: %s", async (_, cell, page) => {
  others = { firmwares: [] };
  await open(page, "assigned");
  expect(rowOf("KQ71")["Firmware"]).toBe(cell);
});

it("a device that its partner hasn't given to an application yet gets no firmware from the assigned list", async () => {
  others = { devices: [{ ...reply.devices[1], application_id: 17 }] };
  await open(partner, "assigned");
  expect(screen.getByLabelText("Update firmware of KT72").hasAttribute("disabled")).toBe(true);
});

it("where the firmware can't be had, none is sent, and it can be asked for again", async () => {
  await open(partner, "assigned");
  others = { status: "failure", message: "Not now" };
  await press("Update firmware of KT72");
  screen.getByText(/^The firmware could not be loaded/);
  expect(screen.getByText("Update").closest("button")!.disabled).toBe(true);
  others = {};
  await press("Try again");
  await choose("Firmware Version* :", "1.0.2");
  expect(screen.getByText("Update").closest("button")!.disabled).toBe(false);
  screen.getByText("Wakes up faster");
  expect(sent.at(-1)![0]).toContain("/customers/5/firmwares/4/");
  others = { status: "failure", message: "No notes yet" };
  await choose("Firmware Version* :", "1.0.1");
  screen.getByText("No notes yet");
  others = { release_log: { features: ["Sleeps longer"] } };
  await choose("Firmware Version* :", "1.0.2");
  screen.getByText("Sleeps longer");
});

it("a link shows the devices that it names, and a select narrows them further, until it is cleared", async () => {
  const linked = { ...owner.location, pathname: "/kelvra-x/devices", search: "?type=[11,17]&customer=[30]" };
  const push = vi.fn<(path: string) => void>();
  const name = vi.fn<(path: string) => void>();
  const history = { ...owner.history, location: linked, push, name };
  await open({ ...owner, location: linked, history }, "assigned");
  expect(name.mock.calls).toEqual([[`/kelvra-x/devices/assigned${linked.search}`]]);
  expect(serialsShown()).toEqual(["KQ71"]);
  await choose("Connectivity Status", "Offline");
  screen.getByText("No Devices Found!");
  await press("Clear All Filters");
  expect(serialsShown()).toEqual(["KQ71"]);
  // What the link asks for stays in the address.
  expect(push).not.toHaveBeenCalled();
});

it("a chosen filter of the stock is a step for Back, which takes it away again", async () => {
  const present = { ...location };
  const visited: string[] = [];
  const push = (path: string) => {
    visited.push(path);
    present.search = path.slice(path.indexOf("?"));
  };
  const history = { ...partner.history, location: present, push };
  const page = (search: string) => (
    <MemoryRouter>
      <UnassignedDevice
        {...({ ...partner, history, location: { ...location, search, hash: "" } } as DevicePageProps)}
      />
    </MemoryRouter>
  );
  const { rerender } = render(page(""));
  await settle();
  await choose("Device Type", "Third Party");
  rerender(page(present.search));
  expect([visited, serialsShown()]).toEqual([["/iot-platform/devices/unassigned?type=[17]"], ["KT72"]]);
  screen.getByText("1 Device Type Selected");
  present.search = "";
  rerender(page(""));
  expect(serialsShown()).toEqual(["KQ71", "KT72"]);
  // A link may also lead to what a serial holds.
  present.search = "?search=kq";
  rerender(page(present.search));
  expect([serialsShown(), screen.getByLabelText<HTMLInputElement>(/^Search/).value]).toEqual([
    ["KQ71"],
    "kq",
  ]);
});

it("partners turn to their stock and back, which customers have none of", async () => {
  const push = vi.fn<(path: string) => void>();
  await open({ ...partner, history: { ...partner.history, push } }, "assigned");
  expect(textsOf("[role=tab]")).toEqual(["Assigned", "Unassigned"]);
  await press("Unassigned");
  expect(push.mock.calls).toEqual([["/iot-platform/devices/unassigned"]]);
  cleanup();
  const width = vi.spyOn(window, "innerWidth", "get").mockReturnValue(390);
  await open({ ...partner, history: { ...partner.history, push } }, "unassigned");
  await press("Assigned Devices");
  expect(push).toHaveBeenLastCalledWith("/iot-platform/devices/assigned");
  width.mockRestore();
  cleanup();
  await open(customer, "assigned");
  expect(textsOf("[role=tab]")).toEqual([]);
});

it("the ticked devices can be looked at alone, until none is ticked", async () => {
  await open(partner, "assigned");
  await press("Select KT72", "Show Selected Only");
  expect(serialsShown()).toEqual(["KT72"]);
  await press("Deselect All");
  expect(serialsShown()).toEqual(["KQ71", "KT72"]);
  // Who goes on to search is told of those that he no longer sees.
  await press("Select KT72");
  const searchField = () => screen.getByLabelText<HTMLInputElement>(/^Search/);
  expect(searchField().disabled).toBe(false);
  expect(screen.queryByText("Update Firmware")).not.toBeNull();
  await press("Select KQ71");
  // With several the search waits.
  expect(searchField().disabled).toBe(true);
  // No build fits devices of two types.
  expect(screen.queryByText("Update Firmware")).toBeNull();
  await press("Select KQ71");
  type(/^Search/, "kq");
  for (const [question, ...steps] of [
    ["Do you want to un-assign all selected device/s", "Un-assign"],
    ["Do you want to unblock all selected device/s", "Update Status", "Unblock"],
  ]) {
    await press(...steps);
    expect(textsOf(".ant-modal-confirm-title").at(-1)).toBe(question);
    expect(textsOf(".ant-modal-confirm-content").at(-1)).toBe(
      "KT72 of Westgate1 selected, 1 hidden by the filters",
    );
    await press("Cancel");
  }
  await press("Update Firmware");
  expect(textsOf("[role=dialog] p")).toContain("1 selected, 1 hidden by the filters");
  cleanup();
  await open(partner, "unassigned");
  await press("Select KT72");
  type(/^Search/, "kq");
  await press("Delete");
  expect(textsOf(".ant-modal-confirm-content").at(-1)).toBe("KT721 selected, 1 hidden by the filters");
});

it("a customer's devices are listed by application, and their links follow", async () => {
  const replace = vi.fn<(path: string) => void>();
  const application_select_list = [
    { value: 16, name: "Generators" },
    { value: 18, name: "Energy" },
  ];
  await open(
    { ...partner, ...ofCustomer, application_select_list, history: { ...partner.history, replace } },
    "assigned",
  );
  const answer = vi.mocked(requestPlatformApi).getMockImplementation()!;
  vi.mocked(requestPlatformApi).mockImplementation(async (request) => {
    await new Promise((resolve) => setTimeout(resolve, 500));
    return answer(request);
  });
  expect(serialsShown()).toEqual(["KQ71", "KT72"]);
  // The tabs lead to the partner's own stock.
  expect(textsOf("[role=tab]")).toEqual([]);
  await choose("Application", "Energy");
  // Until the others have come, those of the former one aren't taken for them, and none is called missing.
  expect(serialsShown()).toEqual([]);
  expect(screen.queryByText("No Devices Found!")).toBeNull();
  await settle();
  expect(sent.at(-1)![0]).toBe("/clients/30/applications/18/devices/list");
  const devices = "/iot-platform/customer-management/30/applications/18/devices";
  expect(replace).toHaveBeenLastCalledWith(`${devices}/list`);
  const links = screen.getByText("KQ71").closest("tr")!.querySelectorAll("a");
  expect(links[0]!.getAttribute("href")).toBe(`${devices}/71/debug?${query}`);
  // And so does the address of a search.
  type(/^Search/, "kq");
  expect(replace).toHaveBeenLastCalledWith(`${devices}/list?search=kq`);

  // Whoever reloads the page stays with that application.
  cleanup();
  sent.length = 0;
  const match = { ...partner.match, params: { application_id: "18" } };
  await open({ ...partner, ...ofCustomer, application_select_list, match }, "assigned");
  expect(sent.map(([path]) => path)).toContain("/clients/30/applications/18/devices/list");
  expect(chosenIn("Application")).toBe("Energy");
});

it("a partner changes a customer's devices in its own name, and then has that customer's list again", async () => {
  await open({ ...partner, ...ofCustomer, ...applications(16) }, "assigned");
  await press("Select KQ71", "Un-assign", "Ok");
  expect(writes()).toEqual([["/devices/vendors/5/unassign", { devices: [unassigned[0]], client_id: 5 }]]);
  expect(sent.at(-1)).toEqual(["/clients/30/applications/16/devices/list", undefined]);
  sent.length = 0;
  await press("SIM details of KQ71");
  // It is looked for among that customer's.
  expect(sent.map(([path]) => path)).toEqual(["/clients/30/applications/16/devices/list"]);
  type("Operator", "Skynet");
  await press("Save");
  expect(writes().map(([path]) => path)).toEqual(["/clients/5/devices/71/sim-details/edit"]);
});

it.each([
  ["customer in the customers' list", { ...partner, ...ofCustomer, ...applications(16) }, "customer_id"],
  ["customer among the views", customer, "client_id"],
])("whoever goes on to another %s sees that one's devices, and none ticked", async (_, facts, id) => {
  const pageOf = (whose: number) => (
    <MemoryRouter>
      <AssignedDevice {...facts} {...{ [id]: whose }} />
    </MemoryRouter>
  );
  const { rerender } = render(pageOf(30));
  await settle();
  await press("Select KT72");
  others = { devices: [{ ...reply.devices[0], id: 73, qr_code: "KQ73", client_id: 31 }] };
  rerender(pageOf(31));
  await settle();
  expect(sent.map(([path]) => path)).toContain("/clients/31/applications/16/devices/list");
  expect(serialsShown()).toEqual(["KQ73"]);
  expect(screen.queryByText(/Devices Selected/)).toBeNull();
});

it("a list that is refused says why, and isn't taken for an empty one", async () => {
  others = { status: 403, message: "Not your devices" };
  await open(partner, "assigned");
  screen.getByText("Not your devices");
  expect(screen.queryByText("No Devices Found!")).toBeNull();
  cleanup();
  others = { status: "failure", message: "Not now" };
  await open(partner, "assigned");
  screen.getByText("Not now");
  expect(screen.queryByText("No Devices Found!")).toBeNull();
  others = {};
  await press("Try again");
  expect(serialsShown()).toEqual(both);
});

it("on a phone a customer's devices are found by the customer's name, too, and those of another application are chosen", async () => {
  vi.spyOn(window, "innerWidth", "get").mockReturnValue(390);
  const application_select_list = [
    { value: 16, name: "Generators" },
    { value: 18, name: "Energy" },
  ];
  await open({ ...partner, ...ofCustomer, application_select_list }, "assigned");
  const cards = () => textsOf("article").map((text) => text!.slice(0, 4));
  expect(cards()).toEqual(["KQ71", "KT72"]);
  type("Search by QR or Customer", "millbrook");
  expect(cards()).toEqual(["KQ71"]);
  await choose("Application", "Energy");
  await settle();
  expect(sent.at(-1)![0]).toBe("/clients/30/applications/18/devices/list");
});

it("the address of an edit whose device isn't in stock says so, and opens no form that would add one", async () => {
  const match = { ...partner.match, params: { device_id: "99" } };
  const edited = { ...partner.location, pathname: "/iot-platform/devices/unassigned/99/edit" };
  await open({ ...partner, match, location: edited }, "unassigned");
  screen.getByText("The device to edit is not among the unassigned devices.");
  expect(isDrawerOpen()).toBe(false);
});

it("who may only view devices gets no form by the address of an edit", async () => {
  const getViewAccess: DevicePageProps["getViewAccess"] = (keys = []) =>
    keys.includes("DeviceManagement:View");
  const match = { ...partner.match, params: { device_id: "72" } };
  const edited = { ...partner.location, pathname: "/iot-platform/devices/unassigned/72/edit" };
  await open({ ...partner, getViewAccess, match, location: edited }, "unassigned");
  screen.getByText("You are not authorised to edit devices.");
  expect(screen.queryByLabelText("Device serial no *")).toBeNull();
});

it("a customer needs no feature to see his own devices", async () => {
  await open({ ...customer, enabled_features: [] }, "assigned");
  expect(serialsShown()).toEqual(both);
});

it("a partner without the feature can't reach its own devices by the address, but sees its customers' ones", async () => {
  const without = { ...partner, enabled_features: [] };
  await open(without, "assigned");
  screen.getByText("Access Denied");
  expect(sent).toEqual([]);
  cleanup();
  await open({ ...without, ...ofCustomer, ...applications(16) }, "assigned");
  expect(serialsShown()).toEqual(both);
});
