import {
  getDeviceErrorLogs,
  getDeviceErrorSummary,
  getDeviceRawLogs,
} from "@/data/endpoints/device-diagnostics";
import { listOf } from "@/data/lenient";
import type { DeviceErrorLog } from "@/data/records";
import { replyOf } from "@/data/requests/outcome";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { formatTime, type TimeRange } from "@/data/time";
import type { Cell } from "@/kit/files/cell";
import type { ReportData, TableSection } from "@/kit/files/data-export/report-data";
import type { TagSelection } from "@/kit/filters/tag-filter";
import { DEVICE_ZONE } from "../shared/states";
import { classWord, namesOf, summaryOf } from "./errors";
import { logTime, rawLogRows } from "./rows";
import { type DebuggedDevice, windowOf } from "./tabs";
import { untilNow } from "./windows";

const ERRORS_PER_REQUEST = 500;

const incomplete = (got: number, total: number) =>
  new RequestFailure("failed", `The file could not be written: only ${got} of ${total} rows arrived.`);

const table = (
  id: string,
  section_head: string,
  titles: Record<string, string>,
  table_data: Record<string, Cell>[],
): TableSection => ({
  type: "table",
  table_type: "normal",
  id,
  section_head,
  table_head: { head_data: Object.entries(titles).map(([key, text]) => ({ key, text })) },
  table_data,
});

const csvReport = (
  name: string,
  report_head: string,
  range: TimeRange,
  body_data: TableSection[],
): ReportData => ({
  report_format: "csv",
  report_type: "save",
  file_name: `${name} ${range.map((at) => formatTime(at, "DD-MM-YYYY_HH-mm", DEVICE_ZONE)).join("_")}`,
  head_section: { report_head },
  time_interval: range,
  zone: DEVICE_ZONE,
  body_section: { body_data },
});

/** Every raw message of a window. Rejects rather than leave some out. */
export async function rawLogReport(device: DebuggedDevice, range: TimeRange): Promise<ReportData> {
  const { clientId, device_id, device_qr_code } = device;
  const reply = await replyOf(
    getDeviceRawLogs(
      { client_id: clientId, device_id },
      { ...windowOf(device, range), page_no: 1, results_per_page: "all" },
    ),
  );
  const rows = rawLogRows(reply.raw_logs);
  const total = reply.total_data_count ?? 0;
  if (rows.length < total) throw incomplete(rows.length, total);
  const titles = { sl_no: "Sl No", date: "Date&Time", raw_log_sent_by: "Message By", message: "Data Packet" };
  return csvReport("Device_Raw_Log_Data", "Device Raw Log Data", range, [
    table("device-error", device_qr_code ? `Device QR - ${device_qr_code}` : "", titles, rows),
  ]);
}

async function allErrors(device: DebuggedDevice, range: TimeRange, error_name?: string[]) {
  const errors: DeviceErrorLog[] = [];
  const asked = { ...windowOf(device, range), page_size: ERRORS_PER_REQUEST, error_name };
  let total = 0;
  for (let page = 1; page === 1 || (page - 1) * ERRORS_PER_REQUEST < total; page++) {
    // oxlint-disable-next-line no-await-in-loop -- each page tells whether there is another
    const reply = await replyOf(getDeviceErrorLogs(device.device_id, { ...asked, page_number: page }));
    errors.push(...listOf(reply.error_logs));
    total = Math.max(total, reply.total_errors ?? 0);
    if (errors.length < Math.min(total, page * ERRORS_PER_REQUEST)) throw incomplete(errors.length, total);
  }
  return errors;
}

/** The counts of a window, the filter, and every error that passes it. Rejects rather than leave some out. */
export async function deviceErrorReport(device: DebuggedDevice, range: TimeRange, filter: TagSelection) {
  // An error that came in meanwhile would shift the pages against each other.
  const fixed = untilNow(range);
  const counts = await replyOf(getDeviceErrorSummary(device.device_id, windowOf(device, fixed)));
  const summary = summaryOf(counts.error_cumulative);
  const errors = await allErrors(device, fixed, namesOf(filter, summary));

  const classTables = summary.map(({ name: className, total, chart }) =>
    table(
      `${className.toLowerCase()}_error`,
      `${className} Error - ${total}`,
      { type: "Type", count: "Count" },
      chart.length > 0
        ? chart.map(({ name, value }) => ({ type: name, count: value }))
        : [{ type: "-", count: "-" }],
    ),
  );
  const filterRows = Object.entries(filter).map(([type, names]) => ({
    type,
    sub_type: names.join(",") || "-",
  }));
  const head = `Device Error Data${device.device_qr_code ? ` : Device QR - ${device.device_qr_code}` : ""}`;
  return csvReport("Device_Error_Data", head, range, [
    ...classTables,
    table(
      "device_error_filter",
      "Device Error",
      { type: "Error Category", sub_type: "Error Sub-category" },
      filterRows.length > 0 ? filterRows : [{ type: "-", sub_type: "-" }],
    ),
    table(
      "device_error_list",
      "",
      { timestamp: "Time Stamp", tags: "Tags", errors: "Errors" },
      errors.map(({ timestamp, error_type, error_name, error_message }) => ({
        timestamp: logTime(timestamp),
        tags: `${classWord(error_type)},${error_name ?? ""}`,
        errors: error_message ?? "",
      })),
    ),
  ]);
}
