import type { Device, FirmwareRelease } from "@/data/records";

/** The firmware of these device types is built for certain product models, or circuit versions. */
export const needsProductModel = (type_id: number | undefined) => type_id === 1;
export const needsCircuitVersion = (type_id: number | undefined) =>
  [1, 2, 11, 12, 51, 60].includes(type_id ?? 0);

type Hardware = Pick<Device, "type_id" | "product_model" | "circuit_version">;

const holds = (list: number[] | undefined, value: number | string | undefined) =>
  (list ?? []).some((entry) => Number(entry) === Number.parseInt(String(value), 10));

/** Whether a build of the device's type runs on its hardware. */
export const fitsDevice = (firmware: FirmwareRelease, device: Hardware): boolean =>
  (!needsProductModel(device.type_id) || holds(firmware.product_models, device.product_model)) &&
  (!needsCircuitVersion(device.type_id) || holds(firmware.circuit_versions, device.circuit_version));

/** Whether one build can serve both. */
export const isSameHardware = (one: Hardware, other: Hardware): boolean =>
  one.type_id === other.type_id &&
  String(one.circuit_version) === String(other.circuit_version) &&
  (!needsProductModel(one.type_id) || String(one.product_model) === String(other.product_model));

/** By device type: the platform lists the newest build last. */
export const newestFirmwares = (firmwares: readonly FirmwareRelease[]) =>
  new Map(firmwares.map((firmware) => [firmware.device_type_id, firmware]));
