import { ApplicationCode, viewerOf } from "@/data/access";
import { getClientCustomersList } from "@/data/endpoints/customers";
import {
  getApplicationThingCategories,
  getClientThingsList,
  getVendorThingsList,
} from "@/data/endpoints/things";
import { listOf } from "@/data/lenient";
import type { Customer } from "@/data/records";
import { failureIn, replyIn, replyOf, settled } from "@/data/requests/outcome";
import { chosen } from "@/data/requests/send";
import type { ThingPageProps } from "./list-view";

const EVERY_THING = { status: "all", without_device: true };

/** `application` is the one chosen inside customer management. */
export async function loadListedThings(
  page: ThingPageProps,
  application: number | string,
  account_type?: string,
) {
  const { client_id, application_id, customer_id = "" } = page;
  const request = () => {
    if (page.is_application_filter) {
      return Number(application) === ApplicationCode.iotPlatform
        ? getVendorThingsList({ vendor_id: customer_id, application_id: application })
        : getClientThingsList({ client_id: customer_id, application_id: application }, EVERY_THING);
    }
    return viewerOf(page).side === "customer"
      ? getClientThingsList({ client_id, application_id }, EVERY_THING)
      : getVendorThingsList({ vendor_id: client_id, application_id }, { account_type: chosen(account_type) });
  };
  return listOf((await replyOf(request())).things);
}

export async function loadCatalogue(application_id: number | string) {
  const reply = await replyOf(getApplicationThingCategories(application_id));
  return { categories: listOf(reply.things_categories), applications: listOf(reply.applications) };
}

export type CategoryData = Awaited<ReturnType<typeof loadCatalogue>>;

async function loadCustomers(page: ThingPageProps): Promise<Customer[]> {
  if (page.is_application_filter)
    return listOf(page.customer_list).map((one) => ({ ...one, id: Number(one.key) }));
  if (viewerOf(page).side === "customer") return [];
  const reply = await replyOf(
    getClientCustomersList(viewerOf(page).side === "owner" ? "all" : page.client_id),
  );
  return listOf(reply.customers);
}

/** What the ids in the list stand for. It stands without that, too. */
export async function loadNames(page: ThingPageProps, application: number | string) {
  const [catalogue, customers] = await Promise.all([
    settled(loadCatalogue(application)),
    settled(loadCustomers(page)),
  ]);
  return {
    catalogue: replyIn(catalogue),
    customers: replyIn(customers),
    failure: failureIn(catalogue, customers),
  };
}

export type Names = Awaited<ReturnType<typeof loadNames>>;
