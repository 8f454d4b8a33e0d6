import { type AccessKey, type PageProps, viewerOf } from "@/data/access";
import type { DevicePageProps } from "./paths";

type User = Pick<PageProps, "application_id" | "getViewAccess">;

/** The platform's own staff hold every right to devices. */
export const holdsAny = (user: User, keys: AccessKey[]) =>
  viewerOf(user).side === "owner" || user.getViewAccess(keys);

type Account = Pick<PageProps, "application_id" | "enabled_features">;

export const hasFeature = (account: Account, feature: AccessKey) =>
  viewerOf(account).side === "owner" || account.enabled_features.includes(feature);

const viewing: AccessKey[] = ["DeviceManagement:View", "DeviceManagement:DeviceManagement"];

/** A partner has the lists as it has their menu entry. Customer management decides for itself. */
export const hasDeviceLists = (page: DevicePageProps) =>
  viewerOf(page).side !== "partner" ||
  Boolean(page.is_application_filter) ||
  viewing.some((feature) => hasFeature(page, feature));

export const mayViewDevices = (user: User) => holdsAny(user, viewing);

export const mayCommand = (account: Account) => hasFeature(account, "DeviceManagement:CustomCommand");

/** Serials, SIMs and settings have no right of their own: they are closed to those who may only view. */
export const mayChangeDevices = (user: User) =>
  holdsAny(user, [
    "DeviceManagement:DeviceManagement",
    "DeviceManagement:Assign",
    "DeviceManagement:CustomCommand",
    "DeviceManagement:Delete",
    "DeviceManagement:DeviceDeactivate",
  ]);

/** The feature is the whole client's, and opens the page; this is about the person. */
export const mayUploadFirmware = (user: User) =>
  mayChangeDevices(user) || user.getViewAccess(["FirmwareManagement:FirmwareManagement"]);
