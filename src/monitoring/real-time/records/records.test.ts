import { mapValues } from "es-toolkit";
import { expect, test } from "vitest";
import type { Event, ThingAttributes } from "@/data/records";
import { activityRecordOf } from "./activity";
import { buildGauges } from "./builder";
import { categoryTable } from "./category";
import { engineParamData } from "./engine";
import {
  electricalMachineTable,
  engineTable,
  generatorParamData,
  mainsTable,
  type Machine,
} from "./standard";
import { engineTabKeys, getTabDataToRender } from "./tabs";
import { fixedEngineTable, fixedGeneratorTable, fixedMainsTable, getCurrActpowValue } from "./template-24";

type Values = Record<string, string | number>;

function machineOf(data: Values, thing_details: ThingAttributes = {}, vendor_id?: number): Machine {
  const parameters = Object.keys(data).map((key) => ({ key, name: key }));
  return {
    thing: { id: 1, name: "DG", category: 18, parameters, thing_details },
    row: { thing_id: 1, time: 1, type: "raw", data },
    param_data: parameters,
    vendor_id,
    width: 1200,
  };
}

test.each<[Values, ThingAttributes, string[]]>([
  [{ fuel: 1, mc_st: 0 }, {}, ["engine", "generator"]],
  [{ fuel: 1, volt: 1, mvol: 1 }, { dg_parameter_type: "fuel_only" }, ["engine"]],
  [{ mvol: "", mfreq: "" }, {}, ["mains"]],
])("%o %o has the tabs %o", (data, details, tabs) => {
  const { thing, row } = machineOf(data, details);
  expect(getTabDataToRender(thing, row, engineTabKeys).map(({ key }) => key)).toEqual(tabs);
});

test.each([
  [1062, 100, 167.004, 96],
  [1062, undefined, 150, 200],
  [1121, 100, 300, 200],
  [7, 100, 150, 200],
])("partner %s with %s kVA: current to %s, power to %s", (vendor_id, kva, current, power) => {
  const { main } = generatorParamData(machineOf({ curr: 1, watt: 1 }, { kva }, vendor_id));
  expect(main["curr"]!.max).toBeCloseTo(current);
  expect(main["watt"]!.max).toBeCloseTo(power);
});

test.each<[Values, string, number | string]>([
  [{ pf: 0.8, pf_lag: "1" }, "pf", 1.8],
  [{ pf: "0.95", pf_lag: 0 }, "pf", 0.95],
  [{ pf: "", pf_lag: 1 }, "pf", "NA"],
  [{ enrg: -1, calculated_energy: 12 }, "enrg", 12],
  [{ enrg: 30, calculated_energy: 12 }, "enrg", 30],
  [{ watt: 0 }, "watt", 0],
  [{ watt: -1 }, "watt", "NA"],
])("%o shows %s as %s", (data, key, value) => {
  const machine = machineOf(data);
  expect(generatorParamData(machine).main[key]!.value).toBe(value);
  // The fixed dials say the same; the power factor is none of them.
  const fixed = buildGauges(machine, fixedGeneratorTable(machine)).main[key];
  expect(fixed?.value).toBe(key === "pf" ? undefined : value);
});

test.each<[Values, number | string]>([
  [{ mt_energy: 30, calculated_energy: 12 }, 30],
  [{ mt_energy: -1, calculated_energy: 12 }, 12],
  [{ mt_energy: "" }, "NA"],
])("of the mains, %o has the energy of its own meter, or what the platform adds up: %s", (data, energy) => {
  const machine = machineOf({ mvol: 0, mfreq: 50, mt_pf: 0.9, mvolt_p: 400, mt_power: -1, ...data });
  const valuesOf = (table = mainsTable(machine)) =>
    mapValues(buildGauges(machine, table).main, ({ value }) => value);
  const told = { mvol: 0, mfreq: 50, mt_pf: 0.9, mvolt_p: 400, mt_power: "NA", mt_energy: energy };
  expect(valuesOf()).toEqual(told);
  expect(valuesOf(electricalMachineTable(machine))).toEqual(told);
});

test("unit and scale are the thing's own, and an unknown level is no empty tank", () => {
  const machine = machineOf({ press: 40, fuel: "" }, { capacity: 100 });
  machine.param_data = [{ key: "press", name: "press", unit: "bar" }];
  machine.thing.parameters![0]!.unit = "psi";
  const levelOf = () => engineParamData(machine, engineTable(machine)).fuel!.percent;
  expect(engineParamData(machine, engineTable(machine)).press).toMatchObject({ unit: "psi", max: 100 });
  expect(levelOf()).toBeUndefined();
  machine.row.data["fuel"] = 0;
  expect(levelOf()).toBe(0);
});

test.each([
  [-5, "°C", 0, 120, [100, 120]],
  [23, "°F", 32, 248, [212, 248]],
  [268, "K", 273, 393, [373, 393]],
])("in frost, %s %s are told as they are, on a scale from %s to %s", (value, unit, min, max, ranges) => {
  const machine = machineOf({ temp: value });
  machine.thing.parameters![0]!.unit = unit;
  const { temp } = engineParamData(machine, engineTable(machine));
  expect(temp).toMatchObject({ value, min, max, limit: [{ ranges }] });
});

