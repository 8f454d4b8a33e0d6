import { act, cleanup, render, screen, waitFor } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { expect, onTestFinished, test, vi } from "vitest";
import { getClientCustomersList } from "@/data/endpoints/customers";
import { deactivateThing, getApplicationThingCategories, getVendorThingsList } from "@/data/endpoints/things";
import type { DevicePageProps } from "@/devices";
import { RENEWAL } from "@/data/time";
import { choose, press, textsOf, type } from "@/kit/fake-user";
import { askFirst } from "@/kit/feedback/ask-first";
import { column } from "../fake-list";
import { AssetList } from "./AssetList";

vi.mock("@/data/endpoints/customers");
vi.mock("@/data/endpoints/things");
vi.mock("@/kit/feedback/ask-first", async (original) => ({
  ...(await original<object>()),
  askFirst: vi.fn(),
}));

const status = "success";
const things = [
  {
    id: 1,
    name: "DG East",
    category: 18,
    customer_id: 1100,
    is_rental: 1,
    rental_status: "ongoing",
    current_assigned_customer: 30,
    last_assigned_customer: 30,
    curr_month_data_availability: 90.4,
    active_status: "active",
    parameters: [{ key: "rnhr", value: 1.5 }],
    devices: [{ id: 4 }],
  },
  {
    id: 2,
    name: "DG West",
    category: 18,
    rental_status: "completed",
    last_assigned_customer: 31,
    curr_month_data_availability: 100,
    parameters: [{ key: "rnhr", value: 100 }],
  },
  {
    id: 3,
    name: "Mixer",
    category: 78,
    curr_month_data_availability: 20,
    parameters: [{ key: "rnhr", value: 20 }],
  },
];

async function rowsAt(
  search: string,
  rights: string[] = [],
  more: object = {},
  namesFail = false,
  /** The machines, or a refusal in their place. */
  listed: object = things,
) {
  vi.mocked(getVendorThingsList).mockResolvedValue(
    (Array.isArray(listed) ? { status, things: listed } : listed) as never,
  );
  vi.mocked(getClientCustomersList).mockResolvedValue(
    namesFail
      ? ({ status: "failure", message: "Not now" } as never)
      : {
          status,
          customers: [
            { id: 30, name: "Mill" },
            { id: 31, name: "Quarry" },
          ],
        },
  );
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
    ...more,
  } as unknown as DevicePageProps;
  const { rerender } = await act(async () => render(<AssetList {...page} />, { wrapper: MemoryRouter }));
  pressMenuEntry = () => {
    const location = { ...page.location, search: "" };
    return act(async () => rerender(<AssetList {...page} location={location} />));
  };
  return shownRows();
}

const shownRows = () =>
  [...document.querySelectorAll("tr")]
    .map((row) => [...row.querySelectorAll("td")].map((cell) => cell.textContent).join("|"))
    .filter((text) => /DG|Mixer/.test(text));

/** It leads to the list without a choice. */
let pressMenuEntry: () => Promise<void>;

test("a machine stands beside its owner, its renter and its figures of this month", async () => {
  expect(await rowsAt("")).toEqual([
    "DG EastDG Set|Northfield|On Rent|Mill|90%|01 : 30 Hrs|Active|",
    "DG WestDG Set|-|Off Rent|Quarry|100%|100 : 00 Hrs|Inactive|",
    "Mixer-|-|-|-|20%|20 : 00 Hrs|Inactive|",
  ]);
  const sortedBy = async (title: string) => {
    await press(title);
    return shownRows().map((text) => /^(DG East|DG West|Mixer)/.exec(text)![0]);
  };
  expect(await sortedBy("Data Availability (This Month)")).toEqual(["Mixer", "DG East", "DG West"]);
  expect(await sortedBy("Lifetime Runhour")).toEqual(["DG East", "Mixer", "DG West"]);
  const debugPaths = screen.getAllByLabelText(/^Debug DG/).map((link) => link.getAttribute("href"));
  expect(debugPaths).toEqual([
    "/iot-platform/rental-assets/1/devices/4/debug",
    // It has no device.
    "/iot-platform/rental-assets/2/devices/0/debug",
  ]);
});

