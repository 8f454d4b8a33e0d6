import { ApplicationCode, type PageProps, viewerOf } from "@/data/access";
import { getClientCustomersList } from "@/data/endpoints/customers";
import { getCustomerDevicesList } from "@/data/endpoints/devices";
import { getThingCategoryDetails, getThingInfo } from "@/data/endpoints/things";
import { listOf } from "@/data/lenient";
import type { FormDescription } from "@/data/records";
import { replyIn, replyOf, settled } from "@/data/requests/outcome";
import { type CategoryData, loadCatalogue } from "../list/load";

/** The machine-info forms by category. Only what has arrived is kept. */
export type FormCache = Map<number, FormDescription | undefined>;

export interface ThingIds {
  id: number;
  customer_id: number;
  application_id: number;
}

/** What a list that embeds the details has at hand. */
export interface Known {
  categoryData?: CategoryData;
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

async function getCustomer(page: PageProps, { customer_id }: ThingIds) {
  if (viewerOf(page).side === "customer") return undefined;
  const { customers } = await replyOf(getClientCustomersList(page.client_id, { lite: true }));
  return listOf(customers).find(({ id }) => Number(id) === customer_id);
}

/** Rejects only without the thing's record; `failure` tells that something else is missing. */
export async function loadDetails(page: PageProps, ids: ThingIds, { categoryData, forms, hasRow }: Known) {
  const { id, customer_id, application_id } = ids;
  const asked = replyOf(getThingInfo({ client_id: customer_id, application_id, thing_id: id }));
  const [record, form, catalogue, customer, devices] = await Promise.all([
    asked,
    settled(asked.then(({ category }) => getMachineInfoForm(ids, Number(category), forms))),
    settled(categoryData ? Promise.resolve(categoryData) : loadCatalogue(ApplicationCode.platformOwner)),
    hasRow ? undefined : settled(getCustomer(page, ids)),
    hasRow ? undefined : settled(replyOf(getCustomerDevicesList({ client_id: customer_id, application_id }))),
  ]);
  return {
    record,
    form: replyIn(form),
    category: replyIn(catalogue)?.categories.find((one) => Number(one.id) === Number(record.category)),
    customer_name: replyIn(customer)?.name ?? page.client_name ?? "",
    client_time_zone: replyIn(customer)?.client_time_zone,
    devices: listOf(replyIn(devices)?.devices),
    failure: [form, catalogue, customer, devices].flatMap((one) =>
      one && one.kind !== "done" ? one : [],
    )[0],
  };
}

export type Details = Awaited<ReturnType<typeof loadDetails>>;
