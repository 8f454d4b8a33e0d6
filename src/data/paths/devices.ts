/*
 * Describes the requests for devices: their stock at a vendor, their firmware and their
 * diagnostics. The shared path starts differ in whose id they expect, so the right one depends on
 * the request and not just on the device. Upload policies come from the file storage service, the
 * rest from `platform`.
 */
import { fileStorage, platform, type Reply, type ReplyState } from "../requests/endpoint";
import type {
  DeviceDataFile,
  DeviceDebugDetails,
  DeviceErrorLog,
  DeviceErrorSummary,
  DeviceListResponse,
  DeviceNetworkDetails,
  DeviceOfflinePeriod,
  DeviceTrendPoint,
  FirmwareDeviceType,
  FirmwareReleaseLog,
  RawLog,
  UploadPolicy,
} from "../records";

/**
 * Start for the vendor's stock. Adding, deleting, assigning and setting the status name only the
 * vendor in the path, not the devices concerned.
 */
const owner = "/devices/vendors/{vendor_id}" as const;
/**
 * Start for a single device as seen from a client, so both ids are needed.
 */
const clientDevice = "/clients/{client_id}/devices/{device_id}" as const;

export const customerDevicesList = platform
  .get("/clients/{client_id}/applications/{application_id}/devices/list")
  .replies<DeviceListResponse>();
/** With the query key assignment, "assigned" or "unassigned". */
export const devicesByAssignment = platform.get(`${owner}/list`).replies<DeviceListResponse>();
export const addDevices = platform.post(`${owner}/add`).replies<ReplyState>();
export const editDevice = platform
  .post("/vendors/vendors/{vendor_id}/devices/{device_id}/edit")
  .replies<ReplyState>();
export const deleteDevices = platform.post(`${owner}/delete`).replies<ReplyState>();
export const assignDevices = platform.post(`${owner}/assign`).replies<ReplyState>();
export const unassignDevices = platform.post(`${owner}/unassign`).replies<ReplyState>();
export const updateDeviceStatus = platform.post(`${owner}/status`).replies<ReplyState>();
export const updateDeviceSimDetails = platform.post(`${clientDevice}/sim-details/edit`).replies<ReplyState>();
export const deviceLinkStatus = platform
  .get(`${clientDevice}/link-status`)
  .replies<Reply<{ is_linked: boolean }>>();

/**
 * Firmware hangs on a customer, so the placeholder is `customer_id` and not the `vendor_id` of the
 * device paths above.
 */
const firmwares = "/devices/customers/{customer_id}/firmwares" as const;
export const firmwaresList = platform
  .get(`${firmwares}/list`)
  .replies<Reply<{ device_types: FirmwareDeviceType[] }>>();
/**
 * One firmware's log: `firmware_id` is needed here, but not for adding a release or a bug.
 */
export const firmwareReleaseLog = platform
  .get(`${firmwares}/{firmware_id}/release-log`)
  .replies<Reply<FirmwareReleaseLog>>();
export const addFirmwareRelease = platform.post(`${firmwares}/add`).replies<ReplyState>();
export const addFirmwareBug = platform.post(`${firmwares}/bugs/add`).replies<Reply<{ new_bug_id: number }>>();

/**
 * The query is part of the fixed path, and there is no placeholder to fill.
 */
export const fileUploadPolicy = fileStorage
  .get("/-/files-storage/upload?app=kelvra")
  .replies<Reply<{ data: UploadPolicy }>>();

/**
 * The segment says vendors, but the placeholder is called `client_id`, and values have to be given
 * under that name.
 */
const ownDiagnostics = "/diagnostics/vendors/{client_id}/devices/{device_id}" as const;
export const deviceDebugDetails = platform
  .get(`${ownDiagnostics}/debug`)
  .replies<Reply<DeviceDebugDetails>>();
/**
 * The total has another name from reply to reply: `total_data_count` here, `total_errors` for the
 * error logs and `total_count` for the offline periods.
 */
export const deviceRawLogs = platform
  .get(`${ownDiagnostics}/rawlogs`)
  .replies<Reply<{ raw_logs: RawLog[]; total_data_count: number }>>();
export const deviceDataFiles = platform
  .get(`${ownDiagnostics}/datafiles`)
  .replies<Reply<{ data_file_details: DeviceDataFile[]; total_files: number; total_count: number }>>();

/**
 * Needs the device id alone, unlike the start above, which also takes `client_id`.
 */
const diagnostics = "/diagnostics/devices/{device_id}" as const;
export const deviceErrorSummary = platform
  .get(`${diagnostics}/errors/summary`)
  .replies<Reply<{ error_cumulative: DeviceErrorSummary }>>();
export const deviceErrorLogs = platform
  .get(`${diagnostics}/errors/list`)
  .replies<Reply<{ error_logs: DeviceErrorLog[]; total_errors: number }>>();
export const deviceNetworkDetails = platform
  .get(`${diagnostics}/network`)
  .replies<Reply<DeviceNetworkDetails>>();
export const deviceOfflineTrend = platform
  .get(`${diagnostics}/offline/trend`)
  .replies<Reply<{ trends_graph_data: DeviceTrendPoint[] }>>();
export const deviceOfflineLogs = platform
  .get(`${diagnostics}/offline/list`)
  .replies<Reply<{ offline_data: DeviceOfflinePeriod[]; total_count: number }>>();
