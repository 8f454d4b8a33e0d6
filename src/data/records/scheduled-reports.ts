export interface ScheduledReportData {
  /** Name of a range that each run works out anew, such as "last_7_days". */
  duration?: string;
  format?: "csv" | "pdf" | "xls";
  things?: number[];
  /** Contact ids of those who receive the report. */
  user_ids?: number[];
  recipients?: unknown[];
  /** The filters of the partner's report. */
  thing_category?: number;
  partner_id?: number;
  customer_id?: number;
  [key: string]: unknown;
}

/** What saving a schedule sends. */
export interface ScheduledReportSettings {
  /** Only of an edit. */
  id?: number;
  name?: string;
  report_type: string;
  /** "1" hourly, "2" daily, "7" weekly, "3" monthly, "4" yearly, "5" and "6" ends of months. */
  frequency: string;
  date?: unknown;
  /** The first run. */
  start_date: number;
  things_client_id?: number | string;
  additional_data: ScheduledReportData;
}

export interface ScheduledReport extends Omit<ScheduledReportSettings, "additional_data" | "frequency"> {
  id: number;
  frequency: string | number;
  /** 1 active, 2 paused. */
  status?: number;
  /** JSON text in the platform's replies. */
  additional_data?: string | ScheduledReportData;
}
