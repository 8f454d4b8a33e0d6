import {
  EngineGauges,
  GeneratorGauges,
  MainsGauges,
  type EngineRecord,
  type PhaseGaugeRecord,
} from "@/monitoring";

const red = "#ff0000";
const green = "#1cd456";
const phases = (...values: (number | string)[]) =>
  ["(R)", "(Y)", "(B)"].map((name, at) => ({ name: `Phase ${name}`, value: values[at] }));

const engine: EngineRecord = {
  rpm: {
    name: "Engine Speed",
    value: 1497.5,
    unit: "rpm",
    min: 0,
    max: 2000,
    limit: [{ color: red, ranges: [1600, 2000] }],
  },
  vbat: { name: "Battery Voltage", value: "NA", unit: "V", min: 0, max: 20 },
  temp: {
    name: "Coolant Temperature",
    value: 112,
    unit: "°C",
    min: 0,
    max: 120,
    limit: [{ color: red, ranges: [100, 120] }],
  },
  fuel: { capacity: 200, percent: 35, last_fuel_filled: { value: "32.58 L", date: "23 Dec 2026, 11:59" } },
  get_cumulative_values: {
    calculated_runhour: { name: "Run Hours", value: "1204:35", unit: "Hr" },
    fuel_consume: { name: "Fuel Consumed", value: 4312.8, unit: "L" },
  },
};

const generator: PhaseGaugeRecord = {
  main: {
    load_percentage: {
      name: "Load Percentage",
      value: 62,
      unit: "%",
      min: 0,
      max: 120,
      limit: [{ color: red, ranges: [90, 120] }],
    },
    enrg: { name: "Active Energy", value: 123_456.78, unit: "kWh", min: 0, max: 0 },
    hz: {
      name: "Frequency",
      value: 50.1,
      unit: "Hz",
      min: 40,
      max: 60,
      limit: [
        { color: green, ranges: [47.5, 52.5] },
        { color: red, ranges: [52.6, 60] },
      ],
      on_off_status: "1",
    },
    pf: { name: "Power Factor", value: 1.8, unit: "", min: 0, max: 2, on_off_status: "1", pf_lag: 1 },
    watt: {
      name: "Active Power",
      value: 48.2,
      unit: "kW",
      min: 0,
      max: 200,
      limit: [{ color: red, ranges: [190, 200] }],
    },
  },
  phase: { enrg: [], watt: phases(16.1, 16, 16.1) },
  minorParams: [{ main: { name: "Apparent Power", value: "60.30 kVA" }, phase_value: phases(20.1, 0, "NA") }],
};

const mains: PhaseGaugeRecord = {
  main: {
    mvol: {
      name: "L-N Voltage",
      value: 231,
      unit: "V",
      min: 0,
      max: 300,
      limit: [
        { color: green, ranges: [207, 253] },
        { color: red, ranges: [253, 300] },
      ],
    },
    mt_pf: { name: "Power Factor", value: 0.92, unit: "", min: 0, max: 1 },
  },
  phase: { mvol: phases(230.456, 0, "NA") },
  minorParams: [],
};

export default function MachineGauges() {
  return (
    <div style={{ display: "grid", gap: 24 }}>
      <EngineGauges engine_obj={engine} hasFuel />
      <GeneratorGauges generator_obj={generator} />
      <GeneratorGauges
        generator_obj={{
          ...generator,
          main: { hz: { ...generator.main["hz"]!, on_off_status: "0" } },
          minorParams: [],
        }}
      />
      <MainsGauges mains_obj={mains} />
    </div>
  );
}
