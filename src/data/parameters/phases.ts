/** The same quantity as a whole and on each of the three phases. */
export interface PhaseGroup {
  /**
   * Names the group, not a parameter: the group `generator_ln_volt` has its whole in the parameter
   * `volt`. It starts with "m" just for the mains, which the test of this table relies on.
   */
  key: string;
  /**
   * Text for people. A group of the mains must have a name that starts with "Mains", as the test
   * tells the two sources apart by it.
   */
  name: string;
  /** Keys of the parameters: the whole, then the phases. */
  phase: readonly [whole: string, red: string, yellow: string, blue: string];
}

/**
 * The rest parameter has the tuple's type, so a group with three or five keys does not compile.
 * Their order is not checked by the compiler: the whole comes first, then red, yellow and blue.
 * Between two phases the same places hold `ry`, `yb` and `br`, as in `volt_p`, `gvol_ry`,
 * `gvol_yb`, `gvol_br`.
 */
const group = (key: string, name: string, ...phase: PhaseGroup["phase"]): PhaseGroup => ({
  key,
  name,
  phase,
});

/** What generators and mains measure by phase, with a colour for each place of `phase`. */
export const phaseParameterTable: { paramArray: readonly PhaseGroup[]; phaseColor: readonly string[] } = {
  paramArray: [
    group("generator_ln_volt", "Generator L-N Voltage", "volt", "gvol_r", "gvol_y", "gvol_b"),
    group("generator_ll_volt", "Generator L-L Line Voltage", "volt_p", "gvol_ry", "gvol_yb", "gvol_br"),
    group("generator_active_power", "Generator Active Power", "watt", "gpow_r", "gpow_y", "gpow_b"),
    group("generator_apparent_power", "Generator Apparent Power", "apow", "gapow_r", "gapow_y", "gapow_b"),
    group("generator_reactive_power", "Generator Reactive Power", "rpow", "grpow_r", "grpow_y", "grpow_b"),
    group("generator_power_factor", "Generator Power Factor", "pf", "gpf_r", "gpf_y", "gpf_b"),
    group("generator_frequency", "Generator Frequency", "hz", "hz_r", "hz_y", "hz_b"),
    group("generator_load_curr", "Load Current", "curr", "cur_ir", "cur_iy", "cur_ib"),
    group("mains_ln_volt", "Mains L-N Voltage", "mvol", "mvol_r", "mvol_y", "mvol_b"),
    group("mains_ll_volt", "Mains L-L Voltage", "mvolt_p", "mvol_ry", "mvol_yb", "mvol_br"),
    group("mains_active_power", "Mains Active Power", "mt_power", "mpow_r", "mpow_y", "mpow_b"),
    group("mains_apparent_power", "Mains Apparent Power", "ma_power", "mapow_r", "mapow_y", "mapow_b"),
    group("mains_ln_reactive_power", "Mains Reactive Power", "mr_power", "mrpow_r", "mrpow_y", "mrpow_b"),
    group("mains_power_factor", "Mains Power Factor", "mt_pf", "mpf_r", "mpf_y", "mpf_b"),
    group("mains_frequency", "Mains Frequency", "mfreq", "mfreq_r", "mfreq_y", "mfreq_b"),
  ],
  phaseColor: ["#F1C71D", "#A5BDE7", "#BCAA7D", "#EF6700"],
};
