import { pick } from "es-toolkit";
import type { ClientApplication, Id, Ids } from "../requests/endpoint";
import * as paths from "../paths/devices";
import type { NewFirmwareRelease, SimDetail } from "../records";
import { wholeDeviceList } from "../records/whole-devices";
import { wholeFirmwares } from "../records/whole-lists";
import { send, unread } from "../requests/send";

export const getCustomerDevicesList = (ids: ClientApplication) =>
  send(paths.customerDevicesList, ids).then(unread(wholeDeviceList));

export const getDevicesByAssignment = (
  vendor_id: Id,
  query: { assignment: "assigned" | "unassigned"; account_type?: string },
) => send(paths.devicesByAssignment, { vendor_id }, { query }).then(unread(wholeDeviceList));

interface DeviceRecord {
  /** A spreadsheet may hold it as a number. */
  serial_no: string | number;
  device_type: string;
  description?: string;
}

export const addDevices = (vendor_id: Id, body: { devices: DeviceRecord[] }) =>
  send(paths.addDevices, { vendor_id }, { body: { ...body, client_id: vendor_id } });

export const editDevice = (ids: Ids<"vendor_id" | "device_id">, device: DeviceRecord) =>
  send(paths.editDevice, ids, { body: pick(device, ["serial_no", "device_type", "description"]) });

export const deleteDevices = (vendor_id: Id, body: { device_ids: number[] }) =>
  send(paths.deleteDevices, { vendor_id }, { body: { ...body, client_id: vendor_id } });

export const assignDevices = (
  vendor_id: Id,
  assignment: {
    device_ids: { id: number; serial_no?: string }[];
    customer_id: Id;
    application_id: Id;
    device_vendor_id?: Id;
    convert_device_to_things?: boolean;
  },
) =>
  send(
    paths.assignDevices,
    { vendor_id },
    {
      body: pick(assignment, [
        "device_ids",
        "customer_id",
        "application_id",
        "device_vendor_id",
        "convert_device_to_things",
      ]),
    },
  );

export const unassignDevices = (
  vendor_id: Id,
  body: { devices: { id: number; customer_id: Id; serial_no?: string }[]; client_id: Id },
) => send(paths.unassignDevices, { vendor_id }, { body });

export const updateDeviceStatus = (vendor_id: Id, body: { is_blocked: boolean; device_ids: number[] }) =>
  send(paths.updateDeviceStatus, { vendor_id }, { body: { ...body, client_id: vendor_id } });

export const updateDeviceSimDetails = (
  ids: Ids<"client_id" | "device_id">,
  body: { sim_details: SimDetail[] },
) => send(paths.updateDeviceSimDetails, ids, { body });

/** Whether the device is fitted to a thing. */
export const getDeviceLinkStatus = (ids: Ids<"client_id" | "device_id">) => send(paths.deviceLinkStatus, ids);

export const getFirmwaresList = (customer_id: Id, query: { application: Id }) =>
  send(paths.firmwaresList, { customer_id }, { query }).then(unread(wholeFirmwares));

export const getFirmwareReleaseLog = (ids: Ids<"customer_id" | "firmware_id">) =>
  send(paths.firmwareReleaseLog, ids);

export const addFirmwareRelease = (customer_id: Id, release: NewFirmwareRelease) =>
  send(
    paths.addFirmwareRelease,
    { customer_id },
    {
      body: pick(release, [
        "device_type_id",
        "release_type",
        "features",
        "bugfixes",
        "firmware_link",
        "application",
        "build",
        "version",
        "product_models",
        "circuit_versions",
      ]),
    },
  );

export const addFirmwareBug = (
  customer_id: Id,
  body: { selected_version: Id; bug_title: string; bug_details: string },
) => send(paths.addFirmwareBug, { customer_id }, { body });

export const getFileUploadPolicy = () => send(paths.fileUploadPolicy, {});
