import { getClientThingsList } from "@/data/endpoints/things";
import type { Mission, Thing } from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";
import { replyOf } from "@/data/requests/outcome";
import { formatTime, now, readIsoTime, type TimeRange } from "@/data/time";
import { describe, titleBand } from "@/kit/report/blocks";
import type { ReportRecord } from "@/kit/report/description";
import { parameterTable, tripChartBlocks, type TripReadings } from "@/reports";
import type { Column } from "../columns";
import { namingColumns } from "../list/columns";

/** One that still goes on ends now. */
export const windowOf = ({ StartDate, EndDate }: Mission): TimeRange => [
  readIsoTime(StartDate),
  readIsoTime(EndDate) || now(),
];

/** Partners have a short list of things, without make and parameters. */
export async function fullThingOf(ids: ClientApplication, thing_id: number, listed?: Thing) {
  if (listed?.parameters?.length) return listed;
  const { things } = await replyOf(getClientThingsList(ids));
  return things?.find(({ id }) => id === thing_id);
}

const mainFields = new Set(["distance", "runhour", "fuel_cons", "speed", "top_speed"]);

/** A phone has no trends, and tells all the trip's values instead. */
export const valueColumnsOf = (columns: readonly Column[], isNarrow: boolean) =>
  columns.filter(({ dataIndex }) =>
    isNarrow ? namingColumns.every((one) => one.dataIndex !== dataIndex) : mainFields.has(dataIndex),
  );

export const valuesOf = (row: ReportRecord, columns: readonly Column[], nameOf: (column: Column) => string) =>
  columns.map((column) => ({ name: nameOf(column), value: String(row[column.dataIndex] || "-") }));

interface TripFile {
  thing?: Thing;
  range: TimeRange;
  row: ReportRecord;
  columns: readonly Column[];
  readings: TripReadings;
}

export function describeTrip({ thing, range, row, columns, readings }: TripFile) {
  const [from, upto] = range.map((at) => formatTime(at, "DD MMM YYYY, HH:mm"));
  return describe(
    [
      titleBand({ title: thing?.name ?? "NA", notes: [`(From ${from} to ${upto})`] }),
      parameterTable(valuesOf(row, valueColumnsOf(columns, false), ({ pdf_title }) => pdf_title)),
      ...tripChartBlocks(readings, thing),
    ],
    "Trip Details",
  );
}
