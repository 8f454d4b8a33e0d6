import { act, fireEvent, render, screen, within } from "@testing-library/react";
import { mapValues, pick } from "es-toolkit";
import { afterEach, expect, test, vi } from "vitest";
import type { PageProps, UserPreferences } from "@/data/access";
import { getSitesParameterData, getThingsParameterData } from "@/data/endpoints/data";
import { getServicesList } from "@/data/endpoints/services";
import { getClientThingsList } from "@/data/endpoints/things";
import type { ServiceTicket, Thing } from "@/data/records";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { settings } from "@/data/settings";
import { setUserZone } from "@/data/time";
import { offered, press, textsOf } from "@/kit/fake-user";
import { SiteDashboard } from "./SiteDashboard";

vi.mock("@/data/endpoints/data");
vi.mock("@/data/endpoints/services");
vi.mock("@/data/endpoints/things");
interface Chart {
  graphData: { series_data: { name: string; data: (number | { name: string; y: number })[] }[] };
}
vi.mock("@/kit/charts/GraphHighcharts", () => ({
  GraphHighcharts: ({ graphData: { series_data } }: Chart) => (
    <output
      title={series_data
        .map(({ name, data }) =>
          [name, ...data.map((one) => (typeof one === "number" ? one : `${one.name} ${one.y}`))].join(", "),
        )
        .join(" | ")}
    />
  ),
}));
afterEach(() => vi.useRealTimers());

const NOW = Date.parse("2026-03-10T12:00+05:30") / 1000;
const midnight = NOW - 43_200;
const at = (day: string) => Date.parse(`${day}T00:00+05:30`) / 1000;
const settle = () => act(() => vi.advanceTimersByTimeAsync(100));

async function open(user_preferences: UserPreferences = {}, pathname = "/dashboard") {
  setUserZone("Asia/Kolkata");
  vi.useFakeTimers({ now: NOW * 1000 });
  const atSite = (
    id: number,
    category: number,
    site_id: number,
    online: boolean,
    compliance_status: number,
  ) => ({
    id,
    name: `Thing ${id}`,
    category,
    site_id: String(site_id),
    status: online ? "online" : "offline",
    compliance_status,
  });
  const devicesOf = (online_status: number, ...ids: number[]) => ({
    devices: ids.map((id) => ({ id, online_status })),
  });
  const tank = { parameters: [{ key: "fuel", name: "Fuel", value: 25 }], thing_details: { capacity: 200 } };
  const things = [
    { ...atSite(1, 18, 1, true, 1), ...devicesOf(1, 71, 72, 73), ...tank },
    { ...atSite(2, 18, 2, true, 1), ...devicesOf(1, 74) },
    { ...atSite(3, 80, 2, false, 0), ...devicesOf(2, 75) },
    { ...atSite(4, 80, 1, true, 0), ...devicesOf(2, 76) },
    { ...atSite(5, 80, 1, true, 1), ...devicesOf(2, 76) },
    { id: 6, name: "At no site", category: 80 },
  ] as unknown as Thing[];
  const kinds = [
    { id: 18, name: "DG Set" },
    { id: 80, name: "Freezer" },
    // No site has any.
    { id: 42, name: "Air Quality" },
  ];
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things, things_categories: kinds });
  const [late, soon, critical] = [
    { due_at: NOW - 60 },
    { due_at: NOW + 60 },
    { priority: "critical" as const },
  ];
  const orders = [
    { status: 0, ...late, ...critical },
    { status: 0, ...soon, ...critical },
    { status: 0, ...late },
    { status: 0, ...late },
    { status: 1, ...late, ...critical, submit_time: NOW },
  ].map((order, id): ServiceTicket => ({ ...order, id, site_id: 1, entity_id: 1, generated_at: NOW - 3600 }));
  vi.mocked(getServicesList).mockResolvedValue({ status: "success", data: orders } as never);
  const values = {
    calculated_energy: { sum: 300 },
    fuel_consumption: { sum: 100 },
    calculated_runhour: { sum: 7200 },
    load_percentage: { avg: 30 },
  };
  // Of the second thing all is twice as much, and so on. Nobody gets what he hasn't asked for.
  vi.mocked(getThingsParameterData).mockImplementation(
    async (_, { things, parameters, parameter_attributes = [] }) => ({
      status: "success",
      data: things.map((thing_id) => ({
        thing_id,
        time: midnight,
        parameter_values: mapValues(pick(values, parameters as (keyof typeof values)[]), (value) =>
          mapValues(pick(value, parameter_attributes as never[]), (figure: number) => thing_id * figure),
        ),
      })),
    }),
  );
  vi.mocked(getSitesParameterData).mockImplementation(async (_, { sites }) => ({
    status: "success",
    data: sites.map((site_id) => ({
      site_id,
      time: midnight,
      parameter_values: { calculated_mains_energy: { sum: 120_000 * site_id } },
    })),
  }));
  const location = { pathname, search: "", hash: "" };
  const name = vi.fn<(path: string) => void>();
  const page = {
    client_id: 5,
    application_id: 16,
    logged_in_user_client_id: 1,
    client_name: "Stores",
    user_preferences,
    location,
    history: { location, name },
  } as unknown as PageProps;
  render(<SiteDashboard {...page} />);
  await settle();
  await settle();
  return name.mock.calls.flat();
}

