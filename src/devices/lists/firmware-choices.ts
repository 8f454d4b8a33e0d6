import { ApplicationCode } from "@/data/access";
import { listOf } from "@/data/lenient";
import type { Device, FirmwareDeviceType } from "@/data/records";
import { fitsDevice, isSameHardware } from "../shared/firmware";
import type { Assignment } from "../shared/paths";
import type { Catalogue } from "./rows";

export type BuildType = "release" | "dev";

/** A device that a partner holds in stock runs no application. */
export const takesFirmware = (device: Device, assignment: Assignment) =>
  assignment === "unassigned" ||
  (Boolean(device.application_id) && device.application_id !== ApplicationCode.iotPlatform);

export function shareFirmware(devices: readonly Device[], assignment: Assignment): boolean {
  const [first] = devices;
  if (!first) return false;
  return devices.every(
    (device) =>
      takesFirmware(device, assignment) &&
      isSameHardware(first, device) &&
      (assignment === "unassigned" || device.application_id === first.application_id),
  );
}

/** What an unassigned device can be made to run. */
export function applicationsFor(device: Device, { applications, device_types }: Catalogue) {
  const runs = listOf(device_types.find(({ id }) => Number(id) === device.type_id)?.apps).map(Number);
  return applications
    .filter(({ id }) => Number(id) !== ApplicationCode.iotPlatform && runs.includes(Number(id)))
    .sort((one, other) => one.name.localeCompare(other.name));
}

/** The builds that fit a device, newest first. */
export function buildsFor(device: Device, types: readonly FirmwareDeviceType[], kind: BuildType) {
  return listOf(types.find(({ id }) => Number(id) === device.type_id)?.firmwares)
    .filter((build) => Number(build.is_release) === (kind === "release" ? 1 : 0) && fitsDevice(build, device))
    .sort((one, other) => other.id - one.id)
    .map(({ id, version = "", build_no = "NA" }) => ({
      value: id,
      label: kind === "release" ? version : `${version} (Build no: ${build_no})`,
    }));
}
