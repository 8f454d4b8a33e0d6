import { retry } from "es-toolkit";
import { ApplicationCode, type UserAccess } from "@/data/access";
import { getCustomerInfo } from "@/data/endpoints/customers";
import { getApplicationDetails } from "@/data/endpoints/session";
import { getClientThingsList, getVendorThingsList } from "@/data/endpoints/things";
import type { CustomerInfo, ThingsListResponse } from "@/data/records";
import type { Id, Unread } from "@/data/requests/endpoint";
import { uncheckedReplyOf } from "@/data/requests/outcome";

/** What the platform has to say before the application can open. */
export interface AccessRequests {
  record: Promise<UserAccess>;
  things: Promise<ThingsListResponse>;
  customer: Promise<Unread<CustomerInfo>>;
  /** Whose things are asked for. */
  client_id: Id;
  application_id: number;
}

/** Only the kinds of the things count here; the full list of a large fleet takes seconds. */
export function askForThings(client_id: Id, application_id: number): Promise<ThingsListResponse> {
  if (application_id === ApplicationCode.platformOwner) return Promise.resolve({ status: "success" });
  return uncheckedReplyOf(
    application_id === ApplicationCode.iotPlatform
      ? getVendorThingsList({ vendor_id: client_id, application_id }, { lite: true })
      : getClientThingsList({ client_id, application_id }, { lite: true }),
  );
}

/** Asks for all side by side: the sign-in has told the application. */
export function askForAccess(client_id: Id, application?: Id): AccessRequests {
  const application_id = Number(application) || ApplicationCode.generatorMonitoring;
  const record = uncheckedReplyOf(getApplicationDetails(String(client_id)));
  const things = askForThings(client_id, application_id);
  const customer = retry(() => getCustomerInfo(client_id), { retries: 2, delay: 500 });
  // Whoever waits for them hears of a failure. One may fail while another is still waited for.
  for (const request of [record, things, customer]) request.catch(() => undefined);
  return { record, things, customer, client_id, application_id };
}
