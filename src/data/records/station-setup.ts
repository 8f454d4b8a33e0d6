/** What the attributes of pollution stations and flow meters hold beside their machine information. */

/** One analyser; the list stands under `parts`. */
export interface AnalyserPart {
  parameters_measured: string[];
  /** "U" usable, "M" maintenance, "F" faulty, "C" calibration. */
  status_flag?: string;
  certification?: string;
  make?: string;
  model?: string;
  serial_no?: string;
  vendor?: string;
}

export interface CpcbDataPush {
  data_published?: boolean | number;
  send_alerts?: boolean | number;
  push_data?: boolean | number;
  industry_id?: string;
  station_id?: string;
  /** The board's id of each analyser, by its serial number. */
  analyzers?: Record<string, string>;
}

export interface SpcbParameterDetail {
  /** The parameter's key. */
  name: string;
  [field: string]: string | undefined;
}

/** The settings of a state's board, and those of a flow meter's. */
export interface BoardDataPush {
  data_push_medium?: string;
  server_type?: string;
  parameter_details?: SpcbParameterDetail[];
  [field: string]: unknown;
}

export interface CalibrationFile {
  name: string;
  link: string;
}

/** The cylinder against which one gas, or "zero", is checked. */
export interface CalibrationEntry {
  /** Seconds. */
  check_duration?: number;
  cyl_no?: string;
  cyl_conc_in_ppm?: number | string;
  cyl_conc_factor?: number | string;
  cyl_due?: number;
  cyl_supl_by?: string;
  cyl_cert?: Partial<CalibrationFile>;
  docs?: CalibrationFile[];
  [field: string]: unknown;
}

export interface StationAttributes {
  parts?: AnalyserPart[];
  cpcb_data_push_details?: CpcbDataPush;
  spcb_data_push_details?: BoardDataPush;
  wrd_data_push_details?: BoardDataPush;
  calibration?: Record<string, CalibrationEntry>;
}
