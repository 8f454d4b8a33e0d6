import type { ComponentType } from "react";
import { CustomerSpecificIds, type PageProps } from "@/data/access";
import { fuelFlagsOf } from "@/data/generator-figures";
import type { Event, Thing } from "@/data/records";
import type { ActivityPanelProps } from "../DashboardActivityPanel";
import { ruleTextOf } from "../event-texts";
import type { Clock } from "./clock";
import { shownRunFigures, type RunFigure } from "./run-figures";
import { generatorTrends, type GeneratorTrend } from "./trends/offered";

export interface TankOptions {
  /** Which reading of the fuel level goes first. */
  level: "sensor" | "smoothed";
  /** Which runs tell how long the fuel will last: those that burnt some, or all. Absent where that isn't told. */
  estimate?: "fuelled runs" | "all runs";
  /** Litres alone: no per cent, and not how full it was before and after its last filling. */
  isPlain?: boolean;
  /** The last filling stands as the platform gives it. */
  isFillUnrounded?: boolean;
}

export type TodayFigure = "rnhr" | "fuel_consumption" | "enrg";

export interface TodayOptions {
  figures: readonly TodayFigure[];
  charts: readonly TodayFigure[];
  level: TankOptions["level"];
  /** What the machine is called in figure and tooltip; absent for none. */
  machine?: string;
  runTitle: string;
  /** How a label of the value axes is written, where that isn't left to the scale. */
  valueLabel?: string;
  /** The user chooses the days, in place of today and yesterday. */
  hasChosenDays?: boolean;
}

export interface ActivityOptions {
  textOf(event: Event, thing: Thing): string;
  /** Lists them in a way of its own. */
  Panel?: ComponentType<ActivityPanelProps>;
}

export interface FaultOptions {
  /** Whether the list begins with the active faults alone, and who keeps the user's choice. */
  onlyActive?(page: PageProps): boolean;
  onSwitch?(page: PageProps, onlyActive: boolean): void;
}

export interface LastRunOptions {
  title: string;
  /** Where it has another on windows of tablets. */
  narrowTitle?: string;
  /** Where it has another on phones alone. */
  phoneTitle?: string;
  figures: readonly RunFigure[];
  onlyEndTime?: boolean;
}

export interface CriticalOptions {
  figures: readonly RunFigure[];
  /** What a day counts for in the mean load: the hours that the machine ran, or as much as any other. */
  loadWeighedBy?: "hours" | "days";
  /** What stands below the chart, where that is not "Date". */
  title?: string;
}

export type Fold = "today" | "lastRun" | "activity" | "critical" | "faults";

/** What the view shows of one machine. A section without options is not there. */
export interface GeneratorViewOptions {
  /** Names the view in its root element, where no page around it does. */
  id?: string;
  /** Without it times are written in 24 hours. */
  clock?: Omit<Clock, "timezone">;
  /** Where run hours are told in another unit than "Hrs". */
  hoursUnit?: string;
  hasGensetStatus?: boolean;
  tank?: TankOptions;
  /** Names of the newest readings, by key. */
  readings?: Record<string, string>;
  today?: TodayOptions;
  trends?: GeneratorTrend[];
  faults?: FaultOptions;
  activity?: ActivityOptions;
  lastRun?: LastRunOptions;
  critical?: CriticalOptions;
  /** The order of the sections on a phone, where it is not the usual one. */
  folds?: readonly Fold[];
}

export type OptionsOf = (thing: Thing, page: PageProps) => GeneratorViewOptions;

export const generatorReadings = {
  vbat: "Battery Voltage",
  temp: "Coolant Temperature",
  press: "Lube Oil Pressure",
  hz: "Frequency",
  volt: "Voltage",
  rpm: "Engine Speed",
};

/** What a generator can tell of its day depends on its sensors. */
export function measuresToday(thing: Thing, key: string): key is TodayFigure {
  const { isWithoutFuel, isPanelOnlyFuel, isPanelMechanical } = fuelFlagsOf(thing);
  if (key === "fuel_consumption") return !isWithoutFuel;
  return key === "enrg" ? !isPanelOnlyFuel && !isPanelMechanical : key === "rnhr";
}

const wholeDay: TodayFigure[] = ["rnhr", "fuel_consumption", "enrg"];

function todayOf(thing: Thing): TodayOptions {
  const figures = wholeDay.filter((key) => measuresToday(thing, key));
  const charts: TodayFigure[] = figures.includes("fuel_consumption") ? figures : ["rnhr"];
  return { figures, charts, level: "sensor", machine: "DG", runTitle: "Run Trend" };
}

/** The same of every generator. */
const chosenDays: TodayOptions = {
  figures: wholeDay,
  charts: ["rnhr", "fuel_consumption"],
  level: "smoothed",
  machine: "DG",
  runTitle: "Runhour Trend",
  hasChosenDays: true,
};

/** All that a generator's kind and sensors allow. */
export const generatorOptionsOf: OptionsOf = (thing, page) => {
  const { isWithoutFuel, isPanelOnlyFuel, isPanelMechanical } = fuelFlagsOf(thing);
  const hasElectronics = !isPanelOnlyFuel && !isPanelMechanical;
  // This customer looks at the running of days that it chooses, and at no events.
  const isDunmere = Number(page.client_id) === CustomerSpecificIds.dunmereClient;
  const figures = shownRunFigures(thing);
  return {
    id: "dg_detailed_view_generic",
    hasGensetStatus: true,
    tank: isPanelOnlyFuel || !isWithoutFuel ? { level: "sensor", estimate: "fuelled runs" } : undefined,
    today: { ...(isDunmere ? chosenDays : todayOf(thing)), valueLabel: "{value:.2f}" },
    activity: isDunmere ? undefined : { textOf: ruleTextOf },
    lastRun: { title: "Last DG Run Details", figures },
    critical: { figures },
    ...(hasElectronics && { readings: generatorReadings, trends: generatorTrends(thing), faults: {} }),
  };
};
