import { isEqual, omitBy, sortBy } from "es-toolkit";
import { ApplicationCode, CustomerSpecificIds, viewerOf } from "@/data/access";
import { getClientCustomersList, getCustomerInfo } from "@/data/endpoints/customers";
import { getCustomerDevicesList, getDevicesByAssignment } from "@/data/endpoints/devices";
import {
  getApplicationThingCategories,
  getMachineInfoTemplates,
  getProtocolsList,
  getSystemTemplatesList,
  getThingCategoryDetails,
  getThingInfo,
  getThingTemplatesList,
} from "@/data/endpoints/things";
import { listOf } from "@/data/lenient";
import {
  type Customer,
  type Device,
  type FormDescription,
  type Named,
  type SystemTemplate,
  type ThingCategory,
  ThingCategoryId,
  type ThingInfo,
  type ThingTemplate,
} from "@/data/records";
import type { Unread } from "@/data/requests/endpoint";
import { type Failure, outcomeOf, replyOf } from "@/data/requests/outcome";
import { isActiveStatus } from "@/data/things";
import type { DevicePageProps } from "@/devices";
import { isRentalPartner } from "../shared/owners";
import { builtinCategoryDetails, type MachineForms, machineFormsOf } from "./machine-forms";
import {
  APPLICATION,
  checkPellmoraCustomer,
  checkUserisEndCustomer,
  checkVestrelCustomer,
  isRentalCustomer,
  type Parties,
  routeIdsOf,
} from "./parties";

/** What the page can't do without. */
export interface Basics {
  customers: Customer[];
  partners: Named[];
  categories: ThingCategory[];
  /** Ids of the categories that can be added. */
  offered: number[];
  thing?: ThingInfo;
}

async function getCustomersList(page: DevicePageProps): Promise<Pick<Basics, "customers" | "partners">> {
  const { client_name = "", vendor_name = "", vendor_id, customer_type } = page;
  const self = { id: Number(page.client_id), name: client_name };
  if (checkUserisEndCustomer(page)) {
    return { customers: [{ ...self, vendor_id }], partners: [{ id: Number(vendor_id), name: vendor_name }] };
  }
  const reply = await replyOf(getClientCustomersList(page.client_id));
  const active = listOf(reply.customers).filter(({ status }) => isActiveStatus(status));
  const others = active.filter(({ id }) => id !== self.id);
  return {
    customers: [
      ...(isRentalPartner(page) ? [{ ...self, customer_type }] : []),
      ...others.filter((customer) => !customer.is_vendor || isRentalCustomer(customer)),
    ],
    partners: [self, ...others.filter(({ is_vendor }) => is_vendor)],
  };
}

export async function loadBasics(page: DevicePageProps): Promise<Basics> {
  const { customer_id, application_id, thing_id } = routeIdsOf(page);
  const [parties, { things_categories, applications }, thing] = await Promise.all([
    getCustomersList(page),
    replyOf(getApplicationThingCategories(ApplicationCode.platformOwner)),
    thing_id ? replyOf(getThingInfo({ client_id: customer_id, application_id, thing_id })) : undefined,
  ]);
  return {
    ...parties,
    categories: listOf(things_categories),
    offered: listOf(listOf(applications).find(({ id }) => Number(id) === APPLICATION)?.categories),
    thing: thing && { ...(thing as ThingInfo), customer_id },
  };
}

/** Who may be the partner of a customer's thing: its own one, and the platform's owner. */
export const partnersOf = ({ partners }: Basics, ...own: (number | undefined)[]) =>
  partners.filter(({ id }) => [CustomerSpecificIds.platformOwnerClient, ...own].includes(id));

/** What depends on the customer, the partner and the thing type. A list that didn't come is unknown, not empty. */
export interface Choices {
  forms: MachineForms;
  /** All of the machine's fields in one form. */
  onePageForm?: FormDescription;
  assigned?: Device[];
  unassigned?: Device[];
  thingTemplates?: ThingTemplate[];
  machineTemplates?: ThingTemplate[];
  systemTemplates?: SystemTemplate[];
  protocols?: Named[];
  renters?: Customer[];
  /** Ids of categories; without a list, all. */
  allowed?: number[];
  /** Something could not be loaded. The rest can be edited: nothing stored is lost by it. */
  failure?: Failure;
}

