import { PhaseGauges, type DialLook } from "./PhaseGauges";
import type { PhaseGaugeRecord } from "./records";
import { shownFrequency, shownPowerFactor } from "./shown";

interface Props {
  generator_obj: PhaseGaugeRecord;
  vendor_id?: number | string;
}

/** Falls from 1 at the top to 0 on both sides. */
const powerFactor: DialLook = {
  shownOf: shownPowerFactor,
  markText: (value) => (value === 1 ? "1" : value % 2 === 0 ? "0" : ""),
  ends: ["Leading", "Lagging"],
};

/** What the alternator delivers. */
export const GeneratorGauges = ({ generator_obj, vendor_id }: Props) => (
  <PhaseGauges
    record={generator_obj}
    counters={["enrg"]}
    large={["watt", "pf"]}
    looks={{ pf: powerFactor, hz: { shownOf: (main) => shownFrequency(main, vendor_id) } }}
  />
);
