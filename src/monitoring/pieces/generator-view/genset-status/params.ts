import { listOf, numberOf } from "@/data/lenient";
import { getParamDisplayName, getParamDisplayUnit } from "@/data/parameters";
import type { LatestDataRecord, Thing } from "@/data/records";

interface ParameterValue {
  key: string;
  name: string;
  value: string;
}

const yesOrNo = { 0: "No", 1: "Yes" };
const breaker = { 0: "Open", 1: "Closed", 2: "Locked Out", 6: "Error", 7: "Not available" };

/** What the controller of a generator tells, in its order; codes come with their words. */
const states: Record<string, Record<number, string> | undefined> = {
  gcu_mode: { 0: "Auto", 1: "Manual" },
  mn_hlth_st: { 0: "Healthy", 1: "Unhealthy" },
  min_hlthy_hz: undefined,
  min_hlthy_volt: undefined,
  no_of_starts: undefined,
  no_of_trips: undefined,
  crnk_attmpt: undefined,
  max_crnk_attmpt: undefined,
  gt_brkr_st: breaker,
  ut_ckt_brkr_st: breaker,
  def_aft_t1: undefined,
  scr_act_st: yesOrNo,
  emsn_ctrl_sys_sevr_st: yesOrNo,
  wt_in_fuel: yesOrNo,
  time_to_fia: undefined,
  time_remain_ind_ovrd: undefined,
  no_of_ovrd_remain: undefined,
  amb_press: undefined,
  amb_temp: undefined,
  def_con: undefined,
  eng_fuel_rate: undefined,
  eng_fuel_eco: undefined,
  eng_avg_fuel_eco: undefined,
  eng_tot_fuel_used: undefined,
  eng_trip_fuel: undefined,
};

const loads = ["mn_load_st", "gt_load_st"];
const alerts = [
  "gt_norm_stop_st",
  "gt_under_fault",
  "gt_availability",
  "com_shtdn_st",
  "com_elec_trip_st",
  "com_warn_st",
  "com_notificatn_st",
  "under_maintenance",
];

/** What the controller of a generator tells of itself, of the loads that are on, and of what is wrong. */
export function getGensetStatusParams(thing: Thing, { data }: LatestDataRecord) {
  const parameters = listOf(thing.parameters);
  const reported = (keys: readonly string[]) =>
    keys.flatMap((key) => {
      const parameter = parameters.find((one) => one.key === key);
      const value = String(data[key] ?? "");
      return parameter && value ? [{ key, value, unit: parameter.unit }] : [];
    });
  const nameOf = (key: string) => getParamDisplayName(key, parameters) ?? key;
  const raised = (keys: readonly string[]) =>
    reported(keys)
      .filter(({ value }) => Math.trunc(numberOf(value)) === 1)
      .map(({ key }) => ({ key, name: nameOf(key) }));

  const realTimeParam = reported(Object.keys(states)).flatMap(({ key, value, unit }): ParameterValue[] => {
    const words = states[key];
    const text = words ? words[Math.trunc(numberOf(value))] : value;
    const name =
      key === "mn_hlth_st" ? "Mains" : nameOf(key) + (unit ? ` (${getParamDisplayUnit(unit)})` : "");
    return text ? [{ key, name, value: text }] : [];
  });
  return { realTimeParam, loadon: raised(loads), alert: raised(alerts) };
}
