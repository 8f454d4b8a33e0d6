import { lazy } from "react";

export { DeviceDebug } from "./debug/DeviceDebug";
export { queryWithTab, tabOfAddress } from "./debug/tabs";
export { dayOf, debugPresets, readSelectedRange } from "./debug/windows";
export { WindowSelect } from "./debug/WindowSelect";
export { type DevicePageProps } from "./shared/paths";
export { DEVICE_ZONE } from "./shared/states";
export { DeviceLink } from "./shared/DeviceLink";
export { SyncIcon } from "./shared/SyncIcon";
export { getDeviceSyncStatus, isSameDevice, mergedStatus } from "./shared/sync";

// Pages for the tabs of a customer. The code of each comes when it is first shown.
export const AssignedDevice = lazy(async () => ({
  default: (await import("./lists/device-pages")).AssignedDevice,
}));
export const DeviceCalibration = lazy(async () => ({
  default: (await import("./settings/calibration/DeviceCalibration")).DeviceCalibration,
}));
export const DeviceCommunication = lazy(async () => ({
  default: (await import("./settings/communication/DeviceCommunication")).DeviceCommunication,
}));
export const DeviceConfiguration = lazy(async () => ({
  default: (await import("./settings/configuration/DeviceConfiguration")).DeviceConfiguration,
}));
export const DeviceCustomCommand = lazy(async () => ({
  default: (await import("./settings/commands/DeviceCustomCommand")).DeviceCustomCommand,
}));
export const DeviceHealth = lazy(async () => ({
  default: (await import("./settings/DeviceHealth")).DeviceHealth,
}));
