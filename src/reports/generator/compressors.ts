import { type Day, type DayRows, daysOfThings, type Values } from "@/data/days";
import { decimals, runTime, spacedRunTime } from "@/data/days/texts";
import { measuresFuel, totalOf } from "@/data/days/totals";
import { NO_VALUE } from "@/data/generator-figures";
import type { Mission, Thing } from "@/data/records";
import { heading, lines, summaryTable } from "@/kit/report/blocks";
import { infoLinesOf, machineInfoOf } from "../figures/machine-info";
import { type NumberedRun, numberedPerDay, offTime, onTime, runsOfThings } from "../figures/runs";
import { columnsOf, type Context, type ReportBuilder, type Section } from "../framework/builder";
import { sectionTable } from "../framework/file-blocks";

export const compressorSumKeys = ["calculated_runhour", "fuel_consumption", "rpm"];

/** What stands above a compressor's days or runs. */
function headOf(thing: Thing, spans: { values: Values }[], { machine_info }: Context) {
  const fuel = measuresFuel(thing) ? totalOf(spans, "fuel_consumption") : undefined;
  return {
    thing,
    info: machineInfoOf(thing, machine_info),
    summary: [
      { name: "Total Runhour (HH:MM:SS)", value: spacedRunTime(totalOf(spans, "calculated_runhour")) },
      { name: "Total Fuel Consumed(L)", value: decimals(fuel) },
    ],
  };
}

const blocksOf = (section: Section, tableTitle: string, newPage: boolean) => [
  heading(["", section.thing!.name], { isMajor: true, newPage }),
  lines([...infoLinesOf(section.info!), ""], { size: 9 }),
  heading("Summary Report"),
  summaryTable(section.summary!),
  heading(tableTitle),
  sectionTable(section),
];

const dayColumns = columnsOf<ReturnType<typeof dayRowOf>>({
  date: "Date",
  runhour: "Runhour (HH:MM:SS)",
  fuel_cons: "Fuel Consumed (L)",
  rpm: "Average Engine RPM",
});

function dayRowOf({ date, values }: Day) {
  const rpm = values.avg("rpm") ?? -1;
  return {
    date,
    runhour: runTime(values.sum("calculated_runhour"), NO_VALUE),
    fuel_cons: decimals(values.sum("fuel_consumption"), NO_VALUE),
    rpm: rpm < 0 ? NO_VALUE : decimals(rpm),
  };
}

export const compressorDays: ReportBuilder<DayRows> = {
  name: "compressor days",
  build(rows, things, context) {
    const daysOf = daysOfThings(rows, context.range, { everyDay: true, oldestFirst: true });
    return things.map((thing) => {
      const days = daysOf(thing.id);
      return {
        ...headOf(thing, days, context),
        columns: dayColumns,
        rows: days.map(dayRowOf),
      };
    });
  },
  blocks: (sections) => sections.flatMap((section) => blocksOf(section, "Daily Report", false)),
};

const runColumns = columnsOf<ReturnType<typeof runRowOf>>({
  date: { title: "Date", span: true },
  run: "Runs",
  on_time: "On Time",
  off_time: "Off Time",
  runhour: "Runhour (HH:MM:SS)",
  fuel_cons: "Fuel Consumed (Litres)",
  rpm: "Average Engine RPM",
});

const runRowOf = (run: NumberedRun) => ({
  date: run.date,
  run: `Run-${run.number}`,
  on_time: onTime(run),
  off_time: offTime(run),
  runhour: spacedRunTime(run.values.sum("calculated_runhour") || undefined),
  fuel_cons: decimals(run.values.sum("fuel_consumption")),
  rpm: decimals(run.values.avg("rpm")),
});

/** A run that still goes on has no row, but counts in the totals. */
export const compressorRuns: ReportBuilder<Mission[]> = {
  name: "compressor runs",
  build(missions, things, context) {
    const runsOf = runsOfThings(missions);
    return things.map((thing) => {
      const runs = runsOf(thing.id);
      return {
        ...headOf(thing, runs, context),
        columns: runColumns,
        rows: numberedPerDay(runs).map(runRowOf),
      };
    });
  },
  blocks: (sections) =>
    sections.flatMap((section, place) => blocksOf(section, "Daily Run Report", place > 0)),
};
