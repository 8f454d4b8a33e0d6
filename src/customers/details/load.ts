import { uniq } from "es-toolkit";
import { ApplicationCode, CustomerType } from "@/data/access";
import { getCustomerInfo } from "@/data/endpoints/customers";
import { getClientThingsList } from "@/data/endpoints/things";
import { listOf } from "@/data/lenient";
import { stationCategories } from "@/data/categories/kinds";
import type { Customer, CustomerInfo } from "@/data/records";
import { foundAmong } from "@/data/requests/found";
import { outcomeOf, replyOf } from "@/data/requests/outcome";
import { queryOfOne } from "../list/filters";
import { loadListing } from "../list/load";
import type { CustomerListRow } from "../list/rows";
import type { Viewer } from "../viewer";

export interface Details {
  /** The list's entry, which alone holds some of the customer. */
  row: CustomerListRow;
  info: CustomerInfo;
  /** Of an end customer's things, as they come first. */
  availableThingCategories: number[];
  /** It has things, and owns none of them. */
  hasOnlyRented?: boolean;
  /** It has stations that report to the pollution control boards. */
  isPomoAvailable: boolean;
  /** Its things could not be had. */
  lacksThings?: boolean;
}

/** What its editor changes. */
export type StoredCustomer = Pick<Details, "row" | "info">;

/** The customer can be seen without its things: these only add a link and the boards' details. */
async function thingsOf({ id: client_id, customer_type }: Customer) {
  if (!listOf(customer_type).map(Number).includes(CustomerType.endCustomer)) return [];
  const application_id = ApplicationCode.generatorMonitoring;
  const outcome = await outcomeOf(getClientThingsList({ client_id, application_id }, { lite: true }));
  return outcome.kind === "done" ? listOf(outcome.reply.things) : undefined;
}

/** The list can be much older than the drawer that is opened from it: its entry is asked for anew, too. */
export async function retrieveCustomer(viewer: Viewer, listed: CustomerListRow): Promise<StoredCustomer> {
  const query = { account_type: "all", ...queryOfOne(listed) };
  const [{ rows }, info] = await Promise.all([
    loadListing(viewer, query),
    replyOf(getCustomerInfo(listed.id)),
  ]);
  return { row: foundAmong(rows, ({ id }) => id === listed.id, "This customer"), info };
}

export async function retrieveCustomerDetails(viewer: Viewer, listed: CustomerListRow): Promise<Details> {
  const [stored, things] = await Promise.all([retrieveCustomer(viewer, listed), thingsOf(listed.customer)]);
  const categories = uniq(listOf(things).map(({ category }) => category));
  return {
    ...stored,
    availableThingCategories: categories,
    hasOnlyRented: categories.length > 0 && listOf(things).every(({ is_rental }) => Number(is_rental) > 0),
    isPomoAvailable: categories.some((category) => stationCategories.includes(category)),
    lacksThings: !things,
  };
}
