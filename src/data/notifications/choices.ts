import { sortBy } from "es-toolkit";
import { ApplicationCode, CustomerSpecificIds } from "@/data/access";
import type { Customer, CustomersReply } from "@/data/records";
import type { EventViewer } from "./requests";

export interface Choice {
  value: number;
  label: string;
}

const choicesOf = (records: { id: number; name: string }[]): Choice[] =>
  sortBy(
    records.map(({ id, name }) => ({ value: id, label: name })),
    ["label"],
  );

/** The applications whose events can be shown: the partners' own has none. */
export const applicationChoices = ({ applications = [] }: CustomersReply) =>
  choicesOf(applications.filter(({ id }) => id !== ApplicationCode.iotPlatform));

const partnersOf = (customers: Customer[], application_id?: number) =>
  customers.filter(
    ({ id, is_vendor, access_applications }) =>
      Boolean(is_vendor) &&
      id !== CustomerSpecificIds.platformOwnerClient &&
      access_applications?.includes(application_id!),
  );

/** The partners that may use an application. */
export const partnerChoices = (customers: Customer[], application_id?: number) =>
  choicesOf(partnersOf(customers, application_id));

/** The owner looks into one partner after another, beginning with the platform's first. */
export const firstPartner = ({ side }: EventViewer, customers: Customer[], application_id?: number) =>
  side === "owner" ? partnersOf(customers, application_id)[0]?.id : undefined;

/** The end customers that use an application; with a partner, only those that it serves. */
export const customerChoices = (customers: Customer[], application_id?: number, partner?: number) =>
  choicesOf(
    customers.filter(
      ({ is_vendor, vendor_id, applications }) =>
        !is_vendor && applications?.includes(application_id!) && (!partner || vendor_id === partner),
    ),
  );
