/*
 * Builds the daily sections of flow meters from the levels of one totalizer. The first and last
 * readings of a day give its volume, days with neither reading are dropped, and the volumes left
 * add up to the total. The unit comes from the thing's own parameter and goes into the column
 * titles as well as the total.
 */
import { sumBy } from "es-toolkit";
import { type Day, daysOfThings } from "@/data/days";
import { decimals, withUnit } from "@/data/days/texts";
import { parameterOf } from "@/data/generator-figures";
import type { ThingDataRow } from "@/data/records";
import { plainUnit } from "@/kit/text/plain-unit";
import { categoryInfoItemsOf, machineInfoOf } from "../../figures/machine-info";
import { columnsOf, type ReportBuilder } from "../../framework/builder";

export const TOTALIZER = "t_flow";

const columnsFor = (unit: string) =>
  columnsOf<ReturnType<typeof rowOf>>({
    date: "Date",
    start_flow_rate: `Start Totalizer Reading (${unit})`,
    end_flow_rate: `End Totalizer Reading (${unit})`,
    // Programs that read the files know the column with its two blanks.
    total_volumn: { title: `Total Volume (${unit})`, fileTitle: `Total Volume  (${unit})` },
  });

/** A totalizer that went back gives a negative volume. */
function readingsOf({ date, values }: Day) {
  const [start, end] = [values.first(TOTALIZER), values.last(TOTALIZER)];
  // Tested against undefined because 0 is a real reading: 0 to 30 gives 30, while a day with just
  // an end of 70 has no volume.
  return { date, start, end, volume: start === undefined || end === undefined ? undefined : end - start };
}

const rowOf = ({ date, start, end, volume }: ReturnType<typeof readingsOf>) => ({
  date,
  start_flow_rate: decimals(start, "NA"),
  end_flow_rate: decimals(end, "NA"),
  total_volumn: decimals(volume, "NA"),
});

/** The days of flow meters. */
export const flowDays: ReportBuilder<ThingDataRow[]> = {
  name: "flow days",
  build(levels, meters, { range }) {
    const daysOf = daysOfThings({ levels }, range);
    return meters.map((thing) => {
      const totalizer = parameterOf(thing, TOTALIZER);
      const unit = plainUnit(totalizer?.unit);
      const days = daysOf(thing.id)
        .map(readingsOf)
        .filter(({ start, end }) => start !== undefined || end !== undefined);
      // A day of unknown volume adds 0. Without the totalizer among the thing's parameters the
      // total is undefined; with it but without days, it is 0.
      const total = totalizer && sumBy(days, ({ volume = 0 }) => volume);
      return {
        thing,
        info: machineInfoOf(thing, categoryInfoItemsOf(thing)),
        summary: [{ name: "Total volume", value: withUnit(total, unit) }],
        columns: columnsFor(unit),
        rows: days.map(rowOf),
      };
    });
  },
};
