import { act, fireEvent, render, screen, within } from "@testing-library/react";
import { pick } from "es-toolkit";
import { expect, test, vi } from "vitest";
import { processThingsList } from "@/data/digest";
import { getThingsParameterData } from "@/data/endpoints/data";
import type { Thing } from "@/data/records";
import { FakeSocket } from "@/data/socket/fake-socket";
import { choose, press, textsOf } from "@/kit/fake-user";
import { askedFor } from "../../pieces/asked-for";
import type { SubViewProps } from "../../pieces/sub-view-props";
import { textOf } from "../../pieces/text-of";
import { Site } from "./Site";

vi.mock("@/data/endpoints/data", () => ({
  getEventsList: () => Promise.resolve({ response: { status: "success" } }),
  getThingsParameterData: vi.fn(() => Promise.resolve({ status: "success", data: [] })),
}));
vi.mock("@/kit/charts/GraphHighcharts", () => ({ GraphHighcharts: () => null }));

const measured: Record<string, [value: number, name: string, unit: string]> = {
  mvol: [231, "Mains Voltage", "V"],
  mt_power: [12, "Mains Power", "kW"],
  mt_energy: [345, "Mains Energy", "kWh"],
  mt_pf: [0.9, "Mains PF", ""],
  mfreq: [50, "Mains Frequency", "Hz"],
  mrun_hr: [12.5, "Mains Runhour", "Hrs"],
  mc_st: [1, "DG Status", ""],
  vbat: [12.6, "Battery", "V"],
  temp: [80, "Coolant Temperature", "°C"],
  press: [4, "Oil Pressure", "bar"],
  hz: [49, "DG Frequency", "Hz"],
  volt: [229, "DG Voltage", "V"],
  rpm: [1500, "Speed", "RPM"],
  fuel: [40, "Fuel", "%"],
  // What it ran since its last message is neither listed nor drawn.
  calculated_runhour: [60, "Runhour", "s"],
  bts_vbat1: [48, "BTS Battery", "V"],
  rm_temp: [24, "Room Temperature", "°C"],
};

async function showAt(width: number, keys = Object.keys(measured)) {
  const parameters = Object.entries(pick(measured, keys)).map(([key, [value, name, unit]]) => ({
    key,
    value,
    name,
    unit,
  }));
  const faults = [
    { key: "f_door", name: "Door Open", type: "fault", value: 0 },
    { key: "f_mains", name: "Mains Failure", type: "fault", value: 1 },
  ];
  const latest_events = {
    tags: { "Fuel Filled": { event_time: 1_767_886_200, data: { fuel_filled: 45.5 } } },
  };
  const thing: Thing = {
    id: 7,
    name: "Tower",
    category: 18,
    parameters: [...parameters, ...faults] as Thing["parameters"],
    thing_details: { capacity: 200 },
    latest_events,
  };
  const totalData = { status: "success", things: [thing] };
  const digest = processThingsList(totalData);
  const subject = {
    page: { client_id: 5, application_id: 16, user_preferences: {} },
    thing,
    row: digest.latest_parameter_data[0],
    digest,
    totalData,
    socket: new FakeSocket(),
  } as unknown as SubViewProps;
  const aggregate_data = { calculated_runhour: { sum: 7200 }, fuel_consumption: { sum: 20 } };
  const run = { Id: 1, StartDate: "", EndDate: "", Devices: [7], Details: { aggregate_data } };
  const followed = { width, missions: { kind: "done" as const, reply: [run] }, onRetry: () => {} };
  const siteWith = (row = subject.row) => (
    <Site {...subject} row={row} followed={followed} onParam={() => {}} />
  );
  const { rerender, unmount } = await act(async () => render(siteWith()));
  const say = (data: Record<string, number>) =>
    act(async () => rerender(siteWith({ thing_id: 7, time: 1_767_861_000, data })));
  return { say, unmount };
}

