import { act, fireEvent, render, screen } from "@testing-library/react";
import type { ComponentType } from "react";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { getThingsParameterData } from "@/data/endpoints/data";
import { getClientThingsList } from "@/data/endpoints/things";
import type { Thing } from "@/data/records";
import { FakeSocket } from "@/data/socket/fake-socket";
import { setUserZone } from "@/data/time";
import { SitePanelView } from "./panel-view/SitePanelView";
import { SiteWarehouseView } from "./warehouse/SiteWarehouseView";

let socket: FakeSocket;
vi.mock("@/data/socket/open", () => ({ openSocket: () => socket, closeSocket: () => socket.close() }));
vi.mock("@/data/endpoints/things");
vi.mock("@/data/endpoints/data");
interface Chart {
  graphData?: { series_data: { name: string; data: unknown }[] };
}
vi.mock("@/kit/charts/GraphHighcharts", () => ({
  GraphHighcharts: ({ graphData }: Chart) => (
    <output>{JSON.stringify(graphData?.series_data.map(({ name, data }) => [name, data]))}</output>
  ),
}));

const NOW = Date.parse("2026-03-10T10:00Z") / 1000;
const MIDNIGHT = NOW - 36_000;
const thingOf = (
  id: number,
  category: number,
  name: string,
  readings: Record<string, [name: string, unit: string, value: number]>,
) =>
  ({
    id,
    category,
    name,
    status: "online",
    last_data_received_time: NOW - 60,
    parameters: Object.entries(readings).map(([key, [name, unit, value]]) => ({ key, name, unit, value })),
  }) as unknown as Thing;
const things = [
  thingOf(9114, 79, "Main meter", {
    mt_power: ["Power", "kW", 12],
    mvol: ["Voltage", "V", 230],
    mcurr: ["Current", "A", 7],
    mt_pf: ["PF", "", 0.9],
  }),
  thingOf(2, 80, "Freezer", {
    watt: ["Power", "W", 300],
    volt: ["Voltage", "V", 229],
    curr: ["Current", "A", 2],
    temp: ["Temp", "°C", -18],
  }),
  thingOf(9122, 81, "Cold room", { temp: ["Temp", "°C", 4] }),
];

beforeEach(() => {
  setUserZone("UTC");
  vi.useFakeTimers({ now: NOW * 1000 });
  socket = new FakeSocket();
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things, things_categories: [] });
  vi.mocked(getThingsParameterData).mockImplementation(
    async (_, { things: ids, data_type, parameters }) =>
      ({
        status: "success",
        data: ids.map((thing_id) => ({
          thing_id,
          time: MIDNIGHT,
          parameter_values: Object.fromEntries(
            parameters.map((key, place) => [key, data_type === "raw" ? place + 1 : { sum: 4000 + place }]),
          ),
        })),
      }) as never,
  );
});
afterEach(() => vi.useRealTimers());

const settle = () => act(() => vi.advanceTimersByTimeAsync(100));

async function open(Page: ComponentType<PageProps>) {
  const location = { pathname: "/", search: "", hash: "" };
  const page = {
    client_id: 5,
    application_id: 16,
    user_preferences: {},
    location,
    history: { location },
    getRemoteAccess: () => true,
  } as unknown as PageProps;
  render(<Page {...page} />);
  await settle();
  act(() => socket.connect());
  await settle();
}
const cards = () => [...document.querySelectorAll(".site-card")].map(({ textContent }) => textContent);

const ofDay = (name: string, value: number) => `[["${name}",[[${MIDNIGHT * 1000},${value}]]]]`;
const mainMeter =
  "ConnectedMain meter 10 Mar 2026, 09:59Today's energy consumption4.004.00 kWh" +
  "12.00 kW Power230.00 V Voltage7.00 A Current0.90 Power Factor";

const coldRoom = `ConnectedCold room 10 Mar 2026, 09:59Temperature 4.00 °C${ofDay("Temperature", 1)}`;

test("meters tell what they read, what they counted today, and the trend of the chosen value", async () => {
  await open(SitePanelView);
  screen.getByText("Showing 3 of 3 things");
  expect(cards()).toEqual([
    mainMeter + ofDay("Power", 1),
    coldRoom,
    "ConnectedFreezer 10 Mar 2026, 09:59Today's energy consumption4001.004001.00 kWh" +
      `300.00 W Power229.00 V Voltage2.00 A Current${ofDay("Power", 5)}`,
  ]);
  fireEvent.click(screen.getAllByRole("button", { name: /Voltage$/ })[0]!);
  await settle();
  expect(cards()[0]).toBe(mainMeter + ofDay("Voltage", 2));
});

test("the warehouse adds up its generator and the mains, beside its cold rooms and meters", async () => {
  await open(SiteWarehouseView);
  const consumption = screen.getByText("Site Energy Consumption").closest("section")!;
  expect(consumption.textContent).toContain("Total Energy Consumption 4004.00 kWh");
  expect(consumption.textContent).toContain("DG 99.90% (4000.00 kWh)");
  expect(cards()).toEqual([
    coldRoom,
    `ConnectedFreezer 10 Mar 2026, 09:59Temperature -18.00 °C${ofDay("Temperature", 1)}`,
    mainMeter + ofDay("Power", 1),
  ]);
});