test.each([
  ["12", 20],
  [24, 40],
  [undefined, 40],
])("the dial of a battery of %s V ends at %d", (battery_voltage, max) => {
  const machine = machineOf({ vbat: 12.6 }, { battery_voltage } as ThingAttributes);
  expect(engineParamData(machine, engineTable(machine)).vbat).toMatchObject({ value: 12.6, max });
});

test("phases are those that the thing has; fixed dials always have three", () => {
  const machine = machineOf({ mvolt_p: 400, mvol_ry: 0, mvol_br: 401, mrun_hr: 3725 });
  const textsOf = (table = mainsTable(machine)) =>
    buildGauges(machine, table).phase["mvolt_p"]!.map(({ name, value }) => `${name} ${value}`);
  expect(textsOf()).toEqual(["(RY) 0", "(BR) 401"]);
  expect(textsOf(fixedMainsTable(machine))).toEqual(["(R) NA", "(Y) NA", "(B) 401"]);
  const { main, minorParams } = buildGauges(machine, electricalMachineTable(machine));
  expect(Object.keys(main)).toEqual(["mvolt_p"]);
  expect(minorParams.map((minor) => minor.main.value)).toEqual(["1 hour, 2 minutes, 5 seconds"]);
});

test.each([390, 600, 800, 1700])("at %i px each part of a set has all its fixed dials", (width) => {
  const machine = { ...machineOf({}), width };
  const dials = [fixedGeneratorTable(machine), fixedMainsTable(machine)].map(({ lines }) => lines.length);
  const engine = Object.values(engineParamData(machine, fixedEngineTable(machine)));
  expect([...dials, engine.filter(Boolean).length]).toEqual([6, 6, 6]);
});

test.each([390, 800, 1200, 1700])("at %i px a set has a dial for each of its readings", (width) => {
  const engine = ["fuel", "rpm", "vbat", "temp", "press", "fuel_press"];
  const generator = ["load_percentage", "enrg", "hz", "pf", "curr", "watt", "volt"];
  const mains = ["mvol", "mt_energy", "mfreq", "mt_pf", "mvolt_p", "mt_power"];
  const readings = [...engine, ...generator, ...mains].map((key) => [key, 1] as const);
  const machine = { ...machineOf(Object.fromEntries(readings)), width };
  const records = [generatorParamData(machine).main, buildGauges(machine, mainsTable(machine)).main];
  expect(records.map((record) => Object.keys(record).sort())).toEqual([generator.sort(), mains.sort()]);
  expect(engineParamData(machine, engineTable(machine))).toMatchObject(
    Object.fromEntries(engine.map((key) => [key, expect.anything()])),
  );
});

test.each([
  [undefined, 7.5],
  ["62.5", 62.5],
  [170, 160],
  ["big", 10],
])("a set of %s kVA has the scales of %s", (kva, rating) => {
  expect(getCurrActpowValue(kva)[0]).toBe(rating);
});

test.each([
  [50, 55, [50, 55]],
  ["0", 30, undefined],
  ["none", 30, undefined],
])(
  "a flow meter of at most %s has a dial to %s, with red only above a known limit",
  (max_flow_rate, max, red) => {
    const real_time = [
      { key: "flow", visualization: "meter", max_value: 30 },
      { key: "t_flow", visualization: "table" },
    ];
    const thing = { id: 1, name: "Meter", category: 86, thing_details: { max_flow_rate } };
    const { lines } = categoryTable(thing, { id: 86, name: "Flow", pages: { real_time } });
    expect(lines.map((line) => [line.max, line.limit?.[0]!.ranges])).toEqual([[max, red]]);
  },
);

test("today's events say their rule, older ones their message as well", () => {
  const eventAt = (generated_at: number, rule_template_name?: string) =>
    ({
      entity_id: 1,
      generated_at,
      message: "DG - Low fuel - 3 L",
      details: { rule_template_name },
    }) as Event;
  // One that no rule has named has nothing but its message.
  const events = [eventAt(1001), eventAt(1000, "Fuel"), eventAt(999, "Fuel")];
  const record = activityRecordOf(events, [], machineOf({}).thing, 1000);
  expect(record.todayActivities.map(({ event }) => event)).toEqual([" - Low fuel", "Fuel"]);
  expect(record.activityViolance.map(({ event }) => event)).toEqual(["Fuel - Low fuel"]);
});

test.each([
  ["psi", 100, [0, 35]],
  ["bar", 10, [8, 10]],
])("template 24's dial of the oil pressure fits %s", (unit, max, ranges) => {
  const machine = machineOf({ press: 45 });
  machine.param_data = machine.thing.parameters = [{ key: "press", name: "press", unit }];
  const { press } = engineParamData(machine, fixedEngineTable(machine));
  expect(press).toMatchObject({ max, limit: [{ ranges }] });
});
