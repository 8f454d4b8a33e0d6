import { render } from "@testing-library/react";
import { expect, test } from "vitest";
import { fuelFlagsOf } from "@/data/generator-figures";
import type { Thing } from "@/data/records";
import { done } from "@/data/requests/outcome";
import { setUserZone } from "@/data/time";
import { reading } from "../sample-reading";
import { linesOf } from "../text-of";
import { FuelPanelCard } from "./FuelPanelCard";
import { GeneratorPanelCard } from "./GeneratorPanelCard";
import { getPanelData } from "./panel-record";

const tank = [
  ...["200L", "80.00L", "(40.00 %)", "Estimated Runhour NA"],
  "Last Fuel Filled 90.00 L (Filled on 09 Mar 2026, 18:00 )",
];
const readings = [
  ...["Battery 12.50 V", "Coolant 82.00 °C", "Oil 4.50 bar"],
  ...["Voltage 231.00 V", "Current 20.00 A", "Power 14.20 kW"],
];
const fault = "Last fault - NA";
const [burnt, energy] = ["Burnt 12.00 L", "Energy 48.00 kWh"];

function cardOf(details: Thing["thing_details"] = {}, hasFuel = true, category = 18) {
  setUserZone("UTC");
  // As they were when the list came. Since then the machine has sent others.
  const fuel = [
    reading("fuel", "Fuel", 90, "%"),
    reading("fuel_raw", "Sensor", 90, "%"),
    reading("fuel_consumption", "Burnt", 0, "L"),
  ];
  const filling = { data: { fuel_filled: 90 }, event_time: Date.parse("2026-03-09T18:00Z") / 1000 };
  const thing: Thing = {
    id: 1,
    name: "DG 1",
    category,
    thing_details: { capacity: 200, kva: 125, ...details },
    latest_events: { tags: { "Fuel Filled": filling } },
    parameters: [
      ...(hasFuel ? fuel : []),
      reading("rnhr", "Hours", 10),
      reading("vbat", "Battery", 11, "V"),
      reading("temp", "Coolant", 82, "°C"),
      reading("press", "Oil", 4.5, "bar"),
      reading("volt", "Voltage", 231, "V"),
      reading("curr", "Current", 20, "A"),
      reading("watt", "Power", 14.2, "kW"),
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
      data: { fuel: 44, fuel_raw: 40, vbat: 12.5, temp: 82, press: 4.5, volt: 231, curr: 20, watt: 14.2 },
      OnOffStatus: "0",
    },
    digest: { param_data: [] },
    faults: done({ faults: [] }),
    maintenance: "Maintenance due at 3 days",
    missions: [{ Id: 1, ...times, Devices: [1], Details: { aggregate_data } }],
    options: { level: "sensor", estimate: "always", lastRun: ["rnhr", "fuel_consumption", "enrg"] },
  });
  const { container, unmount } = render(
    <GeneratorPanelCard {...fuelFlagsOf(thing)} data={data} client_id={5} application_id={16} />,
  );
  const lines = linesOf(container);
  unmount();
  return lines;
}

test("the card of a generator with all sensors tells all that it measures, and no more", () => {
  expect(cardOf()).toEqual([
    ...["Stopped DG 1 (125 KVA)", "10 Mar 2026, 10:00", "Stopped"],
    ...tank,
    "Lifetime Runhour 10 : 00 Hrs",
    ...readings,
    ...["Maintenance due at 3 days", fault],
    ...["Last DG Run Details", "10 Mar 2026, 08:00 to 09:00", "Run Hour 01 : 00 Hrs", burnt, energy],
  ]);
});

test.each<
  [string, Thing["thing_details"], hasFuel: boolean, lacks: string[], instead?: string[], category?: number]
>([
  ["a set with no sensor in its tank", {}, false, [...tank, burnt]],
  [
    "a set that is watched by its fuel alone",
    { dg_parameter_type: "fuel_only" },
    true,
    [...readings, energy],
  ],
  [
    "a mechanical set with a sensor in its tank",
    { dg_parameter_type: "mechanical" },
    true,
    [...readings, fault, energy],
  ],
  [
    "a mechanical set",
    { dg_parameter_type: "mechanical" },
    false,
    [...tank, ...readings, fault, burnt, energy],
  ],
  [
    "a compressor, whose tank is of no interest,",
    {},
    true,
    ["Stopped DG 1 (125 KVA)", ...tank, ...readings.slice(3), "Last DG Run Details", energy],
    // The cards of all compressors have the same six readings. One that isn't measured has neither name nor value.
    ["Stopped DG 1", ...Array<string>(3).fill("NA NA"), "Last Run Details", "NA"],
    73,
  ],
])("the card of %s lacks what that doesn't measure, and nothing else", (...row) => {
  const [, details, hasFuel, lacks, instead = [], category] = row;
  const [all, own] = [cardOf(), cardOf(details, hasFuel, category)];
  expect(all.filter((line) => !own.includes(line)).sort()).toEqual(lacks.sort());
  expect(own.filter((line) => !all.includes(line)).sort()).toEqual(instead.sort());
});

function tankCardOf(OnOffStatus: string) {
  setUserZone("UTC");
  const parameters = [reading("fuel", "Fuel", 40, "%"), reading("rnhr", "Hours", 10)];
  const thing: Thing = { id: 1, name: "Tank 1", category: 71, thing_details: { capacity: 200 }, parameters };
  const time = Date.parse("2026-03-10T10:00Z") / 1000;
  const data = getPanelData({
    thing,
    row: { thing_id: 1, time, data: { fuel: 40 }, OnOffStatus },
    digest: { param_data: [] },
    missions: [],
    options: { level: "sensor", estimate: "never", lastRun: [], takesTanksForMachines: true },
  });
  return linesOf(render(<FuelPanelCard data={data} client_id={5} application_id={16} />).container);
}

test("the card of a tank that stands for its generator tells of its fuel and of the generator's runs", () => {
  expect(tankCardOf("1")).toEqual([
    "Running Tank 1",
    "10 Mar 2026, 10:00",
    "Switched On",
    ...["200L", "80.00L", "(40.00 %)", "Last Fuel Filled NA"],
    "Lifetime Runhour 10 : 00 Hrs",
    "Last DG Run Details",
  ]);
});

test.each([
  ["1", "Running", "Switched On"],
  ["0", "Stopped", "Switched Off"],
  ["", "Stopped", "Switched Off"],
  ["2", "Not Connected", "Offline"],
])(
  "the card of a tank that stands for its generator, of state %j, has the mark %s and says %s",
  (state, mark, said) => {
    expect(tankCardOf(state)).toEqual(expect.arrayContaining([`${mark} Tank 1`, said]));
  },
);