test("mains, generator and cabin tell their own values", async () => {
  await showAt(1440);
  const told = (section: string) =>
    [
      ...screen.getByRole("region", { name: section }).querySelectorAll("li, dt, dd, .total-value-caption"),
    ].map(textOf);
  expect(["Mains Details", "DG Details", "BTS Parameters"].map(told)).toEqual([
    [
      "Voltage 231.00 V",
      "Power 12.00 kW",
      "Energy 345.00 kWh",
      "Power Factor 0.90",
      "Frequency 50.00 Hz",
      "Runhour 12:30 Hrs",
      "Mains Voltage 231.00 V",
      "Mains Power 12.00 kW",
      "Mains PF 0.90",
      "Mains Frequency 50.00 Hz",
      "Mains Energy 345.00 kWh",
      "Mains Runhour 12:30 Hrs",
    ],
    [
      "Estimated Runhour",
      "08 : 00 Hrs",
      "Last Fuel Filled",
      "45.5 L (Filled on 08 Jan 2026, 15:30)",
      "Battery Voltage 12.60 V",
      "Coolant 80.00 °C",
      "Lube Oil Pressure 4.00 bar",
      "Frequency 49.00 Hz",
      "Voltage 229.00 V",
      "Engine RPM 1500.00 RPM",
      "DG Status Running",
      "Battery 12.60 V",
      "Speed 1500.00 RPM",
      "Coolant Temperature 80.00 °C",
      "Oil Pressure 4.00 bar",
      "Fuel 40.00 %",
      "DG Voltage 229.00 V",
      "DG Frequency 49.00 Hz",
    ],
    ["BTS Battery 48.00 V", "Room Temperature 24.00 °C"],
  ]);

  expect(textsOf(".generator-faults li")).toEqual(["Mains Failure", "Door Open"]);

  const chooser = screen.getByRole("region", { name: "Parameter Trends" });
  fireEvent.mouseDown(within(chooser).getByRole("combobox"));
  fireEvent.click(screen.getByTitle("DG Parameter"));
  // The first of them is drawn at once.
  expect(screen.getByRole("region", { name: "Battery" })).toBeTruthy();
  // There is room for both, and nothing to go back to.
  expect(screen.queryByLabelText("Other parameters")).toBeNull();
  const offered = within(chooser).getAllByRole("button");
  expect(offered.map(({ textContent }) => textContent).join()).toBe(
    "Battery,Speed,Coolant Temperature,Oil Pressure,Fuel,DG Voltage,DG Frequency",
  );
  vi.mocked(getThingsParameterData).mockClear();
  await act(async () => fireEvent.click(within(chooser).getByRole("button", { name: "Speed" })));
  expect(screen.getByRole("region", { name: "Speed" })).toBeTruthy();
  // The chooser says what is drawn.
  expect(textsOf(".ant-select-content, [aria-current=true]", chooser)).toEqual(["DG Parameter", "Speed"]);
  const asked = vi.mocked(getThingsParameterData).mock.calls.map(([, { parameters: keys }]) => keys.join());
  expect(asked).toEqual(["rpm", "rpm"]);
  expect(askedFor(getThingsParameterData)).toEqual(["5,16"]);
  // Each begins with the last thirty days again.
  await choose("Days of trends and events", "Last 120 Days");
  expect(screen.getByRole("region", { name: "Speed" }).textContent).toContain("Last 120 Days");
  await press("Battery");
  expect(screen.getByRole("region", { name: "Battery" }).textContent).toContain("Last 30 Days");
});

test("on a phone the parts of a site wait behind their names, and a small tablet shows its list of trends or one of them", async () => {
  const { say, unmount } = await showAt(390);
  const names = textsOf(".ant-collapse-header");
  expect(names.join()).toBe(
    "BTS Parameter,Mains Parameter,DG Parameter,Activity & Violation,Fault Parameter",
  );
  for (const name of names) await press(name);
  const unfolded = () =>
    [...document.querySelectorAll(".ant-collapse-item-active")].map((fold) =>
      textOf(fold.querySelector("li, .total-value-caption, .event-empty")!),
    );
  expect(unfolded()).toEqual([
    "BTS Battery 48.00 V",
    "Mains Voltage 231.00 V",
    "DG Status Running",
    "There is no activity! So let me have a nap here.",
    "Mains Failure",
  ]);
  // They stay open, and go on with what the site says.
  await say({ bts_vbat1: 47, mvol: 229, mc_st: 0, f_door: 1, f_mains: 0 });
  expect(unfolded()).toEqual([
    "BTS Battery 47.00 V",
    "Mains Voltage 229.00 V",
    "DG Status Off",
    "There is no activity! So let me have a nap here.",
    "Door Open",
  ]);

  unmount();
  await showAt(700);
  const parts = () => textsOf(".site-trends h2");
  expect(parts()).toEqual(["Parameter Trends"]);
  await press("Mains Power");
  expect(parts()).toEqual(["Mains Power"]);
  await press("Other parameters");
  expect(parts()).toEqual(["Parameter Trends"]);
});

test("of a kind of parameters that the site doesn't measure there is neither a list nor a graph", async () => {
  await showAt(1440, ["mc_st", "vbat", "volt"]);
  expect(screen.getByRole("region", { name: "Battery" })).toBeTruthy();
  await choose("Kind of parameters", "Mains Parameter");
  expect(textsOf(".site-trends :is(h2, p)")).toEqual(["Parameter Trends", "No Parameter Found"]);
});