test("on a phone a machine's card names its owner, its renter and the same figures", async () => {
  vi.stubGlobal("innerWidth", 390);
  // The last one has told nothing yet.
  await rowsAt("", [], {}, false, [...things.slice(0, 2), { id: 4, name: "Crane", category: 78 }]);
  expect(textsOf(".row-card")).toEqual([
    "DG EastOn RentDG SetCustomerNorthfieldLast Rented ToMillData Availability (This Month)90%Lifetime Runhour01 : 30 HrsActive",
    "DG WestOff RentDG SetCustomer-Last Rented ToQuarryData Availability (This Month)100%Lifetime Runhour100 : 00 HrsInactive",
    "Crane-Customer-Last Rented To-Data Availability (This Month)0%Lifetime Runhour-Inactive",
  ]);
  vi.unstubAllGlobals();
});

test("a press on a tab leaves the machines that it names, and the address keeps it", async () => {
  const location = { pathname: "/iot-platform/rental-assets", search: "" };
  const history = { location, replace: (path: string) => void (location.search = /\?.*|$/.exec(path)![0]) };
  await rowsAt("", [], { history });
  // A machine's tag says the same.
  const pressTab = (name: string) => act(async () => screen.getAllByText(name)[0]!.click());
  await pressTab("Off Rent");
  expect([location.search, ...shownRows().map((text) => text.slice(0, 7))]).toEqual([
    "?rental_status=off_rent",
    "DG West",
  ]);
  await pressTab("All Assets");
  expect([location.search, shownRows().length]).toEqual(["?rental_status=all", 3]);
  // What is sought stays beside it.
  type("Search by Rental Thing Name", "west");
  await pressTab("On Rent");
  expect([location.search, shownRows()]).toEqual(["?rental_status=on_rent&asset_search=west", []]);
  type("Search by Rental Thing Name", "");
  await pressTab("All Assets");
  await choose("Data Availability", "Data Availability 60 - 90%");
  expect([location.search, ...shownRows().map((text) => text.slice(0, 7))]).toEqual([
    "?rental_status=all&availability=60-90",
    "DG East",
  ]);
});

test.each([
  ["rental_status=on_rent", ["DG East"]],
  ["rental_status=off_rent", ["DG West"]],
  ["availability=60-90", ["DG East"]],
  ["asset_search=west", ["DG West"]],
])("of the machines, %s leaves %j, until the menu's entry is pressed again", async (search, names) => {
  expect((await rowsAt(`?${search}`)).map((text) => text.split("DG Set")[0])).toEqual(names);
  await pressMenuEntry();
  expect(shownRows()).toHaveLength(3);
});