/** Each widget by its name. */
const said = () =>
  Object.fromEntries(
    screen.getAllByRole("region").map((region) => [region.getAttribute("aria-label"), region.textContent]),
  );

const SITES = settings.SITE_NAMES;

const chooseIn = async (widget: string, place: number, option: string) => {
  fireEvent.mouseDown(within(screen.getByLabelText(widget)).getAllByRole("combobox")[place]!);
  fireEvent.click(screen.getAllByTitle(option).at(-1)!);
  await settle();
};

test("each widget tells the things, work orders and figures of the sites, over its own period", async () => {
  await open();
  const { Territories: territories, ...widgets } = said();
  expect(widgets).toEqual({
    Things: "ThingsTotal Things5Offline Things1Non Compliance Things2Compliance Things3",
    "Work Orders": "Work OrdersOpen4Critical Overdue1Critical2Overdue3",
    Devices: "DevicesTotal Devices6Online Devices4Offline Devices2",
    "Energy Assets":
      "Energy AssetsThis Month3 Total Energy Assets (2 Online, 1 Offline)" +
      "Total Energy Consumption360.00 kWhAverage Energy Consumption per Site180.00 kWh" +
      "Average Daily Consumption per Site180.00 kWhPredictive Cost per Site (INR)1800.00 " +
      "Average Daily Consumption (in kWh) Number of sites up to each value" +
      "<100015012000250130004000>4000",
    "DG Sets":
      "DG SetsThis Month2 Total Assets (2 Online, 0 Offline)" +
      "Total Energy Generated900.00 kWhEnergy Generated per Site450.00 kWh" +
      "Total Fuel Consumed300.00 LFuel Consumed per Site150.00 LTotal Remaining Fuel50.00 L" +
      "Total Runhour6.00 HrsAverage Runhour per Site3.00 HrsEnergy per Litre per Site3.00 kWh/L" +
      "Average Load per Site50.00 %Fuel Consumed per kWh Site0.33 L/kWh",
    "Territories and sites": expect.stringContaining(
      "Online Devices: 4Offline Devices: 2ThingsCompliant Things: 3Non Compliant Things: 2",
    ),
    "Work Order Trend":
      "Work Order TrendTerritoryThing TypeThis MonthTickets Created5Tickets Closed (of these)1",
  });
  expect(territories).toBe(
    "TerritoriesThingsWork OrdersDevices" +
      "Total ThingsOffline ThingsComplianceNon-Compliance" +
      "Open TicketsCritical OverdueCriticalOverdueTotal DevicesOffline Devices" +
      "All Sites5132412362",
  );
  screen.getByLabelText("Assuming Rs 10 as the cost per Unit, the cost has been calculated");
  expect([...document.querySelectorAll("output")].map(({ title }) => title)).toEqual([
    "Devices, Online Devices 4, Offline Devices 2",
    "Things, Compliant Things 3, Non Compliant Things 2",
    "Ticket Created, 5 | Ticket Closed (of these), 1",
  ]);
  // The figures of machines are only asked for once somebody looks at them.
  const { length } = vi.mocked(getThingsParameterData).mock.calls;
  fireEvent.click(screen.getByText("Machine Metrics"));
  await settle();
  expect(vi.mocked(getThingsParameterData).mock.calls.length).toBeGreaterThan(length);
  expect(said()["Territories"]).toContain(
    "Total ThingsEnergy AssetsDG SetsTotal RunhourEnergy GeneratedFuel ConsumedFuel Remaining" +
      "Energy ConsumptionPredictive cost (Rs)" +
      "All Sites5326.00 Hrs900.00 kWh300.00 L50.00 L360.00 kWh3600.00 ",
  );

  expect(vi.mocked(getThingsParameterData).mock.lastCall![1]).toMatchObject({
    things: [3, 4, 5],
    parameters: ["calculated_energy"],
  });

  // Whoever looks at them, they are this customer's.
  const owners = [getClientThingsList, getThingsParameterData, getSitesParameterData].flatMap((endpoint) =>
    vi.mocked(endpoint).mock.calls.map(([ids]) => `${ids.client_id}/${ids.application_id}`),
  );
  expect(new Set(owners)).toEqual(new Set(["5/16"]));
  expect(vi.mocked(getServicesList).mock.calls.every(([client_id]) => client_id === 5)).toBe(true);

  const issues = { lite: true, type: "issue", associated_with: "site" };
  const asked = vi.mocked(getServicesList).mock.calls.map(([, query]) => query);
  expect(asked).toContainEqual({ ...issues, status: "open" });
  expect(asked).toContainEqual({ ...issues, start_time: at("2026-03-01"), end_time: at("2026-03-11") - 1 });
  fireEvent.mouseDown(screen.getByLabelText("Period of DG Sets"));
  const periods = ["This Month", "Last Month", "Last 30 days", "Last 90 days"];
  expect(offered()).toEqual(periods);
  fireEvent.click(screen.getByTitle("Last Month"));
  await settle();
  expect(vi.mocked(getThingsParameterData).mock.lastCall![1]).toMatchObject({
    things: [1, 2],
    // The platform's days begin at other hours.
    from_time: expect.closeTo(at("2026-02-01"), -5),
    upto_time: at("2026-03-01") - 1,
  });
  for (const [period, from, end] of [
    ["Last Month", "2026-02-01", "2026-03-01"],
    ["Last 30 days", "2026-02-08", "2026-03-11"],
    ["Last 90 days", "2025-12-10", "2026-03-11"],
  ] as const) {
    await chooseIn("Work Order Trend", 2, period);
    const days = { start_time: at(from), end_time: at(end) - 1 };
    expect(vi.mocked(getServicesList).mock.lastCall![1]).toEqual({ ...issues, ...days });
  }
});

