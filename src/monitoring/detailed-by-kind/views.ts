import { compact } from "es-toolkit";
import { fuelFlagsOf, hoursUnitOf } from "@/data/generator-figures";
import { getFaultPreference, setFaultPreference } from "../one-thing/stored-choices";
import { DashboardActivityPanel } from "../pieces/DashboardActivityPanel";
import { ruleTextOf, tagAndAmountOf } from "../pieces/event-texts";
import {
  generatorOptionsOf,
  generatorReadings,
  measuresToday,
  type FaultOptions,
  type OptionsOf,
  type TankOptions,
} from "../pieces/generator-view/options";
import {
  generatorTrendRules,
  generatorTrends,
  neverTrends,
  type TrendRules,
} from "../pieces/generator-view/trends/offered";

/*
 * What each kind of customer sees of one machine. The generator view draws all of them.
 */

const faults: FaultOptions = { onlyActive: getFaultPreference, onSwitch: setFaultPreference };
const runAndFuel = ["rnhr", "fuel_consumption"] as const;
const plainDay = { level: "smoothed", runTitle: "Runhour Trend" } as const;
const narrowTitle = "Last Trip Details";

/** All that the generator's kind allows, as far as the customer's plan has it. */
export const template17View: OptionsOf = (thing, page) => {
  const { id: _, tank, today: generic, lastRun, critical, ...all } = generatorOptionsOf(thing, page);
  const today = generic && { ...generic, valueLabel: undefined };
  const plan = page.plan_description;
  const { today_section = [], last_dg_run_details, critical_trend_kpi } = plan?.detailed_view_section ?? {};
  const figures = [...new Set(today_section)].filter((key) => measuresToday(thing, key));
  const planned = today && figures.length > 0 ? { ...today, figures, charts: figures } : undefined;
  return {
    ...all,
    clock: { time_format: page.user_preferences.time_format, hasDayLabels: true },
    hoursUnit: hoursUnitOf(page.vendor_id),
    tank: tank && { ...tank, estimate: plan?.estimated_runhour ? tank.estimate : undefined },
    today: today?.hasChosenDays ? today : planned,
    faults: all.faults && faults,
    lastRun: last_dg_run_details ? lastRun : undefined,
    critical: critical_trend_kpi ? critical : undefined,
  };
};

const template24Trends: TrendRules = {
  ...generatorTrendRules,
  isSensorFirst: false,
  without: [...neverTrends, "calculated_runhour", "fuel_consumption"],
};

/** What generators run and produce, whatever the plan; of their fuel only the tank. */
export const template24View: OptionsOf = (thing) => {
  const hasTank = !fuelFlagsOf(thing).isWithoutFuel;
  const figures = ["rnhr", "enrg", "load_percentage"] as const;
  return {
    hasGensetStatus: true,
    tank: hasTank ? { level: "smoothed" } : undefined,
    readings: generatorReadings,
    today: {
      ...plainDay,
      machine: "DG",
      figures: ["rnhr", "enrg"],
      charts: compact(["rnhr", hasTank && "fuel_consumption", "enrg"] as const),
    },
    trends: generatorTrends(thing, template24Trends),
    faults,
    activity: { textOf: ruleTextOf },
    lastRun: { title: "Last DG Run Details", narrowTitle, figures },
    critical: { figures, loadWeighedBy: "days" },
  };
};

const compressorTrends: TrendRules = {
  without: [...neverTrends, "fuel", "fuel_consumption", "lat", "long", "start_req", "stop_req"],
  summed: ["calculated_runhour", "fuel_consume"],
  columns: ["calculated_runhour", "fuel_consume"],
};

export const compressorView: OptionsOf = (thing) => ({
  readings: {
    vbat: "Battery Voltage",
    temp: "Coolant Temperature",
    press: "Engine Oil Pressure",
    ain_press: "Air Inlet pressure",
    oil_temp: "Engine Oil Temperature",
    rpm: "Engine RPM",
  },
  today: { ...plainDay, figures: runAndFuel, charts: ["rnhr"] },
  trends: generatorTrends(thing, compressorTrends),
  faults,
  activity: { textOf: ruleTextOf },
  lastRun: { title: "Last Run Details", narrowTitle, figures: ["rnhr", "rpm", "fuel_consumption"] },
  critical: { figures: runAndFuel },
});

export const plainTank: TankOptions = { level: "smoothed", estimate: "all runs", isPlain: true };

/** Generators that are watched through the sensor in their tank. */
export const fuelTankView: OptionsOf = () => ({
  tank: plainTank,
  today: { ...plainDay, machine: "DG", figures: runAndFuel, charts: runAndFuel },
  activity: { textOf: tagAndAmountOf, Panel: DashboardActivityPanel },
  lastRun: { title: "Last DG Run", phoneTitle: narrowTitle, figures: runAndFuel, onlyEndTime: true },
  critical: { figures: runAndFuel, title: "Daily Aggregated Trend" },
  folds: ["today", "critical", "activity", "lastRun"],
});
