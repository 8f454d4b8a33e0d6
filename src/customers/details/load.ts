import { uniq } from "es-toolkit";
import { ApplicationCode, CustomerType } from "@/data/access";
import { getClientThingsList, getCustomerInfo } from "@/data/endpoints";
import { listOf } from "@/data/lenient";
import { type Customer, type CustomerInfo, stationCategories } from "@/data/records";
import { outcomeOf, replyOf } from "@/data/requests/outcome";

export interface Details {
  info: CustomerInfo;
  /** Of an end customer's things, as they come first. */
  availableThingCategories: number[];
  /** It has stations that report to the pollution control boards. */
  isPomoAvailable: boolean;
  /** Its things could not be had. */
  lacksThings?: boolean;
}

/** The customer can be seen without its things: these only add a link and the boards' details. */
async function categoriesOf({ id: client_id, customer_type }: Customer) {
  if (!listOf(customer_type).map(Number).includes(CustomerType.endCustomer)) return [];
  const application_id = ApplicationCode.generatorMonitoring;
  const outcome = await outcomeOf(getClientThingsList({ client_id, application_id }, "?lite=true"));
  return outcome.kind === "done"
    ? uniq(listOf(outcome.reply.things).map(({ category }) => category))
    : undefined;
}

export async function retrieveCustomerDetails(customer: Customer): Promise<Details> {
  const [info, categories] = await Promise.all([
    replyOf(getCustomerInfo(customer.id)),
    categoriesOf(customer),
  ]);
  return {
    info,
    availableThingCategories: categories ?? [],
    isPomoAvailable: listOf(categories).some((category) => stationCategories.includes(category)),
    lacksThings: !categories,
  };
}
