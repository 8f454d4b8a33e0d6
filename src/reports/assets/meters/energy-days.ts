/*
 * Builds the daily sections of energy meters and of electrical machines from day sums and levels.
 * Both builders first group the rows by thing, then make one section for each thing, its rows and
 * totals drawn from the same days. A `Meter` decides which counter is read, so the keys asked for
 * and the keys read come from the same constant. Machines add run time and runs to the energy
 * cells.
 */
import { type Day, type DayRows, daysOfThings } from "@/data/days";
import { decimals, runHours, runTime, withUnit } from "@/data/days/texts";
import { hasParameter, totalOf } from "@/data/days/totals";
import type { Mission, Thing } from "@/data/records";
import { type Run, runCountOf, runsOfPeriod, runsOfThings, starNoteOf } from "../../figures/runs";
import { columnsOf, type ReportBuilder } from "../../framework/builder";

/** The keys of a meter's reading, and of what it counted in a day. */
interface Meter {
  /**
   * Asked for among the levels: its first and last values of a day are the start and end cells.
   */
  reading: string;
  /**
   * Asked for among the sums, and not worked out from the readings: a day can show 12.50 consumed
   * with no start reading.
   */
  consumed: string;
}

const ownMeter: Meter = { reading: "enrg", consumed: "calculated_energy" };
const mainsMeter: Meter = { reading: "mt_energy", consumed: "calculated_mains_energy" };
const RUN_TIME = "calculated_runhour";

export const meterDayKeys = { sums: [ownMeter.consumed], levels: [ownMeter.reading] };
export const machineDayKeys = { sums: [RUN_TIME, mainsMeter.consumed], levels: [mainsMeter.reading] };

const energyColumns = (lastTitle: string) =>
  columnsOf<ReturnType<typeof energyRowOf>>({
    start_energy: "Start Energy (kWh)",
    calculated_energy: "Energy Consumed (kWh)",
    end_energy: { title: lastTitle, fileTitle: "Stop Energy (kWh)" },
  });

/** A meter that could not be read sends 0. */
const energyRowOf = ({ date, values }: Day, { reading, consumed }: Meter) => ({
  date,
  start_energy: decimals(values.first(reading) || undefined),
  calculated_energy: decimals(values.sum(consumed)),
  end_energy: decimals(values.last(reading) || undefined),
});

/**
 * The thing's own parameters decide whether there is a total: without the `consumed` key it is
 * unknown, even if a day's row shows 5.00.
 */
const energyTotalOf = (days: Day[], thing: Thing, { consumed }: Meter) => ({
  name: "Total Energy Consumed",
  value: withUnit(hasParameter(thing, consumed) ? totalOf(days, consumed) : undefined, "kWh"),
});

/** The days of energy meters. */
export const meterDays: ReportBuilder<DayRows> = {
  name: "meter days",
  build(rows, meters, { range }) {
    const daysOf = daysOfThings(rows, range);
    return meters.map((thing) => {
      const days = daysOf(thing.id);
      return {
        thing,
        summary: [energyTotalOf(days, thing, ownMeter)],
        columns: [
          ...columnsOf<ReturnType<typeof energyRowOf>>({ date: "Date" }),
          ...energyColumns("End Energy (kWh)"),
        ],
        rows: days.map((day) => energyRowOf(day, ownMeter)),
      };
    });
  },
};

const machineRowOf = (day: Day, runs: readonly Run[]) => ({
  ...energyRowOf(day, mainsMeter),
  rnhr: runTime(day.values.sum(RUN_TIME)),
  no_of_runs: runCountOf(runs, day),
});

/** The days of electrical machines: those of their meter, with run time and runs. */
export const machineDays: ReportBuilder<[DayRows, Mission[]]> = {
  name: "machine days",
  build([dayRows, missions], machines, { range }) {
    const [daysOf, runsOf] = [daysOfThings(dayRows, range), runsOfThings(missions)];
    return machines.map((thing) => {
      const days = daysOf(thing.id);
      // One list of runs serves the rows and the total, so both count within the same range.
      const runs = runsOfPeriod(runsOf(thing.id), range, days);
      // Made ahead of the section because the note is drawn from the finished run counts, where
      // one may be a text such as "2 *".
      const rows = days.map((day) => machineRowOf(day, runs));
      return {
        thing,
        summary: [
          { name: "Total Runhour", value: runHours(totalOf(days, RUN_TIME)) },
          // Also a run that still goes on, which no day counts yet.
          { name: "Total Runs", value: runs.length },
          energyTotalOf(days, thing, mainsMeter),
        ],
        columns: [
          ...columnsOf<ReturnType<typeof machineRowOf>>({
            date: "Date",
            rnhr: "Runhour (HH:MM:SS)",
            no_of_runs: "Number of Runs",
          }),
          ...energyColumns("Stop Energy (kWh)"),
        ],
        rows,
        note: starNoteOf(rows.map(({ no_of_runs }) => no_of_runs)),
      };
    });
  },
};
