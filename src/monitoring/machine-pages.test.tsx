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
import { linesOf } from "./pieces/text-of";

vi.mock("@/data/socket/open", () => ({ openSocket: () => new FakeSocket(), closeSocket: () => {} }));
vi.mock("@/data/endpoints/things", () => ({
  getClientThingsList: vi.fn(),
  getThingCategoryDetails: () => Promise.resolve({ status: "success" }),
}));
vi.mock("@/data/endpoints/data", () => ({
  getEventsList: (_: object, { entity_id }: { entity_id: number }) => {
    const details = { rule_template_name: "Tank is full" };
    const message = `Machine ${entity_id} - 25.5 L`;
    const event = { type: 2, generated_at: now(), tags: ["Fuel", "Fuel Filled"], message, details };
    const event_types = [{ id: 2, name: "Alerts" }];
    return Promise.resolve({
      response: { status: "success", event_types, events: [{ ...event, entity_id }] },
    });
  },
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

type Lines = string[];
const trends = ["Generator L-N Voltage", "Today's Raw Trend", "Daily Average Trend", "Last 30 Days"];

/** The first thing is a tank, the second a mechanical set with a sensor in its tank. */
const pages: [string, ComponentType<PageProps>, header: Lines, switches: number, sections: Lines[]][] = [
  [
    "default",
    DetailedViewTemplate17,
    ["Machine 2", "10 Jan 2026, 10:07 PM", "Auto Mode", "Running"],
    0,
    [
      ["Current values", "1.00 %", "Last Fuel Filled NA (Filled on NA)"],
      ["Today's Section", "DG's Runhour 00 : 00 Hrs Yesterday 00 : 00 Hrs"],
      ["Activity & Violation", "Alerts 1", "Tank is full", "10 Jan 2026, 10:07 PM New"],
      ["Last DG Run Details", "No Data Received", "Total Runhour NA", "Fuel Consumed NA"],
    ],
  ],
  [
    "variant",
    DetailedViewTemplate24,
    ["Machine 1", "10 Jan 2026, 22:07", "Running"],
    2,
    [
      [
        ...["Current values", "1.00 %", "Last Fuel Filled NA (Filled on NA)"],
        ...["Battery Voltage NA", "Coolant Temperature NA", "Lube Oil Pressure NA"],
        ...["Frequency NA", "Voltage 1.00", "Engine Speed NA"],
      ],
      [
        "Today's Section",
        "DG's Runhour 00 : 00 Hrs Yesterday 00 : 00 Hrs",
        "Energy Generated 0.00 kWh Yesterday 0.00 kWh",
      ],
      ["Activity & Violation", "Alerts 1", "Tank is full", "10 Jan 2026, 22:07 New"],
      trends,
      ["Fault Status", "View only active fault", "Low Oil"],
      ["Last Trip Details", "No Data Received", "Total Runhour NA", "Total Energy Generated NA", "Load % NA"],
      [
        ...["Critical KPI & Trends", "Last 30 Days"],
        ...["Total Runhour 00:00 Hrs", "Total Energy Generated 0.00 kWh", "Load % 0.00 %"],
      ],
    ],
  ],
  [
    "compressor's",
    CompressorDetailedView,
    ["Machine 1", "10 Jan 2026, 22:07", "Running"],
    0,
    [
      [
        ...["Current values", "Battery Voltage NA", "Coolant Temperature NA", "Engine Oil Pressure NA"],
        ...["Air Inlet pressure NA", "Engine Oil Temperature NA", "Engine RPM NA"],
      ],
      ["Today's Section", "Runhour 00 : 00 Hrs Yesterday 00 : 00 Hrs", "Fuel Consumed 0.00 Yesterday 0.00"],
      ["Activity & Violation", "Alerts 1", "Tank is full", "10 Jan 2026, 22:07 New"],
      trends,
      ["Fault Status", "View only active fault", "Low Oil"],
      ["Last Trip Details", "No Data Received", "Total Runhour NA", "Average RPM NA", "Fuel Consumed NA"],
      ["Critical KPI & Trends", "Last 30 Days", "Total Runhour 00:00 Hrs", "Fuel Consumed 0.00"],
    ],
  ],
  [
    "tank's",
    FuelTankDetailedView,
    ["Machine 1", "10 Jan 2026, 22:07", "Switched On", "ON OFF"],
    1,
    [
      ["Current values", "1.00 %", "Estimated Runhour NA", "Last Fuel Filled NA (Filled on NA)"],
      [
        "Today's Section",
        "DG's Runhour 00 : 00 Hrs Yesterday 00 : 00 Hrs",
        "Fuel Consumed 0.00 Yesterday 0.00",
      ],
      ["Activity & Violation", "Alerts", "Fuel Filled - 25.50 L", "10 Jan 2026, 22:07"],
      ["Last DG Run", "No Data Received", "Total Runhour NA", "Fuel Consumed NA"],
      ["Critical KPI & Trends", "Last 30 Days", "Total Runhour 00:00 Hrs", "Fuel Consumed 0.00"],
    ],
  ],
  [
    "tower's",
    CellTowerDetailedView,
    ["Machine 1", "10 Jan 2026, 22:07", "DG Status: Switched On", "ON OFF"],
    1,
    [
      ["BTS Parameters", "No BTS Parameter Found"],
      [
        ...["Mains Details", "Voltage NA", "Power NA", "Energy NA"],
        ...["Power Factor NA", "Frequency NA", "Runhour NA"],
      ],
      ["Activity & Violation", "Alerts 1", "Fuel Filled", "10 Jan 2026, 22:07 New"],
      [
        ...["DG Details", "1.00 %", "Estimated Runhour NA", "Last Fuel Filled NA (Filled on NA)"],
        ...["Battery Voltage NA", "Coolant NA", "Lube Oil Pressure NA", "Frequency NA", "Voltage 1.00"],
        ...["Engine RPM NA", "mc_st", "Running", "fuel", "1.00", "volt", "1.00"],
      ],
      ["Fault Status", "Low Oil"],
      ["Parameter Trends", "DG Parameter", "fuel", "volt"],
      ["fuel", "Today's Raw Trend", "Daily Average Trend", "Last 30 Days"],
    ],
  ],
  [
    "default real-time",
    RealTimeViewTemplate17,
    ["Machine 2", "10 Jan 2026, 10:07 PM", "Auto Mode", "Running"],
    0,
    [["1.00 % Last Fuel Filled: NA"]],
  ],
  [
    "variant real-time",
    RealTimeViewTemplate24,
    ["Machine 1", "10 Jan 2026, 22:07", "Running"],
    2,
    [
      ["1.00 % Last Fuel Filled: NA"],
      ["NA", "Battery Voltage"],
      ["NA", "Engine Speed"],
      ["NA Temperature"],
      ["NA", "Pressure"],
      ["00:00 Runhour"],
    ],
  ],
];
/** Pages differ in these. What else header and sections tell is looked at in their own tests. */
const chosen = new Set(pages.flatMap(([, , header, , sections]) => [...header, ...sections.flat()]));

test.each(pages)("the %s page has its own header and sections", async (...row) => {
  const [name, Page, header, switches, sections] = row;
  const { addresses } = await open(Page);
  const view = name.endsWith("real-time") ? "real-time" : "detailed-view";
  expect(addresses).toEqual([[`/dg-monitoring/${view}/?thing_id=${header[0]!.charAt("Machine ".length)}`]]);
  const chosenIn = (part: Element) =>
    linesOf(part)
      .map((line) => line.replace("&amp;", "&"))
      .filter((line) => chosen.has(line));
  const shownHeader = document.querySelector(".machine-header")!;
  expect(chosenIn(shownHeader)).toEqual(header);
  expect(shownHeader.querySelectorAll("[role=switch]")).toHaveLength(switches);
  const shown = document.querySelectorAll(".generator-section, .gauge-block");
  expect([...shown].map(chosenIn)).toEqual(sections);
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