test("the tiles are the user's own, the trend is of the chosen kind of things, and a refused widget says so alone", async () => {
  const own = {
    energy_asset: [{ key: "total_energy_con", title: "Energy" }],
    dg_set: [{ key: "total_remaining_fuel", title: "Fuel left" }],
  };
  await open({ pages: { site_dashboard: own } });
  const before = said();
  expect(before["Energy Assets"]).toMatch(/\(2 Online, 1 Offline\)Energy360.00 kWhAverage Daily/);
  expect(before["DG Sets"]).toMatch(/\(2 Online, 0 Offline\)Fuel left50.00 L$/);
  // All work orders are those of the first site, and of a generator.
  await chooseIn("Work Order Trend", 0, SITES[1]!);
  expect(said()["Work Order Trend"]).toContain("No workorders available");
  // Another period is still that of the chosen site.
  await chooseIn("Work Order Trend", 2, "Last Month");
  expect(said()["Work Order Trend"]).toMatch(/Last Month.*No workorders available/);
  await chooseIn("Work Order Trend", 0, SITES[0]!);
  expect(said()["Work Order Trend"]).toMatch(/Tickets Created5/);
  await chooseIn("Work Order Trend", 0, "All Sites");
  expect(said()["Work Order Trend"]).toMatch(/Tickets Created5/);
  await chooseIn("Work Order Trend", 1, "Freezer");
  expect(said()["Work Order Trend"]).toContain("No workorders available");
  await chooseIn("Work Order Trend", 1, "DG Set");
  expect(said()["Work Order Trend"]).toMatch(/Tickets Created5/);

  await chooseIn("Territories and sites", 1, "Freezer");
  expect(screen.queryByTitle("Air Quality")).toBeNull();
  expect(said()["Territories"]).toMatch(/All Sites3112000022$/);
  expect(said()["Territories and sites"]).toContain(
    "Online Devices: 0Offline Devices: 2ThingsCompliant Things: 1Non Compliant Things: 2",
  );

  vi.mocked(getSitesParameterData).mockResolvedValue({ status: "403", message: "Access denied" } as never);
  await chooseIn("Energy Assets", 0, "Last Month");
  expect(vi.mocked(getSitesParameterData).mock.lastCall![1]).toMatchObject({
    sites: [1, 2],
    // The platform's days begin at other hours.
    from_time: expect.closeTo(at("2026-02-01"), -5),
    upto_time: at("2026-03-01") - 1,
  });
  expect(said()).toEqual({
    ...before,
    Territories: expect.stringMatching(/All Sites3112000022$/),
    "Territories and sites": expect.anything(),
    "Work Order Trend": expect.stringContaining("Tickets Created5"),
    "Energy Assets": expect.stringMatching(/3 Total Energy Assets \(2 Online, 1 Offline\)Access denied$/),
  });
  fireEvent.click(screen.getByText("Machine Metrics"));
  await settle();
  expect(said()["Territories and sites"]).toContain("Access denied");
});

