import { act, render, screen } from "@testing-library/react";
import type { ComponentType } from "react";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { getClientThingsList } from "@/data/endpoints/things";
import type { Thing } from "@/data/records";
import { FakeSocket } from "@/data/socket/fake-socket";
import { now, setUserZone } from "@/data/time";
import { press, textsOf } from "@/kit/fake-user";
import { RealTimeViewTemplate17 } from "./real-time/RealTimeViewTemplate17";
import { RealTimeViewTemplate24 } from "./real-time/RealTimeViewTemplate24";
import { CellTowerDetailedView } from "./detailed-by-kind/cell-tower/CellTowerDetailedView";
import { CompressorDetailedView } from "./detailed-by-kind/CompressorDetailedView";
import { DetailedViewTemplate17 } from "./detailed-by-kind/DetailedViewTemplate17";
import { DetailedViewTemplate24 } from "./detailed-by-kind/DetailedViewTemplate24";
import { FuelTankDetailedView } from "./detailed-by-kind/FuelTankDetailedView";
import { textOf } from "./pieces/text-of";

vi.mock("@/data/socket/open", () => ({ openSocket: () => new FakeSocket(), closeSocket: () => {} }));
vi.mock("@/data/endpoints/things", () => ({
  getClientThingsList: vi.fn(),
  getThingCategoryDetails: () => Promise.resolve({ status: "success" }),
}));
vi.mock("@/data/endpoints/data", () => ({
  getEventsList: () => Promise.resolve({ response: { status: "success" } }),
  getMissionList: () => Promise.resolve({ response: { Status: "success" } }),
  getThingsParameterData: () => Promise.resolve({ status: "success", data: [] }),
}));
vi.mock("@/kit/charts/GraphHighcharts", () => ({ GraphHighcharts: () => null }));
vi.mock("./pieces/widgets/DetailGraph", () => ({ DetailGraph: () => null }));

beforeEach(() => {
  localStorage.clear();
  setUserZone("UTC");
  vi.useFakeTimers({ now: Date.parse("2026-01-10T22:07Z") });
});
afterEach(() => {
  setUserZone();
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

const thingOf = (id: number, category: number): Thing => ({
  id,
  name: `Machine ${id}`,
  category,
  last_data_received_time: now(),
  parameters: [
    ...["fuel", "mc_st", "volt"].map((key) => ({
      key,
      name: key,
      value: 1,
      allowed_visualizations: ["raw"] as const,
    })),
    { key: "f_oil", name: "Low Oil", type: "fault", value: 0 },
  ] as Thing["parameters"],
  thing_details: { dg_parameter_type: "mechanical", operation_mode: "auto" },
});

async function open(Page: ComponentType<PageProps>) {
  const things = [thingOf(1, 71), thingOf(2, 18)];
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things });
  const page = {
    user_id: 3,
    client_id: 5,
    application_id: 16,
    user_preferences: { time_format: "12_hr" },
    plan_description: { detailed_view_section: { today_section: ["rnhr"], last_dg_run_details: true } },
    location: { pathname: "/detailed-view", search: "", hash: "" },
    history: { push: vi.fn(), name: vi.fn() },
    getRemoteAccess: () => true,
    getRemoteLockAccess: () => true,
  } as unknown as PageProps;
  const settle = () => act(async () => void (await vi.advanceTimersByTimeAsync(300)));
  const { rerender } = render(<Page {...page} />);
  await settle();
  const lead = (search: string) => {
    rerender(<Page {...page} location={{ ...page.location, search }} />);
    return settle();
  };
  return { lead, addresses: vi.mocked(page.history.name).mock.calls };
}

const details = "Make - NA Model - NA - Lifetime Runhour - 00 : 00 Hrs";

