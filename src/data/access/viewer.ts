import { ApplicationCode, RoleType } from "./codes";

/** Both come as numbers, or as texts out of the storage. */
interface InApplication {
  application_id?: number | string | null;
}
interface InRole {
  logged_in_user_role_type?: number | string | null;
}

export const inOwnerApplication = ({ application_id }: InApplication) =>
  Number(application_id) === ApplicationCode.platformOwner;

export const inPartnerApplication = ({ application_id }: InApplication) =>
  Number(application_id) === ApplicationCode.iotPlatform;

/** The platform's owner and its partners: those who look after customers. */
export const inPlatformApplication = (viewer: InApplication) =>
  inOwnerApplication(viewer) || inPartnerApplication(viewer);

export const isAdminOrManager = ({ logged_in_user_role_type: role }: InRole) =>
  Number(role) === RoleType.administrator || Number(role) === RoleType.manager;