test("a machine that goes out joins those on rent within minutes, while only these are listed", async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const [east, west] = things;
  expect(await rowsAt("?rental_status=on_rent")).toHaveLength(1);
  vi.mocked(getVendorThingsList).mockResolvedValue({
    status,
    things: [east, { ...west, rental_status: "ongoing", last_assigned_customer: 30 }],
  } as never);
  await act(() => vi.advanceTimersByTimeAsync(RENEWAL));
  expect(column("Thing Name")).toEqual(["DG EastDG Set", "DG WestDG Set"]);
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

test("the platform's own staff see a partner's machines whatever its plan holds", async () => {
  expect(await rowsAt("", [], { application_id: 12, enabled_features: [] })).toHaveLength(3);
});

test("a press deactivates a machine at its owner, and the list is asked for again", async () => {
  const machine = { ...things[0], customer_id: 1101, application_id: 16 };
  const rights = ["ThingManagement:Delete", "ThingManagement:Edit"];
  await rowsAt("?rental_status=on_rent", rights, {}, false, [machine]);
  expect(screen.getByLabelText("Configure DG East").getAttribute("href")).toBe(
    "/iot-platform/customers/1101/applications/16/rental-assets/1/configuration/general",
  );
  vi.mocked(deactivateThing).mockResolvedValue({ status });
  vi.mocked(getVendorThingsList).mockResolvedValue({
    status,
    things: [{ ...machine, active_status: "inactive" }],
  } as never);
  await press("DG East is active");
  await act(async () => vi.mocked(askFirst).mock.lastCall![0].onOk(() => {}));
  expect(vi.mocked(deactivateThing).mock.lastCall).toEqual([
    { client_id: 1101, application_id: 16, thing_id: 1 },
  ]);
  expect(screen.getByLabelText("DG East is active").getAttribute("aria-checked")).toBe("false");
});

test("who comes back from a machine finds the page and the filter that he has left", async () => {
  const many = Array.from({ length: 21 }, (_, at) => ({ ...things[0]!, id: at + 1, name: `DG ${at + 1}` }));
  const location = { pathname: "/iot-platform/rental-assets", search: "" };
  const history = { location, replace: (path: string) => void (location.search = /\?.*|$/.exec(path)![0]) };
  await rowsAt("", [], { history }, false, many);
  type("Search by Rental Thing Name", "dg");
  await press("Page 2");
  expect(location.search).toBe("?asset_search=dg&page=2&page_size=20");
  cleanup();
  const back = await rowsAt(location.search, [], { history }, false, many);
  expect(back).toEqual([expect.stringMatching(/^DG 21DG Set/)]);
  // What is sought next is listed from its first page.
  type("Search by Rental Thing Name", "dgs");
  expect(location.search).toBe("?asset_search=dgs&page_size=20");
});

test("without the names of customers the machines are there all the same, and the page says what is missing", async () => {
  await rowsAt("?rental_status=on_rent", [], {}, true);
  const named = () => ["Thing Name", "Customer", "Last Rented To"].flatMap(column);
  expect(named()).toEqual(["DG East-", "-", "#30"]);
  screen.getByText(/The types or customers of the things could not be loaded/);
  vi.mocked(getClientCustomersList).mockResolvedValue({ status, customers: [{ id: 30, name: "Mill" }] });
  await press("Try again");
  expect(named()).toEqual(["DG EastDG Set", "Northfield", "Mill"]);
});

test("a list without machines leads to the form for one, and a list that can't be loaded says why", async () => {
  const push = vi.fn<(path: string) => void>();
  await rowsAt("", ["ThingManagement:Add"], { history: { push } }, false, []);
  screen.getByText("No Things! Please add your things here.");
  await press("Add Thing");
  expect(push.mock.calls).toEqual([["/iot-platform/rental-assets/add"]]);
  cleanup();
  // Among a customer's pages it is added to that customer.
  const ofCustomer = { client_id: 365, is_application_filter: true, customer_id: 1100 };
  const application_select_list = [{ value: 16 }];
  const more = { ...ofCustomer, application_select_list, history: { push } };
  await rowsAt("", ["ThingManagement:Add"], more, false, []);
  await press("Add Thing");
  expect(push.mock.lastCall).toEqual([
    "/iot-platform/customer-management/1100/applications/16/rental-assets/add",
  ]);
  cleanup();
  await rowsAt("", [], {}, false, { status: "failure", message: "Not now." });
  expect([...textsOf("[role=alert] p"), screen.queryByText(/^No Things/)]).toEqual(["Not now.", null]);
});

test("among a customer's pages the list is that customer's, and so is all that it leads to", async () => {
  const [push, returnTo] = [vi.fn<(path: string) => void>(), vi.fn<(path: string) => void>()];
  const customer = "/iot-platform/customer-management/1100";
  await rowsAt("", ["ThingManagement:Add", "ThingManagement:Edit"], {
    client_id: 365,
    is_application_filter: true,
    customer_id: 1100,
    location: { pathname: `${customer}/rental-assets/1/devices/4/debug`, search: "" },
    application_select_list: [{ value: 16 }],
    match: { params: { thing_id: "1", device_id: "4" } },
    history: { location: { search: "" }, push, returnTo, replace: push },
  });
  expect(vi.mocked(getVendorThingsList).mock.lastCall).toEqual([
    { vendor_id: 1100, application_id: 17 },
    { rental: true },
  ]);
  // Who looks after the customer knows whom it rents to.
  expect(vi.mocked(getClientCustomersList).mock.lastCall).toEqual([365]);
  await waitFor(() => expect(document.querySelector(".thing-debug-title")).toBeTruthy());
  expect(textsOf(".thing-debug-title > span")).toEqual([" DG East (DG Set)"]);
  expect(screen.getByLabelText("Configure DG East").getAttribute("href")).toBe(
    `${customer}/applications/17/rental-assets/1/configuration/general`,
  );
  await press("Close");
  expect(returnTo.mock.lastCall).toEqual([`${customer}/applications/16/rental-assets/list`]);
  cleanup();
  // A partner comes back to the own list.
  await rowsAt("", [], {
    location: { pathname: "/iot-platform/rental-assets/1/devices/4/debug", search: "" },
    match: { params: { thing_id: "1", device_id: "4" } },
    history: { location: { search: "" }, returnTo, replace: push },
  });
  await waitFor(() => expect(document.querySelector(".thing-debug-title")).toBeTruthy());
  await press("Close");
  expect(returnTo.mock.lastCall).toEqual(["/iot-platform/rental-assets"]);
});
