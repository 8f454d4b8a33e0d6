import { addTime, lastDays, now, today } from "@/data/time";
import { levelChart, type TrendChart, type TrendRange } from "../trend-part/description";
import { TrendPart, type TrendPartProps } from "../trend-part/TrendPart";

const tankRanges: TrendRange[] = [
  { key: "today", name: "Today", window: today, isRaw: true },
  {
    key: "last_24_hr",
    name: "Last 24 hour",
    window: () => [addTime(now(), -24, "hour"), now()],
    isRaw: true,
  },
  { key: "last_7_days", name: "Last 7 days", window: () => lastDays(7), isRaw: true },
];

const charts: TrendChart[] = [
  levelChart("Fuel Level", "fuel", { name: "Fuel Level" }),
  {
    title: "Fuel",
    series: [
      { key: "fuel_consumption", name: "Fuel Consumption", kind: "sum" },
      { key: "fuel_filled", name: "Fuel Filled", kind: "sum" },
    ],
  },
];

type Props = Pick<TrendPartProps, "page" | "thing" | "socket"> & Partial<Omit<TrendPartProps, "charts">>;

/** Level, consumption and fills of one fuel tank. */
export const TankTrend = (props: Props) => (
  <TrendPart title="Fuel Trend" ranges={tankRanges} firstRange="last_7_days" {...props} charts={charts} />
);
