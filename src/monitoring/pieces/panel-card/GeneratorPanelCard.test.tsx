import { render, screen } from "@testing-library/react";
import { expect, test } from "vitest";
import { fuelFlagsOf } from "@/data/generator-figures";
import type { Thing } from "@/data/records";
import { done } from "@/data/requests/outcome";
import { setUserZone } from "@/data/time";
import { reading } from "../sample-reading";
import { textOf } from "../text-of";
import { FuelPanelCard } from "./FuelPanelCard";
import { GeneratorPanelCard } from "./GeneratorPanelCard";
import { getPanelData } from "./panel-record";

const state = "Stopped DG 1 (125 KVA) 10 Mar 2026, 10:00 Stopped";
const tank = "200L 80.00L (40.00 %) Last Fuel Filled NA";
const hours = "Lifetime Runhour 10 : 00 Hrs";
const run = "Last DG Run Details 10 Mar 2026, 08:00 to 09:00 Run Hour 01 : 00 Hrs";
const burnt = "Burnt 12.00 L";
/** The cards of all compressors have the same six readings. One that isn't measured has neither name nor value. */
const notMeasured = "NA NA";
const ofCompressor = ["Battery 12.50 V", ...Array<string>(5).fill(notMeasured)].join(" ");

test.each<[string, Thing["thing_details"], hasFuel: boolean, told: string[], category?: number]>([
  [
    "a set with all sensors",
    {},
    true,
    [tank, hours, "Battery 12.50 V Last fault - NA", run, burnt, "Energy 48.00 kWh"],
  ],
  [
    "a set with none in its tank",
    {},
    false,
    [hours, "Battery 12.50 V Last fault - NA", run, "Energy 48.00 kWh"],
  ],
  [
    "a set that is watched by its fuel alone",
    { dg_parameter_type: "fuel_only" },
    true,
    [tank, hours, "Last fault - NA", run, burnt],
  ],
  [
    "a mechanical set with a sensor in its tank",
    { dg_parameter_type: "mechanical" },
    true,
    [tank, hours, run, burnt],
  ],
  ["a mechanical set", { dg_parameter_type: "mechanical" }, false, [hours, run]],
  [
    "a compressor, whose tank is of no interest,",
    {},
    true,
    [hours, ofCompressor, "Last fault - NA", run.replace("DG ", ""), burnt, "NA"],
    73,
  ],
])("the card of %s tells what it measures, and no more", (_name, details, hasFuel, told, category = 18) => {
  setUserZone("UTC");
  // As they were when the list came. Since then the machine has sent others.
  const fuel = [
    reading("fuel", "Fuel", 90, "%"),
    reading("fuel_raw", "Sensor", 90, "%"),
    reading("fuel_consumption", "Burnt", 0, "L"),
  ];
  const thing: Thing = {
    id: 1,
    name: "DG 1",
    category,
    thing_details: { capacity: 200, kva: 125, ...details },
    parameters: [
      ...(hasFuel ? fuel : []),
      reading("rnhr", "Hours", 10),
      reading("vbat", "Battery", 11, "V"),
      reading("enrg", "Energy", 900, "kWh"),
    ],
  };
  const sums = { calculated_runhour: 3600, fuel_consumption: 12, enrg: 48 };
  const aggregate_data = Object.fromEntries(Object.entries(sums).map(([key, sum]) => [key, { sum }]));
  const times = { StartDate: "2026-03-10T08:00:00Z", EndDate: "2026-03-10T09:00:00Z" };
  const data = getPanelData({
    thing,
    row: {
      thing_id: 1,
      time: Date.parse("2026-03-10T10:00Z") / 1000,
      // This page goes by the sensor's own reading.
      data: { fuel: 44, fuel_raw: 40, vbat: 12.5 },
      OnOffStatus: "0",
    },
    digest: { param_data: [] },
    faults: done({ faults: [] }),
    missions: [{ Id: 1, ...times, Devices: [1], Details: { aggregate_data } }],
    options: {
      level: "sensor",
      estimate: "never",
      readings: ["vbat"],
      lastRun: ["rnhr", "fuel_consumption", "enrg"],
    },
  });
  render(<GeneratorPanelCard {...fuelFlagsOf(thing)} data={data} client_id={5} application_id={16} />);
  expect(textOf(screen.getByRole("region", { name: "DG 1" }))).toBe(
    [category === 73 ? state.replace(" (125 KVA)", "") : state, ...told].join(" "),
  );
});

test.each([
  ["1", "Running", "Switched On"],
  ["0", "Stopped", "Switched Off"],
  ["", "Stopped", "Switched Off"],
  ["2", "Not Connected", "Offline"],
])(
  "the card of a tank that stands for its generator, of state %j, has the mark %s and says %s",
  (OnOffStatus, mark, state) => {
    setUserZone("UTC");
    const parameters = [reading("fuel", "Fuel", 40, "%"), reading("rnhr", "Hours", 10)];
    const thing: Thing = {
      id: 1,
      name: "Tank 1",
      category: 71,
      thing_details: { capacity: 200 },
      parameters,
    };
    const time = Date.parse("2026-03-10T10:00Z") / 1000;
    const data = getPanelData({
      thing,
      row: { thing_id: 1, time, data: { fuel: 40 }, OnOffStatus },
      digest: { param_data: [] },
      missions: [],
      options: { level: "sensor", estimate: "never", lastRun: [], takesTanksForMachines: true },
    });
    render(<FuelPanelCard data={data} client_id={5} application_id={16} />);
    expect(textOf(screen.getByRole("region", { name: "Tank 1" }))).toBe(
      `${mark} Tank 1 10 Mar 2026, 10:00 ${state} ${tank} ${hours} Last DG Run Details`,
    );
  },
);
