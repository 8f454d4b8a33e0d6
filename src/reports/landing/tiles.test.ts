import { expect, test } from "vitest";
import { defaultDgPlanDescription, type PlanDetails } from "@/data/access";
import { ThingCategoryId as Category } from "@/data/records";
import { tileGroupsOf } from "./tiles";

const custom = "Custom Report: custom-reports";
const ofGenerators = [
  "Daily Report: template-reports",
  "Run Report: dg-run-reports",
  "Fault Report: fault-reports",
  "Fuel Fill & Drain Report: fuel-fill-drain",
  "Critical Trends Report: critical-trends-reports",
  "Yesterday's Report: yesterday-data-reports",
  "Summary Report: summary-reports",
  "Parameter Summary Report: parameter-reports",
  "Lifetime Summary Report: lifetime-reports",
  custom,
];

test.each<[string, number[], PlanDetails | undefined, string[]]>([
  ["generators have a report of each kind", [Category.generator], undefined, ofGenerators],
  [
    "a customer without a plan of its own has them all, too",
    [Category.generator],
    defaultDgPlanDescription,
    ofGenerators,
  ],
  [
    "a plan hides what it lacks",
    [Category.generator],
    { reports: { daily_report: true, fault_report: false } },
    [
      "Daily Report: template-reports",
      "Fuel Fill & Drain Report: fuel-fill-drain",
      "Yesterday's Report: yesterday-data-reports",
    ],
  ],
  [
    "a plan brings what it has",
    [Category.generator],
    {
      reports: {
        dg_run_report: true,
        critical_trends_report: true,
        summary_report: true,
        custom_report: true,
      },
    },
    [
      "Run Report: dg-run-reports",
      "Fuel Fill & Drain Report: fuel-fill-drain",
      "Critical Trends Report: critical-trends-reports",
      "Summary Report: summary-reports",
      "Parameter Summary Report: parameter-reports",
      "Lifetime Summary Report: lifetime-reports",
      custom,
    ],
  ],
  ["a plan without any report", [Category.ipCamera], { reports: false }, []],
  [
    "mains meters have no availability",
    [Category.energyMeter],
    undefined,
    ["Daily Report: energy-meter/daily-reports", custom],
  ],
  [
    "DC meters have one",
    [Category.dcEnergyMeter],
    undefined,
    [
      "Daily Report: energy-meter/daily-reports",
      "DC Availability Report: energy-meter/availability-reports",
      custom,
    ],
  ],
  [
    "electric vehicles alone are a fleet, too",
    [Category.electricVehicle],
    undefined,
    ["Daily Report: fleet/daily-reports", "Trip Report: fleet/trip-reports", custom],
  ],
  [
    "tanker trucks have reports as trucks and as tanks",
    [Category.tankerTruck],
    undefined,
    [
      "Vehicle Daily Report: vehicle/daily-reports",
      "Fuel Tanker Daily Report: tanker-truck/daily-reports",
      "Trip Report: tanker-truck/trip-reports",
      "Fuel Fill & Dispense Report: fuel-fill-dispense",
      custom,
    ],
  ],
  [
    "machines, flow meters and stations have their own",
    [Category.electricalMachine, Category.flowMeter, Category.cemsStation],
    undefined,
    [
      "Daily Report: electrical-machines/daily-reports",
      "Run Report: electrical-machines/run-reports",
      "Daily Report: flow-meter/daily-reports",
      "Violation Report: violation-summary-report",
      custom,
    ],
  ],
  [
    "cameras and display boards are never in violation",
    [Category.ipCamera, Category.displayBoard],
    {},
    [custom],
  ],
])("%s", (_, categories, plan, offered) => {
  const groups = tileGroupsOf({ categories: new Set(categories), plan, sendsMessages: false });
  expect(groups.flatMap(({ tiles }) => tiles.map(({ label, page }) => `${label}: ${page}`))).toEqual(offered);
});
