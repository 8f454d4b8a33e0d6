import type { ChartData, ReportRecord } from "@/kit/report/description";

export interface SummaryItem {
  name: string;
  value: string | number;
}

/** What the page tells of trips or of days. Screen and file are made of the same sheet. */
export interface Sheet {
  /** The cells by their column's `dataIndex`; a trip's row also has its `trip_id`. */
  rows: ReportRecord[];
  /** Empty without rows. */
  summary: SummaryItem[];
  chart: ChartData;
}
