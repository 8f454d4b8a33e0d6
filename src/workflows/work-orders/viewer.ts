import { ApplicationCode, CustomerSpecificIds, type PageProps } from "@/data/access";

export type Viewer = Pick<PageProps, "client_id" | "application_id" | "enabled_features">;

export const isCustomerApplication = ({ application_id }: Pick<Viewer, "application_id">) =>
  Number(application_id) === ApplicationCode.generatorMonitoring;
export const hasSites = ({ client_id }: Viewer) => Number(client_id) === CustomerSpecificIds.multiSiteClient;
export const deliversFuel = ({ client_id }: Viewer) =>
  Number(client_id) === CustomerSpecificIds.fuelDeliveryPartner;
