import type { PlanDetails } from "@/data/access";
import type { ThingsDigest } from "@/data/digest";
import {
  energyUnitOf,
  estimatedSecondsOf,
  figureText,
  fuelLevelOf,
  hoursText,
  hoursUnitOf,
  knownParameters,
  lastFaultOf,
  lastFillOf,
  lastRunOf,
  lifetimeSecondsOf,
  litresOf,
  NO_VALUE,
  readingText,
  runFiguresOf,
  runPeriodText,
  unitOf,
  type PeriodOptions,
} from "@/data/generator-figures";
import type { Faults, LatestRow } from "@/data/live";
import { getServiceDueText } from "@/data/maintenance";
import { RunStatus, ThingCategoryId, type Mission, type Thing, type TimeFormat } from "@/data/records";
import { type Failure, type Outcome, shareOf } from "@/data/requests/outcome";
import { hasRemoteControl } from "@/data/things";
import { formatTimeByPreference } from "@/data/time";
import { machineWord } from "../machines/machine-word";
import type { CardFigure, CardTrip, PanelCardData } from "./card-data";

/** What the pages that show a machine's card do differently. */
export interface PanelOptions {
  /** Which reading of the fuel level goes first. */
  level: "sensor" | "smoothed";
  /** Whether the card says how long the fuel will last. */
  estimate: "plan" | "always" | "never";
  /** The estimate counts runs without fuel or run time, too. */
  countsEveryRun?: boolean;
  /** A tank stands for the generator that draws from it: it has a state, runs and an estimate. */
  takesTanksForMachines?: boolean;
  /** Figures of the last run; "plan" takes those that the customer's plan names. */
  lastRun: "plan" | readonly string[];
  lastRunPeriod?: Omit<PeriodOptions, "time_format">;
  /** Of a machine that never ran, the card shows no figures. */
  hidesMissingRun?: boolean;
  /** Stands for the period of a machine that never ran. */
  neverRan?: string;
  neverReceived?: string;
  /** Unit of the last run's fuel, where the machines don't tell theirs. */
  fuelUnit?: string;
  /** A last run of no litres reads like one of which nobody knows. */
  hidesZeroFuel?: boolean;
  /** The same of one that made no energy. */
  hidesZeroEnergy?: boolean;
  /** Live readings of the card, six generator ones by default. */
  readings?: readonly string[];
  /** The next service follows the fixed schedule of a machine's first years, not the customer's services. */
  hasServiceSchedule?: boolean;
}

const SIX_READINGS = ["vbat", "temp", "press", "volt", "curr", "watt"];
const DATE = "DD MMM YYYY, HH:mm";

/** What the card of a compressor tells, whatever its page's options say: it has neither phases nor a load. */
export const compressorFigures = {
  readings: ["vbat", "temp", "press", "ain_press", "oil_temp", "ima_temp"],
  lastRun: ["rnhr", "fuel_consumption", "rpm"],
} satisfies Partial<PanelOptions>;

/** What a card asks for beside its machine. */
export interface MachineHistory {
  /** Absent while they are asked for. */
  missions?: readonly Mission[];
  /** The runs could not be had, or not be renewed. */
  runsFailure?: Failure;
  faults?: Outcome<Faults>;
}

/** Runs that are known already stay when they can't be renewed, but the card says so. */
export const runsIn = (news: Outcome<Mission[]>, { missions = [] }: MachineHistory = {}): MachineHistory =>
  news.kind === "done" ? { missions: news.reply, runsFailure: undefined } : { missions, runsFailure: news };

export interface PanelInput extends MachineHistory {
  thing: Thing;
  row: LatestRow;
  digest: Pick<ThingsDigest, "param_data">;
  maintenance?: string;
  plan?: PlanDetails;
  vendor_id?: number;
  time_format?: TimeFormat;
  options: PanelOptions;
}

export function ratingText(thing: Thing | undefined): string {
  const kva = Number.parseFloat(String(thing?.thing_details?.kva));
  return Number.isNaN(kva) ? "" : `(${kva} KVA)`;
}

/** Cards and lists show none of a fuel tank. */
export const kvaText = (thing: Thing | undefined): string =>
  thing?.category === ThingCategoryId.fuelTank ? "" : ratingText(thing);

const runningWords: Record<string, string | undefined> = {
  [RunStatus.running]: "Running",
  [RunStatus.notConnected]: "Not Connected",
};
export const runningText = (status?: string) => runningWords[status ?? ""] ?? "Stopped";

/** One that stands for no generator is connected or not, and has neither runs, faults nor a switch. */
export const isPlainTank = (thing: Thing, options: PanelOptions) =>
  thing.category === ThingCategoryId.fuelTank && !options.takesTanksForMachines;

function fuelFigures({
  thing,
  row,
  missions,
  runsFailure,
  plan,
  vendor_id,
  options,
}: PanelInput): CardFigure[] {
  const { capacity } = thing.thing_details ?? {};
  const level = fuelLevelOf(row.data, thing, options.level);
  const litres = litresOf(level, capacity);
  const filled = {
    key: "last_fuel_filled",
    name: "Last Fuel Filled",
    value: figureText(lastFillOf(thing).litres, "L"),
  };
  if (isPlainTank(thing, options)) {
    const value = litres === undefined ? figureText(level, "%") : figureText(litres, "L");
    return [{ key: "current_fuel_level", name: "Current Fuel Level", value }, filled];
  }
  const estimates = options.estimate === "plan" ? plan?.estimated_runhour : options.estimate === "always";
  if (!estimates) return [filled];
  const seconds = estimatedSecondsOf(missions ?? [], litres, options.countsEveryRun);
  const isUnknown = runsFailure && !missions?.length;
  const value = isUnknown ? "Could not be loaded" : hoursText(seconds, hoursUnitOf(vendor_id));
  return [{ key: "estimated", name: "Estimated Runhour", value }, filled];
}

