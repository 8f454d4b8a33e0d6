import { expect, it, vi } from "vitest";
import type { AccessKey } from "@/data/access";
import type { Device } from "@/data/records";
import { wholeDevice } from "@/data/records/whole-devices";
import { filterBarOf } from "@/kit/filters/named";
import type { Assignment, DevicePageProps } from "../shared/paths";
import { listDeriver } from "./derive";
import { type DeviceFilterValues, readAddress, writeAddress } from "./filters";
import { columnKeysOf, type ListView, listViewOf, sectionKeysOf } from "./list-view";
import { catalogueOf, withChange } from "./rows";

const pageOf = (facts: Partial<DevicePageProps>) =>
  ({
    client_id: 11,
    application_id: 17,
    enabled_features: [],
    getViewAccess: (keys: string[]) => keys.includes("DeviceManagement:View"),
    match: { params: {} },
    ...facts,
  }) as DevicePageProps;

const owner = listViewOf(pageOf({ application_id: 12 }), "assigned");
const stocked = listViewOf(pageOf({}), "unassigned");
const ofCustomer = listViewOf(pageOf({ is_application_filter: true }), "assigned");
const devices: Device[] = [
  { id: 1, qr_code: "A.B1", status_code: 1, type_id: 4, client_id: 30, vendor_id: 11, application_id: 16 },
  { id: 2, qr_code: "AXB2", status_code: 3, type_id: 4, client_id: 31, vendor_id: 12, project_id: 2 },
  { id: 3, qr_code: "C(3", status_code: 7, type_id: 9, client_id: 30, vendor_id: 11, application_id: 18 },
  wholeDevice({ id: "4", qr_code: null, status_code: null } as unknown as Device),
];
const clients = [{ id: 30, name: "Axle Mill" }];
const stock = { devices, catalogue: catalogueOf({ status: "success", clients }), isLoading: false };

it.each<[DeviceFilterValues, string, number[], ListView?]>([
  [{}, "a.b", [1]],
  [{}, "(", [3]],
  [{ connectivity: 1 }, "", [1]],
  [{ connectivity: 2 }, "", [2, 3]],
  [{ status: 6 }, "", [1, 2]],
  [{ status: 7 }, "", [3]],
  [{ vendor: 11, types: [4] }, "", [1]],
  [readAddress("?customer=[30]&type=[9]", "assigned"), "", [3]],
  [readAddress("?application=[18]", "assigned"), "", [3]],
  [readAddress("?type=[4", "assigned"), "", [1, 2, 3, 4]],
  [{ client: 31 }, "", [2]],
  [{ applications: [18] }, "", [3]],
  [readAddress("?project=[2]", "unassigned"), "", [2], stocked],
  [{}, "ax", [2]],
  [{ client: 30 }, "a", [1]],
  // There, a customer's name is searched as well.
  [{}, "ax", [1, 2, 3], ofCustomer],
])("%j and the search '%s' find %j", (values, search, ids, view = owner) => {
  expect(listDeriver()(stock, view, values, search, []).found.map(({ id }) => id)).toEqual(ids);
});

it.each<[DeviceFilterValues, string]>([
  [{ account: "production" }, "Northgate Westgate | Dairy Mill Old | 16 18 20"],
  [{ account: "sandbox" }, "| Old Trial | 16 18 20"],
  [{ account: "production", vendor: 11 }, "Northgate Westgate | Mill | 16 18"],
  [{ account: "production", vendor: 11, client: 30 }, "Northgate Westgate | Mill | 18"],
])("to the staff who chose %j the partners, customers and applications %s are offered", (values, offered) => {
  const customers = [
    { id: 11, name: "Northgate", is_vendor: 1, applications: [16], access_applications: [18] },
    { id: 12, name: "Westgate", is_vendor: 1, applications: [20] },
    { id: 31, name: "Dairy", vendor_id: 12, applications: [20] },
    { id: 30, name: "Mill", vendor_id: 11, applications: [18] },
    // Nobody has said what this one's account is for.
    { id: 33, name: "Old", vendor_id: 12, applications: [16], account_type: undefined },
    { id: 32, name: "Trial", vendor_id: 11, applications: [16], account_type: "sandbox" },
  ].map((customer) => ({ account_type: "production", ...customer }));
  const applications = [16, 18, 20].map((id) => ({ id, name: String(id) }));
  const { bar } = listDeriver()(
    { ...stock, clientele: { customers, applications } },
    owner,
    values,
    "",
    [],
  ).filters;
  const titles = bar.slice(1, 4).map(({ item }) => item.optionData!.map(({ title }) => title).join(" "));
  expect(titles.join(" | ").trim()).toBe(offered);
});

it.each([
  [
    owner,
    {
      "Account Type": "connectivity status",
      "All Vendors": "account connectivity status",
      "All Clients": "account vendor connectivity status",
      "All Applications": "account vendor client connectivity status",
      "Device Type": "account vendor client applications connectivity status",
      "Device Status": "account vendor client applications types connectivity",
    },
  ],
  [
    listViewOf(pageOf({}), "assigned"),
    {
      "All Clients": "account vendor connectivity status",
      "Device Type": "account vendor client applications connectivity status",
    },
  ],
])(
  "a new choice in one of the $side's selects empties those that depend on it, and no others",
  (view, kept) => {
    const { bar } = listDeriver()(stock, view, {}, "", []).filters;
    const values = {
      account: "sandbox",
      vendor: 11,
      client: 30,
      applications: [18],
      types: [4],
      connectivity: 1,
      status: 6,
    };
    for (const [select, names] of Object.entries(kept)) {
      const place = bar.findIndex(({ item }) => item.placeholder === select);
      const changed = vi.fn<(values: DeviceFilterValues) => void>();
      filterBarOf(bar, values, changed).applyFilterSelect(9, place);
      const { [bar[place]!.name]: chosen, ...others } = changed.mock.calls[0]![0];
      expect([select, chosen, Object.keys(others).join(" ")]).toEqual([select, 9, names]);
    }
  },
);

