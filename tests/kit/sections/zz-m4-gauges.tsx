import { EngineGauges } from "@/monitoring/detailed-view/generator/gauges/EngineGauges";
import { GeneratorGauges } from "@/monitoring/detailed-view/generator/gauges/GeneratorGauges";
import { MainsGauges } from "@/monitoring/detailed-view/generator/gauges/MainsGauges";
const red = (a: number, b: number) => ({ color: "#ff0000", ranges: [a, b] as const });
const ph = (...v: (number | string)[]) => v.map((value, i) => ({ name: `Current ${["(R)", "(Y)", "(B)"][i]}`, value }));
export default function Gauges() {
  return (
    <>
      <GeneratorGauges
        generator_obj={{
          main: {
            load_percentage: { name: "Load Percentage", value: 63.2, unit: "%", min: 0, max: 120, limit: [red(90, 120)] },
            enrg: { name: "Active Energy", value: 123456.78, unit: "kWh", min: 0, max: 1 },
            hz: { name: "Frequency", value: 50.1, unit: "Hz", min: 40, max: 60, on_off_status: "1", limit: [{ color: "#1cd456", ranges: [47.5, 52.5] }, red(52.6, 60)] },
            pf: { name: "Power Factor", value: 1.8, pf_lag: 1, unit: "", min: 0, max: 2, on_off_status: "1" },
            curr: { name: "Current", value: 86, unit: "A", min: 0, max: 150, limit: [red(140, 150)] },
            watt: { name: "Active Power", value: 45, unit: "kW", min: 0, max: 200, limit: [red(190, 200)] },
            volt: { name: "L-N Voltage", value: 231, unit: "V", min: 0, max: 300, limit: [{ color: "#1cd456", ranges: [207, 253] }, red(253, 300)] },
          },
          phase: { curr: ph(230.456, 0, "NA"), watt: ph(15, 14, 16), volt: ph(230, 231, 232), enrg: ph(1, 2, 3) },
          minorParams: [{ main: { name: "Apparent Power", value: "52.10 kVA" }, phase_value: ph(17, 17, 18) }, { main: { name: "Reactive Power", value: "12.10 kVAr" }, phase_value: [] }],
        }}
      />
      <h2>stopped</h2>
      <GeneratorGauges generator_obj={{ main: { hz: { name: "Frequency", value: 0, unit: "Hz", min: 40, max: 60, on_off_status: "0" }, pf: { name: "Power Factor", value: 0, unit: "", min: 0, max: 2, on_off_status: "0" } }, phase: {}, minorParams: [] }} />
      <h2>mains</h2>
      <MainsGauges mains_obj={{ main: { mt_pf: { name: "Power Factor", value: 0.92, unit: "", min: 0, max: 1 }, mfreq: { name: "Frequency", value: 50, unit: "Hz", min: 0, max: 60 }, mt_energy: { name: "Active Energy", value: "NA", unit: "kWh", min: 0, max: 1 } }, phase: {}, minorParams: [] }} />
      <h2>engine</h2>
      <EngineGauges
        hasFuel
        engine_obj={{
          vbat: { name: "Battery Voltage", value: 12.6, unit: "V", min: 0, max: 20 },
          rpm: { name: "Engine Speed", value: 1498, unit: "rpm", min: 0, max: 2000, limit: [red(1600, 2000)] },
          press: { name: "Lube Oil Pressure", value: "NA", unit: "bar", min: 0, max: 10, limit: [red(8, 10)] },
          fuel: { capacity: 200, level: 70, last_fuel_filled: { value: "42.34 L", date: "25 Dec 2026, 10:10" } },
          get_cumulative_values: { calculated_runhour: { name: "Runhour", value: "1204:30", unit: "Hr" }, fuel_consume: { name: "Fuel Consumed", value: 1234.5, unit: "L" } },
        }}
      />
    </>
  );
}