function lastRunFigures({ thing, digest, missions, plan, vendor_id, options }: PanelInput): CardFigure[] {
  const run = runFiguresOf(lastRunOf(missions ?? [], thing.id), thing);
  const parameters = knownParameters(thing, digest);
  const unit = (key: string) => unitOf(parameters, key);
  const nameOf = (key: string) => parameters.find((parameter) => parameter.key === key)?.name ?? "";
  const fuel = options.hidesZeroFuel && !run.fuel ? undefined : run.fuel;
  const energy = options.hidesZeroEnergy && !run.energy ? undefined : run.energy;
  const known: Record<string, CardFigure> = {
    rnhr: {
      key: "calculated_runhour",
      name: nameOf("calculated_runhour") || "Run Hour",
      value: hoursText(run.seconds, hoursUnitOf(vendor_id)),
    },
    fuel_consumption: {
      key: "fuel_consumption",
      name: nameOf("fuel_consumption"),
      value: figureText(fuel, unit("fuel_consumption") || options.fuelUnit),
    },
    enrg: {
      key: "enrg",
      name: nameOf("enrg") || nameOf("calculated_energy"),
      value: figureText(energy, energyUnitOf(thing)),
    },
    load_percentage: {
      key: "load_percentage",
      name: nameOf("load_percentage"),
      value: figureText(run.load, unit("load_percentage")),
    },
    rpm: { key: "rpm", name: nameOf("rpm"), value: figureText(run.rpm, unit("rpm")) },
  };
  const keys =
    options.lastRun === "plan"
      ? (plan?.dashboard_view_section?.last_dg_run_parameters ?? [])
      : options.lastRun;
  return keys.flatMap((key) => known[key] ?? []);
}

function lastRunOfCard(input: PanelInput): CardTrip | undefined {
  const { thing, missions, plan, time_format, options } = input;
  if (options.lastRun === "plan" && !plan?.dashboard_view_section?.last_dg_run) return undefined;
  const run = lastRunOf(missions ?? [], thing.id);
  const withoutRun = input.runsFailure ? "Could not be loaded" : options.neverRan;
  return {
    heading: machineWord([thing]) === "DG" ? "Last DG Run Details" : "Last Run Details",
    date: run ? runPeriodText(run, { ...options.lastRunPeriod, time_format }) : withoutRun,
    paramDetails: !run && (input.runsFailure || options.hidesMissingRun) ? [] : lastRunFigures(input),
    tripLoad: missions === undefined,
  };
}

/** The card of one machine; pages add what only they know, like its position or its fuel charts. */
export function getPanelData(given: PanelInput): PanelCardData {
  const { thing, row, digest, faults, time_format, vendor_id } = given;
  const figures = thing.category === ThingCategoryId.compressor ? compressorFigures : {};
  const options = { ...given.options, ...figures };
  const input = { ...given, options };
  const details = thing.thing_details ?? {};
  const isTank = isPlainTank(thing, options);
  const parameters = knownParameters(thing, digest);
  const fill = lastFillOf(thing);
  const level = fuelLevelOf(row.data, thing, options.level);
  const date = (at: number) => formatTimeByPreference(time_format, at, DATE);

  return {
    panelId: thing.id,
    category: thing.category,
    thingValue: {
      thing_name: thing.name,
      date: row.time ? date(row.time) : (options.neverReceived ?? "No Data Received"),
    },
    kva: kvaText(thing),
    dgStatus: row.OnOffStatus ?? "",
    runningStatus: runningText(row.OnOffStatus),
    commandStatus: thing.commands,
    dg_lock_status: String(details.dg_lock_status ?? "0"),
    isControlEnabled: hasRemoteControl(thing),
    isThingMechanicalDG: details.dg_parameter_type === "mechanical",
    is_moving: false,
    tankData: {
      tank_level: level === undefined ? undefined : Math.min(level, 100),
      tank_capacity: details.capacity,
    },
    tankFigures: fuelFigures(input),
    lastFuelFilledTime: fill.at ? date(fill.at) : NO_VALUE,
    lifetimeRunhour: isTank ? "" : hoursText(lifetimeSecondsOf(thing), hoursUnitOf(vendor_id)),
    parameterValues: isTank
      ? []
      : (options.readings ?? SIX_READINGS).map((key) => {
          const parameter = parameters.find((entry) => entry.key === key);
          const value = parameter ? readingText(row.data[key], parameter.unit) : NO_VALUE;
          return { key, name: parameter?.name ?? NO_VALUE, value };
        }),
    maintenance_on: options.hasServiceSchedule
      ? getServiceDueText(lifetimeSecondsOf(thing) / 3600, details.commissioning_date)
      : input.maintenance,
    last_fault_data: shareOf(faults, (reply) => lastFaultOf(thing, reply, time_format)),
    lastTripDetails: isTank ? undefined : lastRunOfCard(input),
    fuelTankThing: isTank,
  };
}
