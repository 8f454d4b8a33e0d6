/** What a host program wants that opens a report page to get a file. */
export interface DownloadRequest {
  /** All when missing. */
  things?: number[];
  /** Unix seconds. */
  from_time: number;
  upto_time: number;
  type: "pdf" | "csv" | "xls" | "xlsx";
  /** Of the file, without its ending. */
  name?: string;
  /** The summary report is told only whose things it covers. */
  client_id?: number | string;
  application_id?: number | string;
  /** The violation report: levels, and parameters for all things or by thing id. */
  violation_type?: ("Warning" | "Exceedance")[];
  parameters?: ChosenParameter[] | Record<string, ChosenParameter[]>;
  /** The filters of the data availability report. */
  customer_id?: number | string;
  partner_id?: number | string;
  thing_category?: number | string;
}

interface ChosenParameter {
  label: string;
  value: string;
}

interface HostWindow {
  getInputDataSet?(): DownloadRequest | Promise<DownloadRequest>;
  reportGenerationCompleted?(fileName: string): void;
}

const host = () => globalThis as HostWindow;

/** Whether a page was opened for a host program: then nobody looks at it, and it writes its file by itself. */
export const hasDownloadFlagInUrl = (history?: { location?: { search?: string } }): boolean =>
  Boolean(history?.location?.search?.includes("download=true"));

/** Nothing where there is no host. */
export const getInputDataSet = async (): Promise<DownloadRequest | undefined> => host().getInputDataSet?.();

/** Tells the host the name of the file, once it has been saved. */
export const reportGenerationCompleted = (fileName: string) => host().reportGenerationCompleted?.(fileName);
