import { generatorFaults, type Generator } from "./generator";
import { round } from "./noise";
import { readingsOf, unrest } from "./readings";

const { state, reading } = readingsOf<Generator>();

/** What a controller that switches between mains and generator says of itself, as codes. */
export const controllerReadings = [
  state("gcu_mode", "Control Mode", ({ machine }) => (machine.isManual ? 1 : 0)),
  state("mn_hlth_st", "Mains Health", ({ run }) => (run ? 1 : 0)),
  state("gt_brkr_st", "Generator Breaker", ({ run }) => (run ? 1 : 0)),
  reading("amb_temp", "Ambient Temperature", "°C", (moment) => round(28 + 3 * unrest(moment, 41), 1)),
  state("mn_load_st", "Load on Mains", ({ run }) => (run ? 0 : 1)),
  state("gt_load_st", "Load on Generator", ({ run }) => (run ? 1 : 0)),
  state("com_warn_st", "Common Warning", ({ machine, time }) =>
    generatorFaults.some(({ key }) => machine.faults.isSet(key, time)) ? 1 : 0,
  ),
];
