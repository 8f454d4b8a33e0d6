import { PhaseGauges } from "./PhaseGauges";
import type { PhaseGaugeRecord } from "./records";

/** What the mains deliver. */
export const MainsGauges = ({ mains_obj }: { mains_obj: PhaseGaugeRecord }) => (
  <PhaseGauges record={mains_obj} counters={["mt_energy"]} large={["mt_power", "mt_pf"]} />
);
