import { mapValues } from "es-toolkit";
import { CustomerSpecificIds, type UserPreferences } from "@/data/access";
import type { Section } from "./builder";

export type ConfigName =
  | "daily_report"
  | "dg_run_report"
  | "fuel_fill_drain_report"
  | "fuel_tank_fill_report"
  | "dg_status_report";

export type ConfigSection = "summary" | "table";

/** Which summary items and columns of a report a customer wants to see. */
export type ReportConfig = Record<ConfigSection, Record<string, boolean>>;

const allOn = (...keys: string[]) => Object.fromEntries(keys.map((key) => [key, true]));

/** The keys are stored on the platform, as they are spelt here. */
export function defaultReportColumns(vendor_id: unknown): Record<ConfigName, ReportConfig> {
  const readings = Number(vendor_id) === CustomerSpecificIds.meterReadingVendor;
  const ratios = !readings;
  return {
    daily_report: {
      summary: {
        ...allOn("total_runhour", "total_energy", "total_fuel_consumed"),
        fuel_consumption_per_hr: ratios,
        fuel_consumed_per_unit_kwh: ratios,
        ...allOn("load", "total_fuel_filled", "total_fuel_drained"),
        energy_generated_per_unit_litre_fuel_consumption: ratios,
      },
      table: {
        ...allOn("runhour", "total_dg_runs", "fuel_consumed", "energy_generated"),
        start_energy: readings,
        end_energy: readings,
        fuel_consumption_per_hr: ratios,
        ...allOn("start_fuel", "end_fuel"),
        fuel_consumed_per_unit_kwh: ratios,
        ...allOn("load_percentage", "fuel_filled"),
        fuel_drained: false,
        energy_generated_per_unit_litre_fuel_consumed: ratios,
      },
    },
    dg_run_report: {
      summary: {
        ...allOn("total_runhour", "total_fuel_consumed"),
        fuel_consumption_per_hr: ratios,
        total_energy: true,
        fuel_consumed_per_unit_kwh: ratios,
        load: true,
        energy_generated_per_unit_litre_fuel_consumed: ratios,
      },
      table: {
        ...allOn("on_time", "off_time", "runhour", "start_fuel", "fuel_consumed", "end_fuel"),
        fuel_consumption_per_hr: ratios,
        energy_generated: true,
        fuel_consumed_per_unit_kwh: ratios,
        load: true,
        energy_generated_per_unit_litre_fuel_consumption: ratios,
      },
    },
    fuel_fill_drain_report: {
      summary: {},
      table: {
        ...allOn("Fuel before refill/drain", "fuel_filled", "fuel_drained", "Fuel after refill/drain"),
        location: false,
      },
    },
    fuel_tank_fill_report: {
      summary: {},
      table: { ...allOn("Fuel before refill", "fuel_filled", "Fuel after refill"), location: false },
    },
    dg_status_report: {
      summary: {},
      table: {
        ...allOn("thing_name", "device_name", "engine_sr_no", "kva", "model", "territory", "customer_name"),
        ...allOn("connectivity_status", "lifetime_runhour", "last_data_rcvd", "dg_state"),
        ...allOn("fault_status", "fault_names"),
      },
    },
  };
}

const hasEntries = (record: unknown): record is Partial<ReportConfig> =>
  typeof record === "object" && record !== null && Object.keys(record).length > 0;

/** Older preferences hold it directly under the report's name. */
export const getSavedReportConfig = (preferences: UserPreferences | undefined, name: ConfigName) =>
  [preferences?.reports?.[name], (preferences as Record<string, unknown> | undefined)?.[name]].find(
    hasEntries,
  );

/** The switches that hold: those that were saved, and the defaults for the rest. */
export function mergeParamConfig(
  { user_preferences, vendor_id }: { user_preferences?: UserPreferences; vendor_id?: unknown },
  name: ConfigName,
): ReportConfig {
  const defaults = defaultReportColumns(vendor_id)[name];
  const saved = getSavedReportConfig(user_preferences, name);
  // What a saved run report doesn't name is off.
  const isWhole = saved !== undefined && name === "dg_run_report";
  const merged = (section: ConfigSection) => ({
    ...Object.fromEntries(Object.entries(defaults[section]).map(([key, isOn]) => [key, isOn && !isWhole])),
    ...saved?.[section],
  });
  return { summary: merged("summary"), table: merged("table") };
}

/** What is stored by now, but for what the user has switched since `shown`. */
export const withSwitched = (stored: ReportConfig, shown: ReportConfig, chosen: ReportConfig): ReportConfig =>
  mapValues(stored, (switches, section) =>
    mapValues(switches, (isOn, key) =>
      chosen[section][key] === shown[section][key] ? isOn : chosen[section][key]!,
    ),
  );

/** A section without what is switched off. */
export function withSwitches<Part extends Section>(section: Part, config: ReportConfig | undefined): Part {
  if (!config) return section;
  const isOnIn = (switches: ReportConfig["table"]) => (item: { switch?: string }) =>
    item.switch === undefined || (switches[item.switch] ?? true);
  return {
    ...section,
    note: isOnIn(config.table)({ switch: section.noteSwitch }) ? section.note : undefined,
    summary: section.summary?.filter(isOnIn(config.summary)),
    columns: section.columns.filter(isOnIn(config.table)),
  };
}

const labels: Partial<Record<string, string>> = {
  total_dg_runs: "DG runs",
  fuel_consumed_per_unit_kwh: "Fuel consumed per kWh",
  energy_generated_per_unit_litre_fuel_consumed: "Energy generated per litre",
  energy_generated_per_unit_litre_fuel_consumption: "Energy generated per litre",
  engine_sr_no: "Engine serial number",
  kva: "KVA",
  last_data_rcvd: "Last data received",
  dg_state: "DG state",
};

const labelOf = (key: string) =>
  labels[key] ?? key.charAt(0).toUpperCase() + key.slice(1).replaceAll("_", " ");

/** The check boxes of a section, and those that are ticked. */
export function getReportConfigOptions(config_object: ReportConfig, section: ConfigSection) {
  const keys = Object.keys(config_object[section]);
  return {
    options: keys.map((value) => ({ label: labelOf(value), value })),
    values: keys.filter((key) => config_object[section][key]),
  };
}