test("work orders that are refused are said to be, and never counted as none", async () => {
  const refusal = { status: "403", message: "Access denied" } as never;
  vi.mocked(getServicesList).mockResolvedValueOnce(refusal).mockResolvedValueOnce(refusal);
  await open();
  expect(said()).toMatchObject({
    "Work Orders": "Work OrdersAccess denied",
    "Territories and sites": expect.stringMatching(
      /^ComplianceMachine MetricsTerritoryThing TypeAccess denied/,
    ),
    "Work Order Trend": "Work Order TrendTerritoryThing TypeThis MonthAccess denied",
    Things: expect.stringContaining("Total Things5"),
  });
  await act(() => vi.advanceTimersByTimeAsync(60_000));
  expect(said()["Work Orders"]).toBe("Work OrdersOpen4Critical Overdue1Critical2Overdue3");
});

test.each([
  ["DG Sets", getThingsParameterData, "DG SetsThis Month2 Total Assets (2 Online, 0 Offline)"],
  [
    "Energy Assets",
    getSitesParameterData,
    "Energy AssetsThis Month3 Total Energy Assets (2 Online, 1 Offline)",
  ],
])(
  "without the figures of the %s only these are missing, until another try",
  async (name, endpoint, head) => {
    vi.mocked(endpoint).mockRejectedValueOnce(new RequestFailure("failed", "No network"));
    await open();
    const { [name]: lacking, ...others } = said();
    expect(lacking).toBe(`${head}No networkTry again`);
    await press("Try again");
    expect(said()).toEqual({ ...others, [name]: expect.stringContaining(`${head}Total Energy`) });
  },
);

test("a dashboard without its things says so, and has them by another try", async () => {
  vi.mocked(getClientThingsList).mockRejectedValueOnce(new RequestFailure("failed", "No network"));
  // Who has just signed in is at no page's address yet.
  expect(await open({}, "/")).toEqual(["/dg-monitoring/dashboard"]);
  expect(document.body.textContent).toBe("No networkTry again");
  await press("Try again");
  expect(said()["Things"]).toContain("Total Things5");
  // Things that stand at no site have no dashboard.
  const things = [{ id: 6, name: "At no site", category: 80 }];
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things });
  await act(() => vi.advanceTimersByTimeAsync(60_000));
  expect(document.body.textContent).toBe("No things available in any site");
});

