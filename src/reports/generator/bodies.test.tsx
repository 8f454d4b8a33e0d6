import { type ReactElement, useState } from "react";
import { cleanup, fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import type { Thing } from "@/data/records";
import type { GraphData } from "@/kit/charts/graph-data";
import { textsOf } from "@/kit/fake-user";
import type { ChartData } from "@/kit/report/description";
import type { BodyProps, ReportProps } from "../framework/definition";
import { sampleContext, sampleRow, sampleRun, sampleThing } from "../framework/samples";
import { anyMakeAndKva } from "../framework/make-and-kva";
import { SectionBody, TabbedBody } from "../framework/SectionBody";
import { SectionChart } from "../framework/SectionChart";
import { generatorTrends } from "./critical";
import { CriticalBody } from "./CriticalBody";
import { generatorDays } from "./daily";
import { FaultBody } from "./FaultBody";
import { generatorFaults } from "./faults";
import { generatorParameters } from "./parameters";

vi.mock("@/kit/charts/GraphHighcharts", () => ({
  // Like a drawn chart it takes other series, but no other scale.
  GraphHighcharts: function Chart({ graphData: { config, series_data } }: { graphData: GraphData }) {
    const [{ days }] = useState(config as { days?: string });
    const names = series_data?.map((one) => (one as { name: string }).name);
    return <output>{[days, ...(names ?? [])].filter(Boolean).join(" | ")}</output>;
  },
}));

class InSight {
  constructor(private readonly tell: (entries: object[]) => void) {}
  observe = () => this.tell([{ isIntersecting: true }]);
  disconnect = () => {};
}

const shown = {
  texts: { header: "", fileTitle: "", fileName: "" },
  page: { location: { search: "" } } as ReportProps,
};
const machine_info = [{ key: "make", label: "Make" }];
const context = sampleContext({ machine_info });
const set: Thing = sampleThing(1, ["fuel"], { thing_details: { make: "Halden" } });

/** What stands on the screen, from top to bottom. */
const readingOf = (screen: ReactElement) =>
  [...render(screen).container.querySelectorAll("li, h3, dt, dd, figcaption, p, th, .ant-table-row td")]
    .map(({ textContent }) => textContent?.trim())
    .filter(Boolean);

test("the fault report says how many faults there were, the longest, and each with its time", () => {
  const parameters = ["Low Oil", "Overheat"].map((name) => ({ key: name, name, type: "fault" }));
  const fault = (name: string, start_time: number, minutes: number) => ({
    thing_id: 1,
    fault: name,
    start_time,
    end_time: minutes && start_time + 60 * minutes,
  });
  const faults = [fault("Low Oil", 3600, 5), fault("Low Oil", 7200, 30), fault("Overheat", 10_800, 0)];
  const other = sampleThing(2, [], { thing_details: { make: "Corvid" } });
  const sections = generatorFaults.build(faults, [{ ...set, parameters }, other], context);
  expect(sections[1]).toMatchObject({ thing: other, info: ["Make - Corvid"], rows: [] });
  const props: BodyProps<(typeof sections)[number]> = { ...shown, context, sections, section: sections[0]! };
  expect(readingOf(<FaultBody {...props} />)).toEqual([
    ...["Make - Halden", "Insights", "Total fault count:", "3", "Highest fault duration", "Low Oil (00:30)"],
    ...["Fault Percentage", "Overheat", "Low Oil", "Note: * Represents The Open Fault"],
    ...["Date & Time", "Fault Name", "Duration(HH:MM)"],
    ...["01 Jan 1970, 03:00", "Overheat*", "01 Jan 1970, 02:00", "Low Oil", "00:30"],
    ...["01 Jan 1970, 01:00", "Low Oil", "00:05"],
  ]);
  cleanup();
  expect(readingOf(<FaultBody {...props} section={sections[1]!} />).slice(0, 8)).toEqual([
    ...["Make - Corvid", "Insights", "Total fault count:", "0", "Highest fault duration", "NA"],
    ...["Fault Percentage", "No Fault Found"],
  ]);
});

test("the critical trends say what stands below each chart, and what an hour costs", async () => {
  vi.stubGlobal("IntersectionObserver", InSight);
  const sums = [sampleRow(1, "2026-03-01", { calculated_runhour: 7200, fuel_consumption: 20, enrg: 80 })];
  const sections = generatorTrends.build(sums, [set], context);
  const props: BodyProps<(typeof sections)[number]> = { ...shown, context, sections, section: sections[0]! };
  expect(readingOf(<CriticalBody {...props} />)).toEqual([
    ...["Make - Halden", "Daily Trends", "Runhour 02:00 Hrs", "Fuel Consumption 20.00 L"],
    ...["Energy Generation 80.00 kWh", "Energy Generation per unit Fuel 4.00 kWh/L", "KPI Values"],
    ...["Average Energy Generation per Hour", "40.00 kWh", "Fuel Consumption per Hour", "10.00 L/Hr"],
    ...["Fuel Consumed per Unit Load", "0.25 L/kWh"],
  ]);
  // The last chart has all three.
  const own = ["Runhour", "Fuel Consumption", "Energy Generation"];
  const charts = [...own, "Energy Generation", own.join(" | ")];
  await vi.waitFor(() => expect(textsOf("output")).toEqual(charts));
  vi.unstubAllGlobals();
});

test("the chart of other days has their scale", async () => {
  vi.stubGlobal("IntersectionObserver", InSight);
  const chartOf = (days: string) => (
    <SectionChart chart={{ days, series: [{ name: "Fuel" }] } as ChartData} />
  );
  const { rerender } = render(chartOf("March"));
  await screen.findByText("March | Fuel");
  rerender(chartOf("April"));
  expect(await screen.findByText("April | Fuel")).toBeTruthy();
  vi.unstubAllGlobals();
});

test("every other report has its totals above its days, and below them what a star means", () => {
  const missions = [sampleRun(1, "2026-03-01T23:00", "2026-03-02T01:00")];
  const days = { sums: [sampleRow(1, "2026-03-01", { calculated_runhour: 7200 })] };
  const plan = { summary: ["rnhr"], details: ["dg_runs"] };
  const sections = generatorDays.build({ days, missions }, [set], { ...context, plan });
  const told = readingOf(
    <SectionBody {...shown} context={context} sections={sections} section={sections[0]!} />,
  );
  expect(told.join(" | ")).toMatch(
    /^Make - Halden \| Summary \| .*02 : 00 : 00 \| Detailed Data \| Date .* 01 Mar 2026 \| 1 \* .*\| Note: \* One or more trips/,
  );
});

test("a phone has the table of all machines behind a tab of its own", () => {
  vi.stubGlobal("innerWidth", 390);
  const sums = [sampleRow(1, "2026-03-01", { calculated_runhour: 7200, fuel_consumption: 20 })];
  const sections = generatorParameters.build(sums, [set], { ...context, choice: anyMakeAndKva() });
  const texts = { ...shown.texts, summary: "Fuel", details: "All machines" };
  render(
    <TabbedBody {...shown} texts={texts} context={context} sections={sections} section={sections[0]!} />,
  );
  expect([screen.queryByText("Thing 1"), document.querySelectorAll(".report-chart").length]).toEqual([
    null,
    1,
  ]);
  fireEvent.click(screen.getByText("All machines"));
  expect(screen.getByText("Thing 1").closest("tr")!.textContent).toContain("02:00:0020.00");
  cleanup();
  vi.unstubAllGlobals();
});

test("the rest of a long table is on its next page, and who reads there stays there when the report is renewed", () => {
  const bodyOf = (length: number) => {
    const rows = Array.from({ length }, (_, place) => ({ day: `Day ${place + 1}` }));
    const section = { columns: [{ dataIndex: "day", title: "Day" }], rows };
    return <SectionBody {...shown} context={context} sections={[section]} section={section} />;
  };
  const { rerender } = render(bodyOf(31));
  const days = () => textsOf("tr.ant-table-row td");
  expect([days().length, days()[0]]).toEqual([20, "Day 1"]);
  fireEvent.click(document.querySelector(".ant-pagination-next button")!);
  expect([days().length, days()[0]]).toEqual([11, "Day 21"]);
  rerender(bodyOf(32));
  expect([days().length, days()[0]]).toEqual([12, "Day 21"]);
});
