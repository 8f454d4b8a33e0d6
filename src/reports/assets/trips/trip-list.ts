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
import { columnsOf } from "../../framework/builder";

/* What the trip reports of vehicles and of electrical machines have in common. */

export const tripTexts = {
  header: "Trip Report",
  dialog: "Trip",
  fileTitle: "Trip Report",
  fileName: "Trip Report",
  noSummary: NO_TRIPS,
  noRows: "No Data Found",
};

export type ListedTrip = ReturnType<typeof listedTrips>[number];

/** In a file every row has its date. */
export const tripColumns = (isFile: boolean) =>
  columnsOf<ListedTrip["cells"]>({
    date: { title: "Date", ...(!isFile && { span: true }) },
    trips: "Trips",
  });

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
