import { mean } from "es-toolkit";
import { type Day, daysOfThings, ratioOf } from "@/data/days";
import { withUnit } from "@/data/days/texts";
import { numberOf } from "@/data/lenient";
import type { Thing, ThingDataRow } from "@/data/records";
import { daysOf, formatTime, startOf } from "@/data/time";
import { columnsOf, type ReportBuilder } from "../../framework/builder";

/** The seconds of a day for which the supply was there. */
export const AVAILABLE = "calculated_avl";

export interface AvailabilityRows {
  sums: ThingDataRow[];
  /** When they were asked for: a file may be written much later. */
  at: number;
}

const DAY = 86_400;

const pagerFor = (rows: number) => ({
  position: "topRight",
  pageSizeOptions: [10, 20, 25, 50, 100],
  showQuickJumper: true,
  noPagination: rows <= 10,
});

const keyOf = (day: number) => `unix-${day}` as const;

type MeterRow = { asset_name: string; overall?: string } & Partial<Record<ReturnType<typeof keyOf>, string>>;

const percentText = (share: number | undefined) => withUnit(share, "%");

/**
 * Of today only the part that has passed counts: for a meter that is online, up to its last data. Just
 * after midnight that is nothing, and the day's share unknown.
 */
function shareOf({ day, began, values }: Day, meter: Thing, at: number, today: number): number | undefined {
  const end = meter.status === "online" ? numberOf(meter.last_data_received_time) : at;
  const length = day === today ? Math.min(end - began, DAY) : DAY;
  if (length <= 0) return undefined;
  return Math.min(100 * (ratioOf(values.sum(AVAILABLE), length) ?? 0), 100);
}

/** For how much of every day DC meters had their supply: a row for each meter, a column for each day. */
export const supplyAvailability: ReportBuilder<AvailabilityRows> = {
  name: "supply availability",
  build({ sums, at }, meters, { range, isFile }) {
    const daysOfMeter = daysOfThings({ sums }, range, { everyDay: true });
    const today = startOf("day", at);

    function rowOf(meter: Thing) {
      const days = daysOfMeter(meter.id).map((day) => ({ ...day, share: shareOf(day, meter, at, today) }));
      const isHeard = days.some(({ hasData }) => hasData);
      const row: MeterRow = { asset_name: meter.name };
      const known = days.flatMap(({ share }) => share ?? []);
      if (isHeard) row.overall = percentText(mean(known));
      if (!isHeard && isFile) return row;
      for (const { day, hasData, share } of days)
        row[keyOf(day)] = hasData || isFile || share === undefined ? percentText(share) : "0.00%";
      return row;
    }

    const columns = [
      ...columnsOf<MeterRow>({ asset_name: "Asset Name", overall: "Overall" }),
      ...daysOf(range)
        .reverse()
        .map((day) => ({ dataIndex: keyOf(day), title: formatTime(day, "DD-MMM-YYYY") })),
    ];
    return [{ columns, rows: meters.map(rowOf), pager: pagerFor(meters.length) }];
  },
};
