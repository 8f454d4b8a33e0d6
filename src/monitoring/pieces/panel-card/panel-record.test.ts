import { afterEach, expect, it, vi } from "vitest";
import type { Mission } from "@/data/records";
import type { Failure } from "@/data/requests/outcome";
import { setUserZone } from "@/data/time";
import { reading } from "../sample-reading";
import { getPanelData, type MachineHistory, type PanelOptions } from "./panel-record";

afterEach(() => void vi.useRealTimers());

const options: PanelOptions = {
  level: "smoothed",
  estimate: "never",
  lastRun: ["rnhr", "fuel_consumption", "enrg"],
};

const idle: Mission = {
  Id: 1,
  StartDate: "2026-03-10T09:00:00Z",
  EndDate: "2026-03-10T10:00:00Z",
  Devices: [1],
  Details: {
    aggregate_data: { calculated_runhour: { sum: 3600 }, fuel_consumption: { sum: 0 }, enrg: { sum: 0 } },
  },
};

/** Of the machine beside it, and one of its own that goes on. */
const others: Mission[] = [
  { ...idle, Id: 2, StartDate: "2026-03-11T09:00:00Z", EndDate: "2026-03-11T12:00:00Z", Devices: [2] },
  { ...idle, Id: 3, StartDate: "2026-03-12T09:00:00Z", EndDate: "NA" },
];
const period = "10 Mar 2026, 09:00 to 10:00";
const night: Mission = { ...idle, StartDate: "2026-03-10T22:10:00Z", EndDate: "2026-03-11T01:05:00Z" };
const ofNight = ["01 : 00 Hrs", "0.00", "0.00 kWh"];
const failure = { runsFailure: { kind: "failed" } as Failure };

it.each<[string, Partial<PanelOptions & MachineHistory>, Mission[], (string | undefined)[]]>([
  ["a run of no time, if it never ran", {}, [], [undefined, "00 : 00 Hrs", "NA", "NA"]],
  ["the page's own words for that", { neverRan: "Never Ran" }, [], ["Never Ran", "00 : 00 Hrs", "NA", "NA"]],
  ["nothing then, where the page wants it so", { hidesMissingRun: true }, [], [undefined]],
  ["that its runs could not be loaded", { neverRan: "Never Ran", ...failure }, [], ["Could not be loaded"]],
  ["a run's zeros", {}, [idle], [period, "01 : 00 Hrs", "0.00", "0.00 kWh"]],
  ["both days of a run past midnight", {}, [night], ["10 Mar 2026, 22:10 to 11 Mar 2026, 01:05", ...ofNight]],
  [
    "no more than the hour of its end, where the page wants it so",
    { lastRunPeriod: { onlyEndTime: true } },
    [night],
    ["10 Mar 2026, 22:10 to 01:05", ...ofNight],
  ],
  ["its own last run that has ended", {}, [...others, idle], [period, "01 : 00 Hrs", "0.00", "0.00 kWh"]],
  [
    "litres where no machine tells its unit",
    { fuelUnit: "L" },
    [idle],
    [period, "01 : 00 Hrs", "0.00 L", "0.00 kWh"],
  ],
  [
    "NA for no litres, if it should",
    { hidesZeroFuel: true },
    [idle],
    [period, "01 : 00 Hrs", "NA", "0.00 kWh"],
  ],
  [
    "NA for no energy, if it should",
    { hidesZeroEnergy: true },
    [idle],
    [period, "01 : 00 Hrs", "0.00", "NA"],
  ],
])("the card of a machine shows %s", (_name, { runsFailure, ...choice }, missions, expected) => {
  setUserZone("UTC");
  const { lastTripDetails, thingValue } = getPanelData({
    thing: { id: 1, name: "DG 1", category: 18 },
    row: { thing_id: 1, time: 0, data: {} },
    digest: { param_data: [] },
    missions,
    runsFailure,
    options: { ...options, ...choice },
  });
  const { date, paramDetails = [], tripLoad } = lastTripDetails!;
  expect([date, ...paramDetails.map(({ value }) => value)]).toEqual(expected);
  expect(tripLoad).toBe(false);
  // It has sent nothing yet.
  expect(thingValue.date).toBe("No Data Received");
});

