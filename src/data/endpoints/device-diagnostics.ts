import type { Id, Ids, TimeWindow } from "../requests/endpoint";
import * as paths from "../paths/devices";
import { send } from "../requests/send";
import type { DebugQuery } from "./data";

type ClientDevice = Ids<"client_id" | "device_id">;

interface DeviceWindow extends TimeWindow {
  rental?: boolean;
}
interface DevicePage extends DeviceWindow {
  page_size: number;
  page_number: number;
}

const windowOf = ({ from_time, upto_time }: DeviceWindow) => ({ from_time, upto_time });
const pageOf = ({ page_size, page_number, ...window }: DevicePage) => ({
  page_size,
  page_number,
  ...windowOf(window),
});

export const getDeviceDebugDetails = (ids: ClientDevice, { rental, ...query }: DebugQuery) =>
  send(paths.deviceDebugDetails, ids, { query, rental });

/** The page size may be "all". */
export const getDeviceRawLogs = (
  ids: ClientDevice,
  {
    from_time,
    upto_time,
    page_no,
    results_per_page,
    rental,
  }: DeviceWindow & { page_no: number; results_per_page: number | "all" },
) => send(paths.deviceRawLogs, ids, { query: { from_time, upto_time, page_no, results_per_page }, rental });

/** A page size of 0 asks for the count alone. */
export const getDeviceDataFiles = (ids: ClientDevice, page: DevicePage) =>
  send(paths.deviceDataFiles, ids, { query: pageOf(page), rental: page.rental });

export const getDeviceErrorSummary = (device_id: Id, window: DeviceWindow) =>
  send(paths.deviceErrorSummary, { device_id }, { query: windowOf(window), rental: window.rental });

/** Only the errors of these names, or all. */
export const getDeviceErrorLogs = (
  device_id: Id,
  { error_name, ...page }: DevicePage & { error_name?: readonly string[] },
) =>
  send(paths.deviceErrorLogs, { device_id }, { query: { ...pageOf(page), error_name }, rental: page.rental });

export const getDeviceNetworkDetails = (device_id: Id, window: DeviceWindow) =>
  send(paths.deviceNetworkDetails, { device_id }, { query: windowOf(window), rental: window.rental });

export const getDeviceOfflineTrend = (device_id: Id, window: DeviceWindow) =>
  send(paths.deviceOfflineTrend, { device_id }, { query: windowOf(window), rental: window.rental });

export const getDeviceOfflineLogs = (device_id: Id, page: DevicePage) =>
  send(paths.deviceOfflineLogs, { device_id }, { query: pageOf(page), rental: page.rental });
