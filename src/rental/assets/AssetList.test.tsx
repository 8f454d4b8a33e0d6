import { act, render, screen } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { expect, test, vi } from "vitest";
import { getClientCustomersList } from "@/data/endpoints/customers";
import { getApplicationThingCategories, getVendorThingsList } from "@/data/endpoints/things";
import type { DevicePageProps } from "@/devices";
import { AssetList } from "./AssetList";

vi.mock("@/data/endpoints/customers");
vi.mock("@/data/endpoints/things");

const status = "success";
const things = [
  {
    id: 1,
    name: "DG East",
    category: 18,
    customer_id: 1100,
    rental_status: "ongoing",
    last_assigned_customer: 30,
    curr_month_data_availability: 90.4,
    active_status: "active",
    parameters: [{ key: "rnhr", value: 1.5 }],
    devices: [{ id: 4 }],
  },
  { id: 2, name: "DG West", category: 18, rental_status: "completed", curr_month_data_availability: 100 },
  { id: 3, name: "Mixer", category: 78, curr_month_data_availability: 20 },
];

async function rowsAt(search: string, rights: string[] = []) {
  vi.mocked(getVendorThingsList).mockResolvedValue({ status, things } as never);
  vi.mocked(getClientCustomersList).mockResolvedValue({ status, customers: [{ id: 30, name: "Mill" }] });
  vi.mocked(getApplicationThingCategories).mockResolvedValue({
    status,
    things_categories: [{ id: 18, name: "DG Set" }],
  } as never);
  const page = {
    client_id: 1100,
    client_name: "Northfield",
    application_id: 17,
    app_name: "iot-platform",
    enabled_features: ["ThingsRental:ThingsRental"],
    getViewAccess: (keys: string[]) => keys.some((key) => rights.includes(key)),
    location: { pathname: "/iot-platform/rental-assets", search },
    match: { params: {} },
  } as unknown as DevicePageProps;
  await act(async () => render(<AssetList {...page} />, { wrapper: MemoryRouter }));
  return screen
    .getAllByRole("row")
    .map((row) => [...row.querySelectorAll("td")].map((cell) => cell.textContent).join("|"))
    .filter((text) => /DG|Mixer/.test(text));
}

test("a machine stands beside its owner, its renter and its figures of this month", async () => {
  expect(await rowsAt("")).toEqual([
    "DG EastDG Set|Northfield|On Rent|Mill|90%|01 : 30 Hrs|Active|",
    "DG WestDG Set|-|Off Rent|-|100%|-|Inactive|",
    "Mixer-|-|-|-|20%|-|Inactive|",
  ]);
  expect(screen.getByRole("link", { name: "Debug DG East" }).getAttribute("href")).toBe(
    "/iot-platform/rental-assets/1/devices/4/debug",
  );
});

test.each([
  ["rental_status=on_rent", ["DG East"]],
  ["rental_status=off_rent", ["DG West"]],
  ["availability=60-90", ["DG East"]],
  ["asset_search=west", ["DG West"]],
])("of the machines, %s leaves %j", async (search, names) => {
  expect((await rowsAt(`?${search}`)).map((text) => text.split("DG Set")[0])).toEqual(names);
});

test.each([
  ["look", [], ["Debug DG East"]],
  ["add machines", ["ThingManagement:Add"], ["Add Thing", "Debug DG East"]],
  ["configure them", ["ThingManagement:Edit"], ["Configure DG East", "Debug DG East"]],
  ["deactivate them", ["ThingManagement:Delete"], ["DG East is active", "Debug DG East"]],
])("who may %s has only the controls for that", async (_, rights, names) => {
  await rowsAt("?rental_status=on_rent", rights);
  const controls = [...document.querySelectorAll("button, a")];
  const named = controls.map((control) => control.getAttribute("aria-label") ?? control.textContent);
  expect(named.filter((name) => /DG East|Thing/.test(name))).toEqual(names);
});