it.each([
  ["by the runs that burnt some", {}, "10 : 00 Hrs"],
  ["by all runs, where the page counts them so", { countsEveryRun: true }, "15 : 00 Hrs"],
  ["only where the plan includes it", { estimate: "plan" as const }, undefined],
])("how long the fuel will last is told %s", (_name, choice, expected) => {
  const aggregate_data = { calculated_runhour: { sum: 7200 }, fuel_consumption: { sum: 20 } };
  const { tankFigures } = getPanelData({
    thing: {
      id: 1,
      name: "DG 1",
      category: 18,
      thing_details: { capacity: 200 },
      parameters: [reading("fuel", "Fuel", 50, "%")],
    },
    row: { thing_id: 1, time: 1, data: { fuel: 50 } },
    digest: { param_data: [] },
    missions: [{ ...idle, Id: 2, Details: { aggregate_data } }, idle],
    plan: {},
    options: { ...options, estimate: "always", ...choice },
  });
  expect(tankFigures.find(({ key }) => key === "estimated")?.value).toBe(expected);
});

it.each([
  ["of unknown size tells its level in per cent", undefined, 54, "54.00 %", 54],
  ["that is more than full, by its sensor, is full", 200, 130, "200.00 L", 100],
  ["that is empty says so", 200, 0, "0.00 L", 0],
  ["that says nothing of its level isn't called empty", 200, "", "NA", undefined],
])("a fuel tank %s", (_name, capacity, fuel, text, tank_level) => {
  const { tankFigures, tankData } = getPanelData({
    thing: {
      id: 1,
      name: "Tank",
      category: 71,
      parameters: [{ key: "fuel", name: "Fuel", unit: "%" }],
      thing_details: { capacity },
    },
    // The level that goes up and down with every bump is of no interest here.
    row: { thing_id: 1, time: 1, data: { fuel, fuel_raw: 12 } },
    digest: { param_data: [] },
    options: { ...options, lastRun: [] },
  });
  expect([tankFigures[0]!.value, tankData.tank_level]).toEqual([text, tank_level]);
});

it("a compressor's card tells of pressures and of its next service by date, whatever its page shows of others", () => {
  vi.setSystemTime("2026-03-10T10:00:00Z");
  const record = getPanelData({
    thing: {
      id: 1,
      name: "Compressor 1",
      category: 73,
      // By its run hours alone the first service would be next, but its date and the second one's have passed.
      thing_details: { commissioning_date: "2025-06-01T00:00:00.000Z" },
      parameters: [
        reading("rnhr", "Hours", 100),
        reading("ain_press", "Air Pressure", 7, "bar"),
        reading("volt", "Voltage", 400, "V"),
        reading("rpm", "Speed", 0, "RPM"),
      ],
    },
    row: { thing_id: 1, time: 1, data: { ain_press: 7, volt: 400 } },
    digest: { param_data: [] },
    missions: [
      {
        ...idle,
        Details: {
          aggregate_data: {
            calculated_runhour: { sum: 3600 },
            fuel_consumption: { sum: 9 },
            rpm: { avg: 1500 },
          },
        },
      },
    ],
    options: { ...options, readings: ["volt", "ain_press"], lastRun: ["enrg"], hasServiceSchedule: true },
  });
  const told = (figures: { key?: string; value: string }[]) =>
    figures.map(({ key, value }) => `${key} ${value}`).join(", ");
  expect(told(record.parameterValues)).toBe(
    "vbat NA, temp NA, press NA, ain_press 7.00 bar, oil_temp NA, ima_temp NA",
  );
  expect(told(record.lastTripDetails!.paramDetails!)).toBe(
    "calculated_runhour 01 : 00 Hrs, fuel_consumption 9.00, rpm 1500.00 RPM",
  );
  // Who says nothing of its state has stopped.
  expect(record.runningStatus).toBe("Stopped");
  expect(record.maintenance_on).toBe("Next maintenance due: 1150 Hr / 25 Aug 2026");
});
