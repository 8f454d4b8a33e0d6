import { type Block, describe, graph, heading, lines, summaryTable, table } from "@/kit/report/blocks";
import type { ReportColumn, ReportDescriptor } from "@/kit/report/description";
import { daySheetOf } from "./daily/day-sheet";
import type { DailyInput } from "./daily/thing-days";
import { tripSheetOf, type TripsInput } from "./list/trip-sheet";
import type { Sheet } from "./sheet";

export const NO_TRIPS = "No Trip Data Found";

export type SheetInput = TripsInput | DailyInput;

export interface FileLayout {
  band: Block;
  columns: ReportColumn[];
  hasGraph: boolean;
}

const sheetOf = (input: SheetInput): Sheet =>
  input.pageType === "trips" ? tripSheetOf(input) : daySheetOf(input);

/** A vehicle's columns fit a page; those of a generator are spread over two, so that no word breaks. */
const tableLookOf = (columns: number) => ({
  columnsPerPage: columns > 13 ? Math.ceil(columns / 2) + 1 : 13,
  // The serial or the date, and the thing.
  namingColumns: 2,
});

function describeSheet(input: SheetInput, { band, columns, hasGraph }: FileLayout): ReportDescriptor {
  const { rows, summary, chart } = sheetOf(input);
  const body =
    rows.length > 0
      ? [
          heading("Summary", { size: 12, newPage: hasGraph }),
          summaryTable(summary, ["Parameter", "Value"]),
          heading("Detailed View", { size: 12, newPage: true }),
          table(columns, rows, tableLookOf(columns.length)),
        ]
      : [lines([NO_TRIPS], { size: 11 })];
  const drawn = hasGraph
    ? [lines([""], { size: 13 }), graph({ ...chart, chart: { type: "column" } }, { height: 90 })]
    : [];
  return describe([band, ...drawn, ...body], "Trip Report");
}

/** The worker's job: the sheet for the screen or, with a layout, the description of its file. */
export const tripsJob = ({ input, file }: { input: SheetInput; file?: FileLayout }) =>
  file ? describeSheet(input, file) : sheetOf(input);
