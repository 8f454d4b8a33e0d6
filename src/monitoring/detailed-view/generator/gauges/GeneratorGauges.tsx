import { PhaseGauges } from "./PhaseGauges";
import type { GaugeValue, PhaseGaugeRecord } from "./records";
import { shownFrequency, shownPowerFactor } from "./shown";

interface Props {
  generator_obj: PhaseGaugeRecord;
  vendor_id?: number | string;
}

/** Leading power factors grow towards 1 from the left, lagging ones from the right. */
const powerFactorMark = (value: number) => ({ 0: "0<br>Leading", 1: "1", 2: "0<br>Lagging" })[value] ?? "";

/** What the alternator delivers. */
export const GeneratorGauges = ({ generator_obj, vendor_id }: Props) => (
  <PhaseGauges
    record={generator_obj}
    counter="enrg"
    large={["watt", "pf"]}
    shownOf={(key: string, main: GaugeValue) => {
      if (key === "pf") return shownPowerFactor(main);
      return key === "hz" ? shownFrequency(main, vendor_id) : undefined;
    }}
    markTextOf={(key) => (key === "pf" ? powerFactorMark : undefined)}
  />
);