test("a territory is compared site by site, by its things of all kinds or of the chosen one", async () => {
  await open();
  const rows = () =>
    [...screen.getByLabelText("Sites").querySelectorAll("tbody tr")].map((row) =>
      [...row.children].map(({ textContent }) => textContent!.trim()).join(" "),
    );
  // Things: all, offline, compliant and not. Work orders: open, critical overdue, critical, overdue. Devices: all, offline.
  await chooseIn("Territories and sites", 1, "Freezer");
  await chooseIn("Territories and sites", 0, "All Sites");
  // Single sites are told below it.
  expect(textsOf(".ant-select-tree-title")).toEqual(["All Sites"]);
  expect(rows()).toEqual([`${SITES[0]} 2 0 1 1 0 0 0 0 1 1`, `${SITES[1]} 1 1 0 1 0 0 0 0 1 1`]);
  // Another press on the kind takes it back.
  await chooseIn("Territories and sites", 1, "Freezer");
  expect(said()["Territories and sites"]).toContain("Stores / All Sites");
  expect(rows()).toEqual([`${SITES[0]} 3 0 2 1 4 1 2 3 4 1`, `${SITES[1]} 2 1 1 1 0 0 0 0 2 1`]);
  // Things, energy assets and generators; hours, energy and fuel of these; energy and its cost.
  fireEvent.click(screen.getAllByText("Machine Metrics").at(-1)!);
  await settle();
  expect(rows()).toEqual([
    `${SITES[0]} 3 2 1 2.00 Hrs 300.00 kWh 100.00 L 50.00 L 120.00 kWh 1200.00`,
    `${SITES[1]} 2 1 1 4.00 Hrs 600.00 kWh 200.00 L - 240.00 kWh 2400.00`,
  ]);
  // Of one kind, the energy is that of its things: of the fourth and fifth, and of the third.
  await chooseIn("Territories and sites", 1, "Freezer");
  expect(rows()).toEqual([
    `${SITES[0]} 2 2 0 0.00 Hrs 0.00 kWh 0.00 L - 2700.00 kWh 27000.00`,
    `${SITES[1]} 1 1 0 0.00 Hrs 0.00 kWh 0.00 L - 900.00 kWh 9000.00`,
  ]);
  await chooseIn("Territories and sites", 1, "Freezer");
  // Without a territory the list of its sites is gone, and all territories are compared again.
  const section = screen.getByLabelText("Territories and sites");
  fireEvent.click(section.querySelector(".ant-select-clear")!);
  await settle();
  expect(said()).not.toHaveProperty("Sites");
  expect(said()["Territories"]).toContain("All Sites5");
});

test("a dashboard that stays open counts the things and work orders of the moment, and begins the new month", async () => {
  await open();
  const list = await (vi.mocked(getClientThingsList).mock.results.at(-1)!.value as Promise<{
    things: Thing[];
  }>);
  const things = list.things.slice(0, 2).map((thing) => ({ ...thing, status: "offline" as const }));
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things });
  const order = { id: 1, status: 0, site_id: 1, entity_id: 1 };
  vi.mocked(getServicesList).mockResolvedValue({ status: "success", data: [order] });
  await act(() => vi.advanceTimersByTimeAsync(60_000));
  expect(said()).toMatchObject({
    Things: "ThingsTotal Things2Offline Things2Non Compliance Things0Compliance Things2",
    "Work Orders": "Work OrdersOpen1Critical Overdue0Critical0Overdue0",
    Devices: "DevicesTotal Devices4Online Devices4Offline Devices0",
    "DG Sets": expect.stringContaining("2 Total Assets (0 Online, 2 Offline)"),
    // Nobody knows since when that order is there.
    "Work Order Trend": expect.stringContaining("No workorders available"),
  });
  // The sums of the days are renewed every hour, and for who was away that long once he is back.
  const parameter_values = { calculated_mains_energy: { sum: 500_000 } };
  const data = [{ site_id: 1, time: midnight, parameter_values }];
  vi.mocked(getSitesParameterData).mockResolvedValueOnce({ status: "success", data });
  vi.setSystemTime((NOW + 3700) * 1000);
  fireEvent(document, new Event("visibilitychange"));
  await settle();
  expect(said()["Energy Assets"]).toContain("Total Energy Consumption500.00 kWh");
  fireEvent.click(screen.getByText("Machine Metrics"));
  await settle();
  expect(said()["Territories"]).toMatch(/360.00 kWh3600.00 $/);
  vi.setSystemTime((at("2026-04-01") + 10) * 1000);
  vi.mocked(getSitesParameterData).mockResolvedValue({ status: "success", data: [] });
  await act(() => vi.advanceTimersByTimeAsync(20_000));
  await settle();
  expect(said()["Energy Assets"]).toMatch(/This Month.*Total Energy Consumption-/);
  expect(said()["Territories"]).toMatch(/50.00 L0.00 kWh0.00 $/);
});
