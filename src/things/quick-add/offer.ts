import { ApplicationCode, type PageProps } from "@/data/access";
import { getClientCustomersList } from "@/data/endpoints/customers";
import {
  getMachineInfoTemplates,
  getThingCategoryDetails,
  getThingTemplatesList,
} from "@/data/endpoints/things";
import { listOf } from "@/data/lenient";
import type { Customer, ThingTemplate } from "@/data/records";
import { replyOf } from "@/data/requests/outcome";
import { isActiveStatus } from "@/data/things";
import { asOption } from "@/kit/controls/options";
import { type CategoryData, loadCatalogue } from "../list/load";
import { getLabels } from "../shared/descriptions";
import { isRentalPartner } from "../shared/owners";

export interface Choice {
  value: number | string;
  label: string;
}

/** What can be added, and for whom. A rental partner adds things for itself. */
export interface Offer extends CategoryData {
  is_rental: boolean;
  customers: Customer[];
}

export async function getCustomerData(page: PageProps): Promise<Offer> {
  const is_rental = isRentalPartner(page);
  const [catalogue, reply] = await Promise.all([
    loadCatalogue(ApplicationCode.platformOwner),
    is_rental ? undefined : replyOf(getClientCustomersList(page.client_id)),
  ]);
  const customers = listOf(reply?.customers).filter(
    ({ is_vendor, status }) => !is_vendor && isActiveStatus(status),
  );
  return { ...catalogue, is_rental, customers };
}

export interface ThingType extends Choice {
  value: number;
  application_id: number;
}

/** In the catalogue's order. Of several applications with a type, the first counts for rent, and a customer's last. */
export function thingTypesOf(
  { is_rental, applications, categories }: Omit<Offer, "customers">,
  customer?: Pick<Customer, "applications">,
): ThingType[] {
  const allowed = is_rental
    ? applications
    : applications.filter(({ id }) => customer?.applications?.map(Number).includes(Number(id))).reverse();
  return categories.flatMap(({ id, name, is_available_for_rent }) => {
    const application = allowed.find((one) => one.categories?.includes(id));
    const isOffered = application && (!is_rental || is_available_for_rent);
    return isOffered ? [{ value: id, label: name, application_id: application.id }] : [];
  });
}

/** The choices of a row's fields, which depend on its type. */
export type TypeOptions = Partial<Record<"thing_template" | "machine_info_template" | "make", Choice[]>>;

const choicesOf = (templates?: ThingTemplate[]) => listOf(templates).map(asOption);

export async function getTemplates(vendor_id: number, category: number): Promise<TypeOptions> {
  const [things, machines] = await Promise.all([
    replyOf(getThingTemplatesList({ customer_id: vendor_id, category_id: category })),
    replyOf(getMachineInfoTemplates({ customer_id: vendor_id, category_id: category })),
  ]);
  return {
    thing_template: choicesOf(things.template_list),
    machine_info_template: choicesOf(machines.template_list),
  };
}

export async function getMakeOptions(client_id: number, type: ThingType): Promise<TypeOptions> {
  const reply = await replyOf(
    getThingCategoryDetails({ client_id, application_id: type.application_id, category_id: type.value }),
  );
  const form = reply.thing_category_details?.v2;
  const makes = (form && getLabels(form).get("make")?.options) ?? {};
  return { make: Object.entries(makes).map(([value, label]) => ({ value, label })) };
}
