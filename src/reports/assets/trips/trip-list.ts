import {
  endTime,
  hasEnded,
  NO_TRIPS,
  numberedOverPeriod,
  numberedPerDay,
  offTime,
  onTime,
  type Run,
} from "../../figures/runs";
import type { Column } from "../../framework/builder";

/* What the trip reports of vehicles and of electrical machines have in common. */

export const tripTexts = {
  header: "Trip Report",
  dialog: "Trip",
  fileTitle: "Trip Report",
  fileName: "Trip Report",
  noSummary: NO_TRIPS,
  noRows: "No Data Found",
};

/** In a file every row has its date. */
export const tripColumns = (isFile: boolean): Column[] => [
  { dataIndex: "date", title: "Date", ...(!isFile && { span: true }) },
  { dataIndex: "trips", title: "Trips" },
];

/** The trips that have ended, each with its first cells. The screen counts them by the day, a file over the period. */
export const listedTrips = (runs: readonly Run[], isFile: boolean) =>
  (isFile ? numberedOverPeriod(runs).filter(hasEnded) : numberedPerDay(runs)).map((run) => ({
    ...run,
    cells: {
      date: run.date,
      trips: `Trip${isFile ? " " : "-"}${run.number}`,
      on_time: onTime(run),
      off_time: isFile ? endTime(run) : offTime(run),
    },
  }));
