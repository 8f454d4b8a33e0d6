import { expect, it, vi } from "vitest";
import type { Device } from "@/data/records";
import { wholeDevice } from "@/data/records/whole-devices";
import type { DevicePageProps } from "../shared/paths";
import { listDeriver } from "./derive";
import { type DeviceFilterValues, readAddress, writeAddress } from "./filters";
import { columnKeysOf, listViewOf, sectionKeysOf } from "./list-view";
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
const devices: Device[] = [
  { id: 1, qr_code: "A.B1", status_code: 1, type_id: 4, client_id: 30, vendor_id: 11 },
  { id: 2, qr_code: "AXB2", status_code: 3, type_id: 4, client_id: 31, vendor_id: 12 },
  { id: 3, qr_code: "C(3", status_code: 7, type_id: 9, client_id: 30, vendor_id: 11 },
  wholeDevice({ id: "4", qr_code: null, status_code: null } as unknown as Device),
];
const stock = { devices, catalogue: catalogueOf({ status: "success" }), isLoading: false };

it.each<[DeviceFilterValues, string, number[]]>([
  [{}, "a.b", [1]],
  [{}, "(", [3]],
  [{ connectivity: 2 }, "", [2, 3]],
  [{ status: 6 }, "", [1, 2]],
  [{ status: 7 }, "", [3]],
  [{ vendor: 11, types: [4] }, "", [1]],
  [readAddress("?customer=[30]&type=[9]", "assigned"), "", [3]],
  [readAddress("?type=[4", "assigned"), "", [1, 2, 3, 4]],
])("%j and the search '%s' find %j", (values, search, ids) => {
  expect(listDeriver()(stock, owner, values, search, []).found.map(({ id }) => id)).toEqual(ids);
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

it.each<[Partial<DevicePageProps>, string, string]>([
  [{}, "sim_details configure", "firmware type customer things network power sim"],
  [
    { is_application_filter: true, enabled_features: ["DeviceManagement:DeviceDeactivate"] },
    "configure device_status",
    "firmware things network power sim",
  ],
  [{ is_application_filter: true, customer_id: "392" }, "plain_status description", "customer"],
  [{ application_id: 12, client_id: 392 }, "plain_status description", "customer type"],
  [{ application_id: 16 }, "configure device_status", "firmware things network power sim"],
])("%j ends its table with %s, and a phone tells %s", (facts, columns, sections) => {
  const view = listViewOf(pageOf(facts), "assigned");
  expect(columnKeysOf(view).slice(-2).join(" ")).toBe(columns);
  expect(sectionKeysOf(view).join(" ")).toBe(sections);
});
