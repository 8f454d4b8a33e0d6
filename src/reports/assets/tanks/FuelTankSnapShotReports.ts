import { ThingCategoryId } from "@/data/records";
import { isPhone } from "@/data/screen";
import { endOf, now, startOf, type TimeRange } from "@/data/time";
import { dateTimeText } from "../../framework/file-blocks";
import { reportPage } from "../../framework/ReportPage";
import { tankSnapshot } from "./tank-snapshot";
import { worker } from "./worker";

/** In the minute that is just running, many a tank has yet to send its level. */
function lastFullMinute(): TimeRange {
  const at = now() - 60;
  return [startOf("minute", at), endOf("minute", at)];
}

export const FuelTankSnapShotReports = reportPage({
  id: "fuel-tank-daily_reports",
  texts: {
    header: (width) => (isPhone(width) ? "Fuel snapshot at" : "Fuel snapshot report at"),
    dialog: "Fuel Tank Snapshot",
    fileTitle: "Snapshot Report For Fuel Tank",
    fileName: "Snapshot Report For Fuel Tank",
    details: "",
  },
  categories: [ThingCategoryId.fuelTank],
  selects: "all",
  shows: "all",
  isFileOfScreen: true,
  period: { control: "minute", start: lastFullMinute },
  chooser: false,
  host: false,
  load: (ask) => ask.raw(["fuel"]),
  builder: tankSnapshot,
  worker,
  file: {
    isPortrait: true,
    periodLine: ({ range }) => `At: ${dateTimeText(range[0])}`,
    detailHeading: false,
    rowsPerPage: 14,
  },
});
