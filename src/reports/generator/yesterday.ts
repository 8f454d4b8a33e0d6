import { daysOfThings } from "@/data/days";
import { decimals } from "@/data/days/texts";
import { loadReaderOf } from "@/data/days/totals";
import { NO_VALUE } from "@/data/generator-figures";
import type { Fault } from "@/data/records";
import { heading, table } from "@/kit/report/blocks";
import { runsOfDay, runsOfThings } from "../figures/runs";
import { columnsOf, type ReportBuilder } from "../framework/builder";
import type { DailyData } from "./daily";
import { type DailyReportRow, dayColumnsOf, dayWriterOf, fieldsOfPlan } from "./day-row";
import { faultBlocks, type FaultSection, faultSectionsOf } from "./faults";

export interface YesterdaySection extends FaultSection {
  day: DailyReportRow & { thing: string };
}

/** One line for each generator set, and then the faults of each. */
export const generatorYesterday: ReportBuilder<DailyData & { faults: Fault[] }, unknown, YesterdaySection> = {
  name: "generator yesterday",
  build({ days, missions, faults }, things, { range, vendor_id }) {
    const daysOf = daysOfThings(days, range, { everyDay: true });
    const runsOf = runsOfThings(missions);
    return faultSectionsOf(faults, things, vendor_id).map((section, place) => {
      const thing = things[place]!;
      const day = daysOf(thing.id)[0]!;
      const runs = runsOfDay(runsOf(thing.id), day);
      const row = dayWriterOf(thing)(day, runs);
      return {
        ...section,
        day: {
          ...row,
          thing: thing.name,
          trips: row.trips === NO_VALUE ? NO_VALUE : runs.length,
          load_percentage: day.hasData ? decimals(loadReaderOf(thing)(day.values)) : NO_VALUE,
        },
      };
    });
  },
  blocks: (sections, { plan, vendor_id }) => [
    heading("Daily Data"),
    table(
      [
        ...columnsOf<YesterdaySection["day"]>({ thing: "Thing" }),
        ...dayColumnsOf(fieldsOfPlan(plan.details), vendor_id),
      ],
      sections.map(({ day }) => day),
    ),
    heading("Fault Data", { newPage: true }),
    ...sections.flatMap((section, place) => [
      heading(["", section.thing!.name], {
        isMajor: true,
        newPage: Boolean(sections[place - 1]?.rows.length),
      }),
      ...faultBlocks(section),
    ]),
  ],
};
