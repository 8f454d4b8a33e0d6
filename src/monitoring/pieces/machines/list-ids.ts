import type { PageProps } from "@/data/access";
import { getStorageItem } from "@/data/storage";
import type { DashboardOptions } from "./options";

/** Whose machines a page lists. */
export function listIdsOf(page: PageProps, { ofSignedInClient }: DashboardOptions) {
  const { client_id, application_id } = page;
  const signedIn = ofSignedInClient && !page.dg_in_iot_mode && getStorageItem("Client-Id");
  return { client_id: signedIn ? Number(signedIn) : client_id, application_id };
}
