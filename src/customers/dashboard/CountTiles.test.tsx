import { act, fireEvent, render, screen } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { afterEach, expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { getMonthlyDataCount, getPlatformDashboardData } from "@/data/endpoints/customers";
import type { MonthlyDataCount } from "@/data/records";
import { choose, press, textsOf } from "@/kit/fake-user";
import type { MapViewProps } from "@/kit/maps/MapView";
import { Dashboard } from "./Dashboard";

vi.mock("@/data/endpoints/customers");
vi.mock("@/kit/maps/MapView", () => ({
  MapView: ({ pins = [], card, onPinClick, onPinEnter, onClick }: MapViewProps) => (
    <>
      <button type="button" onClick={() => onClick?.({} as never)}>
        Beside the things
      </button>
      {pins.map((pin) => (
        <button
          key={pin.id}
          type="button"
          onMouseEnter={() => onPinEnter?.(pin)}
          onClick={() => onPinClick?.(pin)}
        >
          {pin.hoverText}
        </button>
      ))}
      {card?.content}
    </>
  ),
}));
vi.mock("./TrendChart", () => ({
  TrendChart: ({ monthly }: { monthly: Partial<MonthlyDataCount> }) =>
    `Growth in ${monthly.monthly_data_count?.length} months`,
}));
afterEach(() => vi.unstubAllGlobals());

const page = {
  client_id: 1,
  application_id: 12,
  clubbed: true,
  enabled_features: [],
  getViewAccess: () => true,
  // Where it is one of several dashboards, it stays at its own address.
  location: { pathname: "/kelvra-x/iot-dashboard", search: "" },
} as unknown as PageProps;

test.each([
  [
    1280,
    [
      "Things Onboarded 120 90 - Things Online",
      "Devices Connected 140 95 - Devices Online",
      "Users 33",
      "Customers 12",
    ],
  ],
  [390, ["Things 120 90 Online", "Devices 140 95 Online", "Customers 12", "Users 33"]],
])(
  "each of the platform's counts stands beside its name, on a screen of %i pixels",
  async (width, counts) => {
    vi.stubGlobal("innerWidth", width);
    vi.mocked(getMonthlyDataCount).mockResolvedValue({ status: "success" });
    const counted = {
      status: "success",
      active_thing_count: 120,
      online_thing_count: 90,
      active_device_count: 140,
      online_device_count: 95,
      active_user_count: 33,
      client_count: 12,
      things_array: [{ id: 1, name: "DG", lat: 18.5, long: 73.8, client_id: 5, application_id: 16 }],
    } as never;
    let answer = () => {};
    vi.mocked(getPlatformDashboardData).mockReturnValue(
      new Promise((resolve) => (answer = () => resolve(counted))),
    );
    const { container } = await act(async () => render(<Dashboard {...page} />, { wrapper: MemoryRouter }));
    // Until then nobody reads that there is nothing.
    expect(textsOf(".platform-counts li").join("")).not.toMatch(/\d/);
    await act(async () => answer());
    const tiles = [...container.querySelectorAll(".platform-counts li")].map((tile) =>
      [...tile.children]
        .map(({ textContent }) => textContent)
        .join(" ")
        .trim(),
    );
    expect(tiles).toEqual(counts);
  },
);

test("on a phone, too, counts that can't be loaded are no endless waiting", async () => {
  vi.stubGlobal("innerWidth", 390);
  vi.mocked(getMonthlyDataCount).mockResolvedValue({ status: "success" });
  vi.mocked(getPlatformDashboardData).mockResolvedValue({ status: "failure", message: "Too busy." } as never);
  await act(async () => render(<Dashboard {...page} />, { wrapper: MemoryRouter }));
  screen.getByText(/Too busy/);
  expect(textsOf(".platform-counts li")).toEqual([]);
});

const filters = () =>
  [...document.querySelectorAll("[aria-label^='Filter by']")].map((one) => one.getAttribute("aria-label"));

test("a thing on a partner's map leads to its customer, and the counts are only ever those of the chosen customer", async () => {
  const of = (client_count: number, ...others: object[]) =>
    ({
      status: "success",
      client_count,
      apps_array: [{ id: 16, name: "DG Monitoring", slug: "dg-monitoring" }],
      client_array: [{ id: 4, name: "Dairy" }, { id: 5, name: "Mill" }, ...others],
      vendor_array: [{ id: 57, name: "Northfield" }],
      things_array: [
        { id: 1, name: "DG 7", lat: 18.5, long: 73.8, client_id: 5, application_id: 16 },
        { id: 2, name: "DG 8", lat: 19.5, long: 73.8, client_id: 4, application_id: 16 },
        // The partner's own.
        { id: 3, name: "DG 9", lat: 20.5, long: 73.8, client_id: 57, application_id: 16 },
      ],
    }) as never;
  vi.mocked(getMonthlyDataCount)
    .mockResolvedValueOnce({ status: "failure", message: "No trend today." })
    .mockResolvedValue({
      status: "success",
      monthly_data_count: [{ timestamp: 1 }, { timestamp: 2 }],
    } as never);
  vi.mocked(getPlatformDashboardData).mockResolvedValue(of(12));
  const partner = { ...page, client_id: 57, application_id: 17 };
  await act(async () => render(<Dashboard {...partner} />, { wrapper: MemoryRouter }));
  expect(vi.mocked(getMonthlyDataCount).mock.lastCall).toEqual([57]);
  const customers = () => textsOf(".platform-counts li").filter((text) => text?.startsWith("Customers"));
  expect(customers()).toEqual(["Customers12"]);
  screen.getByText(/No trend today/);
  await press("Try again");
  await screen.findByText("Growth in 2 months");
  // Each thing on the map leads to its customer.
  await screen.findByText("DG 7");
  for (const [name, customer, id] of [
    ["DG 7", "Mill", 5],
    ["DG 8", "Dairy", 4],
    ["DG 9", "Northfield", 57],
  ]) {
    await press(String(name));
    const card = `${name}Customer Name: ${customer} Go to Customers Portal`;
    expect(textsOf(".platform-map-card")).toEqual([card]);
    const portal = document.querySelector<HTMLAnchorElement>(".platform-map-card a")!;
    expect(new URL(portal.href).pathname).toBe(`/enterprise/${id}/dg-monitoring/`);
  }
  await press("Beside the things");
  expect(textsOf(".platform-map-card")).toEqual([]);
  // Whoever has a mouse needs no press.
  fireEvent.mouseEnter(screen.getByText("DG 7"));
  expect(textsOf(".platform-map-card strong")).toEqual(["DG 7"]);
  // The others are behind "More filters".
  expect(filters()).toEqual(["Filter by Application", "Filter by Customers"]);
  vi.mocked(getPlatformDashboardData).mockResolvedValue({ status: "failure", message: "Too busy." });
  await choose("Filter by Customers", "Mill");
  await screen.findByText("Too busy.");
  expect(customers()).toEqual([]);
  const ofMill: object = of(1);
  const things_array = [{ id: 1, name: "DG 7", lat: 18.5, long: 73.8, client_id: 5, application_id: 16 }];
  vi.mocked(getPlatformDashboardData).mockResolvedValue({ ...ofMill, things_array } as never);
  await press("Try again");
  expect(customers()).toEqual(["Customers1"]);
  // So is the map.
  await screen.findByText("DG 7");
  expect(screen.queryByText("DG 8")).toBeNull();
  expect(vi.mocked(getPlatformDashboardData).mock.lastCall).toEqual([57, { clients: [5] }]);
  vi.mocked(getPlatformDashboardData).mockResolvedValue(of(13, { id: 6, name: "Farm" }));
  await press("Clear All Filters");
  expect(customers()).toEqual(["Customers13"]);
  expect(vi.mocked(getPlatformDashboardData).mock.lastCall).toEqual([57, {}]);
  // Who has come since can be chosen.
  await choose("Filter by Customers", "Farm");
  expect(vi.mocked(getPlatformDashboardData).mock.lastCall).toEqual([57, { clients: [6] }]);
});

test("as the first page the dashboard has an address of its own, and says when there are no things or no right to see them", async () => {
  vi.mocked(getMonthlyDataCount).mockResolvedValue({ status: "success" });
  vi.mocked(getPlatformDashboardData).mockResolvedValue({
    status: "success",
    things_array: [],
    apps_array: [{ id: 16, name: "DG Monitoring" }],
    vendor_array: [{ id: 57, name: "Northfield" }],
  } as never);
  const replace = vi.fn();
  const location = { pathname: "/kelvra-x", search: "" };
  const first = { ...page, clubbed: false, location, history: { replace } } as unknown as PageProps;
  const { unmount, rerender } = await act(async () =>
    render(<Dashboard {...first} />, { wrapper: MemoryRouter }),
  );
  expect(replace.mock.calls).toEqual([["/kelvra-x/dashboard"]]);
  // The way home leads to the same page.
  for (const pathname of ["/kelvra-x/dashboard", "/kelvra-x"])
    rerender(<Dashboard {...first} location={{ ...first.location, pathname }} />);
  expect(replace.mock.calls).toEqual([["/kelvra-x/dashboard"], ["/kelvra-x/dashboard"]]);
  screen.getByText("No Things Found!");
  // Only the owner has partners to choose from.
  expect(filters()).toEqual(["Filter by Application", "Filter by Partners"]);
  unmount();
  vi.mocked(getPlatformDashboardData).mockResolvedValue({ status: 403, message: "Not yours." } as never);
  await act(async () => render(<Dashboard {...first} />, { wrapper: MemoryRouter }));
  screen.getByText("Not yours.");
});