export const noChoices: Choices = { forms: {} };

async function askChoices(page: DevicePageProps, parties: Parties): Promise<Partial<Choices>> {
  const { customer, application, category, supplier, templatesOwner, limiter, lessor } = parties;
  let failure: Failure | undefined;
  async function ask<Answer extends object>(request: Promise<Unread<Answer>>) {
    const outcome = await outcomeOf(request);
    if (outcome.kind === "done") return outcome.reply;
    // A customer needn't be let into its partner's stock and templates.
    if (outcome.kind === "failed" || viewerOf(page).side !== "customer") failure ??= outcome;
    return undefined;
  }
  const limits = limiter ? ask(getCustomerInfo(limiter)) : undefined;
  const allowedOf = async () => {
    const allowed = (await limits)?.allowed_thing_categories;
    return Array.isArray(allowed) ? allowed.map(Number) : undefined;
  };
  if (!customer || !category) return { allowed: await allowedOf(), failure };

  // The brand's own description lacks the ratings, without which no generator is saved.
  const isOfBrand = checkPellmoraCustomer(page) && category !== ThingCategoryId.generator;
  const [details, assigned, unassigned, things, machines, systems, protocols, renters, allowed] =
    await Promise.all([
      isOfBrand
        ? { thing_category_details: builtinCategoryDetails }
        : ask(
            getThingCategoryDetails({
              client_id: customer,
              application_id: application,
              category_id: category,
            }),
          ),
      ask(getCustomerDevicesList({ client_id: customer, application_id: application })),
      ask(getDevicesByAssignment(supplier, { assignment: "unassigned" })),
      ask(getThingTemplatesList({ customer_id: templatesOwner, category_id: category })),
      ask(getMachineInfoTemplates({ customer_id: templatesOwner, category_id: category })),
      ask(
        getSystemTemplatesList({
          client_id: supplier,
          application_id: application,
          category_id: category,
        }),
      ),
      ask(getProtocolsList({ client_id: supplier, application_id: application })),
      lessor ? ask(getClientCustomersList(lessor, { lite: true })) : undefined,
      allowedOf(),
    ]);
  return {
    forms: details && machineFormsOf(details.thing_category_details, checkVestrelCustomer(page)),
    onePageForm: details?.thing_category_details?.v2,
    assigned: assigned && listOf(assigned.devices),
    unassigned: unassigned && listOf(unassigned.devices),
    thingTemplates: things && listOf(things.template_list),
    machineTemplates: machines && listOf(machines.template_list),
    systemTemplates: systems && listOf(systems.template_list),
    protocols: protocols && listOf(protocols.protocol_list),
    renters: renters && listOf(renters.customers),
    allowed,
    failure,
  };
}

/** What has come for the same parties stays where a further attempt fails. */
export class ChoicesSource {
  private parties?: Parties;
  private known = noChoices;

  async load(page: DevicePageProps, parties: Parties): Promise<Choices> {
    if (!isEqual(parties, this.parties)) this.known = { ...noChoices };
    this.parties = parties;
    const { known } = this;
    const { failure, ...news } = await askChoices(page, parties);
    Object.assign(
      known,
      omitBy(news, (one) => one === undefined),
    );
    return { ...known, failure };
  }
}

const pellmoraNames: Partial<Record<string, string>> = {
  IAQMS: "Indoor AQ Monitor",
  AAQMS: "Outdoor AQ Monitor",
};

export function thingTypeOptions(
  basics: Basics,
  allowed: Choices["allowed"],
  isRental: boolean,
  isPellmora: boolean,
): Named[] {
  const mayBeAdded = ({ id, is_available_for_rent }: ThingCategory) =>
    basics.offered.includes(id) && (allowed?.includes(id) ?? true) && (is_available_for_rent || !isRental);
  // A stored thing's type only shows, and may no longer be offered.
  const options = basics.categories
    .filter((category) => basics.thing || mayBeAdded(category))
    .map(({ id, name }) => ({ id, name: (isPellmora && pellmoraNames[name]) || name }));
  return sortBy(options, [({ name }) => name.toUpperCase()]);
}

export const findDevice = ({ assigned = [], unassigned = [] }: Choices, id?: number) =>
  [...assigned, ...unassigned].find((device) => device.id === id);
