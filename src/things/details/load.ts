import { ApplicationCode, type PageProps, viewerOf } from "@/data/access";
import { getClientCustomersList } from "@/data/endpoints/customers";
import { getCustomerDevicesList } from "@/data/endpoints/devices";
import { getThingCategoryDetails, getThingInfo } from "@/data/endpoints/things";
import { listOf } from "@/data/lenient";
import type { Customer, FormDescription } from "@/data/records";
import { replyIn, replyOf, settled } from "@/data/requests/outcome";
import { now } from "@/data/time";
import { type CategoryData, loadCatalogue } from "../list/load";

/** The machine-info forms by category. Only what has arrived is kept. */
export type FormCache = Map<number, FormDescription | undefined>;

export interface ThingIds {
  id: number;
  customer_id: number;
  application_id: number;
}

/** What is at hand, from the list that embeds the details or from a former answer. */
export interface Known {
  categoryData?: CategoryData;
  customers?: readonly Customer[];
  forms?: FormCache;
  /** Its row names the customer and the devices. */
  hasRow: boolean;
}

async function getMachineInfoForm(
  { customer_id, application_id }: ThingIds,
  category: number,
  forms?: FormCache,
) {
  if (forms?.has(category)) return forms.get(category);
  const reply = await replyOf(
    getThingCategoryDetails({ client_id: customer_id, application_id, category_id: category }),
  );
  const form = reply.thing_category_details?.v2;
  forms?.set(category, form);
  return form;
}

async function getCustomers(page: PageProps): Promise<readonly Customer[]> {
  if (viewerOf(page).side === "customer") return [];
  return listOf((await replyOf(getClientCustomersList(page.client_id, { lite: true }))).customers);
}

/** Rejects only without the thing's record; `failure` tells that something else is missing. */
export async function loadDetails(
  page: PageProps,
  ids: ThingIds,
  { categoryData, customers: known, forms, hasRow }: Known,
) {
  const { id, customer_id, application_id } = ids;
  const asked = replyOf(getThingInfo({ client_id: customer_id, application_id, thing_id: id }));
  const [record, form, catalogue, customers, devices] = await Promise.all([
    asked,
    settled(asked.then(({ category }) => getMachineInfoForm(ids, Number(category), forms))),
    settled(categoryData ? Promise.resolve(categoryData) : loadCatalogue(ApplicationCode.platformOwner)),
    hasRow ? undefined : settled(known ? Promise.resolve(known) : getCustomers(page)),
    hasRow ? undefined : settled(replyOf(getCustomerDevicesList({ client_id: customer_id, application_id }))),
  ]);
  const categories = replyIn(catalogue);
  const customer = replyIn(customers)?.find((one) => Number(one.id) === customer_id);
  // Nobody is among their own customers.
  const isOwn = viewerOf(page).side === "customer" || customer_id === Number(page.client_id);
  return {
    record,
    /** When the record was as it is here. */
    at: now(),
    categoryData: categories,
    customers: replyIn(customers),
    form: replyIn(form),
    category: categories?.categories.find((one) => Number(one.id) === Number(record.category)),
    customer_name: customer?.name ?? (isOwn ? page.client_name : undefined) ?? "-",
    client_time_zone: customer?.client_time_zone,
    devices: listOf(replyIn(devices)?.devices),
    failure: [form, catalogue, customers, devices].flatMap((one) =>
      one && one.kind !== "done" ? one : [],
    )[0],
  };
}

export type Details = Awaited<ReturnType<typeof loadDetails>>;
