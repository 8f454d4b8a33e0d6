import { ApplicationCode, CustomerSpecificIds, viewerOf } from "@/data/access";
import { getClientCustomersList } from "@/data/endpoints/customers";
import { getCustomerDevicesList, getDevicesByAssignment } from "@/data/endpoints/devices";
import { listOf } from "@/data/lenient";
import type { Application, Customer, Device } from "@/data/records";
import { replyOf } from "@/data/requests/outcome";
import type { FilterValue } from "@/kit/filters/items";
import type { Assignment, DevicePageProps } from "../shared/paths";
import { catalogueOf, newestFirst } from "./rows";

export interface Choice {
  account_type?: FilterValue;
  /** Inside customer management. */
  application?: number | string;
}

function requestOf(
  page: DevicePageProps,
  assignment: Assignment,
  { account_type, application = "" }: Choice,
) {
  const { client_id, customer_id = "" } = page;
  if (assignment === "unassigned") return getDevicesByAssignment(client_id, { assignment: "unassigned" });
  if (page.is_application_filter) {
    return Number(application) === ApplicationCode.iotPlatform
      ? getDevicesByAssignment(customer_id, { assignment: "assigned" })
      : getCustomerDevicesList({ client_id: customer_id, application_id: application });
  }
  if (viewerOf(page).side === "customer")
    return getCustomerDevicesList({ client_id, application_id: page.application_id });
  return getDevicesByAssignment(client_id, {
    assignment: "assigned",
    account_type: account_type ? String(account_type) : undefined,
  });
}

export async function loadDevices(page: DevicePageProps, assignment: Assignment, choice: Choice) {
  const reply = await replyOf(requestOf(page, assignment, choice));
  return { devices: newestFirst(reply.devices) as readonly Device[], catalogue: catalogueOf(reply) };
}

export type ListedDevices = Awaited<ReturnType<typeof loadDevices>>;

export interface Clientele {
  customers: Customer[];
  applications: Application[];
}

export async function loadClientele(page: DevicePageProps, assignment: Assignment): Promise<Clientele> {
  const isWholePlatform = assignment === "assigned" && viewerOf(page).side === "owner";
  const reply = await replyOf(
    getClientCustomersList(isWholePlatform ? CustomerSpecificIds.platformOwnerClient : page.client_id),
  );
  return { customers: listOf(reply.customers), applications: listOf(reply.applications) };
}
