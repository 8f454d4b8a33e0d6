import type { Id } from "../requests/endpoint";
import * as paths from "../paths/devices";
import { queryOf, send } from "../requests/send";

interface DeviceWindow {
  device_id: Id;
  from_date: number;
  upto_date: number;
}
interface DevicePage extends DeviceWindow {
  page: number;
  page_size: number;
}

const windowOf = (of: DeviceWindow) => ({ from_time: of.from_date, upto_time: of.upto_date });
const pageOf = (of: DevicePage) => ({ page_size: of.page_size, page_number: of.page, ...windowOf(of) });

export const getDeviceDebugDetails = (
  client_id: Id,
  device_id: Id,
  from_time: number,
  upto_time: number,
  debug_type = "all",
  page_no: number,
  results_per_page: number,
  filter_type: string,
  rental = false,
) =>
  send(
    paths.deviceDebugDetails,
    { client_id, device_id },
    { query: queryOf({ from_time, upto_time, page_no, results_per_page, debug_type, filter_type }), rental },
  );

/** The page size may be "all". */
export const getDeviceRawLogs = (
  client_id: Id,
  device_id: Id,
  from_time: number,
  upto_time: number,
  page_no: number,
  results_per_page: number | "all",
  rental = false,
) =>
  send(
    paths.deviceRawLogs,
    { client_id, device_id },
    { query: queryOf({ from_time, upto_time, page_no, results_per_page }), rental },
  );

/** A page size of 0 asks for the count alone. */
export const getDeviceDataFiles = (of: DevicePage & { client_id: Id }, rental = false) =>
  send(paths.deviceDataFiles, of, { query: queryOf(pageOf(of)), rental });

export const getDeviceErrorSummary = (of: DeviceWindow, rental = false) =>
  send(paths.deviceErrorSummary, of, { query: queryOf(windowOf(of)), rental });

/** The filter is empty or begins with "&". */
export const getDeviceErrorLogs = (of: DevicePage & { filter_text?: string }, rental = false) =>
  send(paths.deviceErrorLogs, of, { query: queryOf(pageOf(of)) + (of.filter_text ?? ""), rental });

export const getDeviceNetworkDetails = (of: DeviceWindow, rental = false) =>
  send(paths.deviceNetworkDetails, of, { query: queryOf(windowOf(of)), rental });

export const getDeviceOfflineTrend = (of: DeviceWindow, rental = false) =>
  send(paths.deviceOfflineTrend, of, { query: queryOf(windowOf(of)), rental });

export const getDeviceOfflineLogs = (of: DevicePage, rental = false) =>
  send(paths.deviceOfflineLogs, of, { query: queryOf(pageOf(of)), rental });
