import { pick } from "es-toolkit";
import type { Id } from "../requests/endpoint";
import * as paths from "../paths/devices";
import type { NewFirmwareRelease, SimDetail } from "../records";
import { wholeDeviceList } from "../records/whole-devices";
import { asQuery, send } from "../requests/send";

export const getCustomerDevicesList = (client_id: Id, application_id: Id) =>
  send(paths.customerDevicesList, { client_id, application_id }).then(wholeDeviceList);

/** The assignment may carry more filters, as in "assigned&account_type=production". */
export const getDevicesByAssignment = (assignment: string, vendor_id: Id) =>
  send(paths.devicesByAssignment, { vendor_id }, { query: `?assignment=${assignment}` }).then(
    wholeDeviceList,
  );

interface DeviceRecord {
  /** A spreadsheet may hold it as a number. */
  serial_no: string | number;
  device_type: string;
  description?: string;
}

export const addDevices = ({ client_id, ...body }: { devices: DeviceRecord[]; client_id: Id }) =>
  send(paths.addDevices, { vendor_id: client_id }, { body });

export const editDevice = (device: DeviceRecord, device_id: Id, vendor_id: Id) =>
  send(
    paths.editDevice,
    { vendor_id, device_id },
    { body: pick(device, ["serial_no", "device_type", "description"]) },
  );

export const deleteDevices = ({ client_id, ...body }: { device_ids: number[]; client_id: Id }) =>
  send(paths.deleteDevices, { vendor_id: client_id }, { body });

export const assignDevices = (
  assignment: {
    device_ids: { id: number; serial_no?: string }[];
    customer_id: Id;
    application_id: Id;
    device_vendor_id?: Id;
    convert_device_to_things?: boolean;
  },
  vendor_id: Id,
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
  body: { devices: { id: number; customer_id: Id; serial_no?: string }[]; client_id: Id },
  client_id: Id,
) => send(paths.unassignDevices, { vendor_id: client_id }, { body });

export const updateDeviceStatus = ({
  client_id,
  ...body
}: {
  is_blocked: boolean;
  device_ids: number[];
  client_id: Id;
}) => send(paths.updateDeviceStatus, { vendor_id: client_id }, { body });

export const updateDeviceSimDetails = (client_id: Id, device_id: Id, body: { sim_details: SimDetail[] }) =>
  send(paths.updateDeviceSimDetails, { client_id, device_id }, { body });

/** Whether the device is fitted to a thing. */
export const getDeviceLinkStatus = (client_id: Id, device_id: Id) =>
  send(paths.deviceLinkStatus, { client_id, device_id });

/** The query comes without its "?", as in "application=16". */
export const getFirmwaresList = (customer_id: Id, query: string) =>
  send(paths.firmwaresList, { customer_id }, { query: asQuery(query) });

export const getFirmwareReleaseLog = (customer_id: Id, firmware_id: Id) =>
  send(paths.firmwareReleaseLog, { customer_id, firmware_id });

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