// The first thing is a tank, the second a mechanical set with a sensor in its tank.
test.each<[string, ComponentType<PageProps>, header: string, switches: number, sections: string]>([
  [
    "default",
    DetailedViewTemplate17,
    `Machine 2 10 Jan 2026, 10:07 PM ${details} Auto Mode Running`,
    0,
    "Current values,Today's Section,Activity & Violation,Last DG Run Details",
  ],
  [
    "variant",
    DetailedViewTemplate24,
    `Machine 1 10 Jan 2026, 22:07 ${details} Running`,
    2,
    "Current values,Today's Section,Activity & Violation,Generator L-N Voltage,Fault Status,Last Trip Details,Critical KPI & Trends",
  ],
  [
    "compressor's",
    CompressorDetailedView,
    "Machine 1 10 Jan 2026, 22:07 Make - NA Model - NA Lifetime Runhour - 00 : 00 Hrs Running",
    0,
    "Current values,Today's Section,Activity & Violation,Generator L-N Voltage,Fault Status,Last Trip Details,Critical KPI & Trends",
  ],
  [
    "tank's",
    FuelTankDetailedView,
    `Machine 1 10 Jan 2026, 22:07 ${details} Switched On ON OFF`,
    1,
    "Current values,Today's Section,Activity & Violation,Last DG Run,Critical KPI & Trends",
  ],
  [
    "tower's",
    CellTowerDetailedView,
    "Machine 1 10 Jan 2026, 22:07 DG Status: Switched On ON OFF",
    1,
    "BTS Parameters,Mains Details,Activity & Violation,DG Details,Fault Status,Parameter Trends,fuel",
  ],
  [
    "default real-time",
    RealTimeViewTemplate17,
    `Machine 2 10 Jan 2026, 10:07 PM ${details} Auto Mode Running`,
    0,
    "Fuel",
  ],
  [
    "variant real-time",
    RealTimeViewTemplate24,
    `Machine 1 10 Jan 2026, 22:07 ${details} Running`,
    2,
    "Fuel,Battery Voltage,Engine Speed,Temperature,Pressure,Runhour",
  ],
])("the %s page shows its header and sections", async (name, Page, header, switches, sections) => {
  const { addresses } = await open(Page);
  const view = name.endsWith("real-time") ? "real-time" : "detailed-view";
  expect(addresses).toEqual([[`/dg-monitoring/${view}/?thing_id=${header.charAt("Machine ".length)}`]]);
  const shownHeader = document.querySelector(".machine-header")!;
  const shown = document.querySelectorAll(
    ".generator-section[aria-label], .generator-faults h2, .gauge-block",
  );
  expect([
    textOf(shownHeader),
    shownHeader.querySelectorAll("[role=switch]").length,
    [...shown].map(({ ariaLabel, textContent }) => ariaLabel ?? textContent).join(),
  ]).toEqual([header, switches, sections]);
});

test("what was looked at of one tower is shown of the next one, too", async () => {
  const { lead } = await open(CellTowerDetailedView);
  const told = () => [
    ...textsOf(".machine-header h1, .machine-header h2"),
    document.querySelector(".site-graphs")!.ariaLabel,
  ];
  expect(told()).toEqual(["Machine 1", "fuel"]);
  expect(screen.getByText("Estimated Runhour").nextSibling!.textContent).toBe("NA");
  await press("volt");
  await lead("?thing_id=2");
  expect(told()).toEqual(["Machine 2", "volt"]);
});

test.each<[string, ComponentType<PageProps>, folds: string]>([
  ["default", DetailedViewTemplate17, "Today's Section,Last Trip Detail,Activity & Violation"],
  [
    "variant",
    DetailedViewTemplate24,
    "Today's Section,Last Trip Detail,Activity & Violation,KPI & Trend,Fault Status",
  ],
  [
    "compressor's",
    CompressorDetailedView,
    "Today's Section,Last Trip Detail,Activity & Violation,KPI & Trend,Fault Status",
  ],
  ["tank's", FuelTankDetailedView, "Today's Section,KPI & Trend,Activity & Violation,Last Trip Detail"],
  ["tower's", CellTowerDetailedView, "BTS Parameter,DG Parameter,Activity & Violation,Fault Parameter"],
])("on a phone, the %s page has its sections behind their names", async (_name, Page, folds) => {
  vi.stubGlobal("innerWidth", 390);
  await open(Page);
  expect(textsOf(".generator-mobile-sections .ant-collapse-header").join()).toBe(folds);
});