it.each([
  [
    owner,
    "Account Type, All Vendors, All Clients, All Applications, Device Type, Connectivity Status, Device Status",
  ],
  [listViewOf(pageOf({}), "assigned"), "All Clients, All Applications, Device Type, Connectivity Status"],
  [stocked, "Device Type, Project, Connectivity Status, Device Status"],
  [listViewOf(pageOf({ application_id: 16 }), "assigned"), "Device Type, Connectivity Status, Device Status"],
  [ofCustomer, ""],
])("$side can narrow the $assignment devices by selects of their own", (view, selects) => {
  const { bar } = listDeriver()(stock, view, {}, "", []).filters;
  expect(bar.map(({ item }) => item.placeholder).join(", ")).toBe(selects);
});

it("hides nothing by a select that a turned phone no longer shows", () => {
  vi.stubGlobal("innerWidth", 390);
  const view = listViewOf(pageOf({ application_id: 12 }), "assigned");
  vi.unstubAllGlobals();
  expect(listDeriver()(stock, view, { connectivity: 2 }, "", []).found).toHaveLength(4);
});

it("writes the address in its own order, and nothing else into it", () => {
  expect(
    writeAddress({ customer: [120], vendor: 11, type: [4, 9], application: [] }, "a&b?", "assigned"),
  ).toBe("?type=[4,9]&customer=[120]&search=a%26b%3F");
});

it("a message changes one row, also among the ticked ones that a search hides", () => {
  const derive = listDeriver();
  const before = derive(stock, owner, {}, "", [2]);
  const changed = withChange(devices, { device_id: "2", name: "Pump" });
  const after = derive({ ...stock, devices: changed }, owner, {}, "a.b", [2]);
  expect(after.rows.filter((row) => !before.rows.includes(row))).toMatchObject([{ id: 2, name: ["Pump"] }]);
  expect(after.selected).toMatchObject([{ name: ["Pump"] }]);
});

it("lets nobody change devices who may only view them", () => {
  const enabled_features: DevicePageProps["enabled_features"] = [
    "FirmwareManagement:FirmwareManagement",
    "DeviceManagement:CustomCommand",
    "DeviceManagement:DeviceDeactivate",
  ];
  expect(Object.values(listViewOf(pageOf({ enabled_features }), "assigned").may)).not.toContain(true);
  const manager = pageOf({ enabled_features, getViewAccess: () => true });
  expect(Object.values(listViewOf(manager, "assigned").may)).not.toContain(false);
});

it.each<[AccessKey, string]>([
  ["DeviceManagement:View", "settings commands"],
  ["DeviceManagement:DeviceManagement", "change updateFirmware settings commands"],
  ["DeviceManagement:Assign", "change assign updateFirmware"],
  ["DeviceManagement:DeviceDeactivate", "change block updateFirmware"],
  ["DeviceManagement:Delete", "change delete updateFirmware"],
  ["FirmwareManagement:FirmwareManagement", "updateFirmware"],
])("a right opens what it is for, and no more: %s", (right, opened) => {
  const getViewAccess: DevicePageProps["getViewAccess"] = (keys = []) => keys.includes(right);
  const enabled_features: AccessKey[] = [
    "FirmwareManagement:FirmwareManagement",
    "DeviceManagement:CustomCommand",
  ];
  const { may, sees } = listViewOf(pageOf({ getViewAccess, enabled_features }), "assigned");
  const rights = Object.entries({ ...may, ...sees }).filter(([, isOpen]) => isOpen);
  expect(rights.map(([name]) => name).join(" ")).toBe(opened);
});

it("whoever looks at devices has the columns that are for him, and a phone's sections with the same", () => {
  const told = (facts: Partial<DevicePageProps>, assignment: Assignment = "assigned") => {
    const view = listViewOf(pageOf(facts), assignment);
    return [columnKeysOf(view).join(" "), sectionKeysOf(view).join(" ")];
  };
  const enabled_features: AccessKey[] = ["DeviceManagement:DeviceDeactivate"];
  const [first, connection] = ["qr created_at version", "network_percent power_status sim_details"];
  const outline = "plain_qr plain_customer active plain_status description";
  expect({
    staff: told({ application_id: 12 }),
    partner: told({}),
    "partner, of its stock": told({}, "unassigned"),
    "partner, inside a customer": told({ is_application_filter: true, enabled_features }),
    customer: told({ application_id: 16 }),
    "staff, of an outline": told({ application_id: 12, client_id: 392 }),
    "partner, of a customer's outline": told({ is_application_filter: true, customer_id: "392" }),
  }).toEqual({
    staff: [
      `${first} station customer ${connection} percent configure device_status`,
      "firmware type customer things network power sim",
    ],
    partner: [
      `${first} station customer ${connection} configure`,
      "firmware type customer things network power sim",
    ],
    "partner, of its stock": [`${first} ${connection} configure`, "firmware type customer network power sim"],
    "partner, inside a customer": [
      `${first} station ${connection} configure device_status`,
      "firmware things network power sim",
    ],
    customer: [
      `${first} station percent ${connection} configure device_status`,
      "firmware things network power sim",
    ],
    "staff, of an outline": [outline, "customer type"],
    "partner, of a customer's outline": [outline, "customer"],
  });
});
