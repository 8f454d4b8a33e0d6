import type { ClientApplication, ClientThing, Id, Ids, VendorApplication } from "../requests/endpoint";
import * as paths from "../paths/things";
import type { ThingRecord } from "../records";
import { chosen, type QueryValues, send, sendAhead, toEdit, unread } from "../requests/send";
import { wholeThingsList } from "../records/whole";
import { wholeThingTypes, withoutNulls } from "../records/whole-lists";

type ClientCategory = ClientApplication & Ids<"category_id">;
type CustomerCategory = Ids<"customer_id" | "category_id">;

/** A partner's pages ask for the things that it rents out, too. */
interface Rental {
  rental?: boolean;
}

export const getClientThingsList = (ids: ClientApplication, query?: QueryValues) =>
  send(paths.clientThingsList, ids, { query }).then(unread(wholeThingsList));

/** For a page that begins with its customer's things and whose code is still on its way. */
export const askForClientThings = (ids: ClientApplication) => sendAhead(paths.clientThingsList, ids);

/** With `rental` only the partner's rental things. */
export const getVendorThingsList = (
  ids: VendorApplication,
  { rental, ...query }: QueryValues & Rental = {},
) => send(paths.vendorThingsList, ids, { query, rental }).then(unread(wholeThingsList));

export const addThings = (ids: ClientApplication, body: { things: ThingRecord[] }, { rental }: Rental = {}) =>
  send(paths.addThings, ids, { body, rental });

export const getThingInfo = (ids: ClientThing, { rental }: Rental = {}) =>
  send(paths.thingInfo, ids, { rental }).then(unread(toEdit));

export const updateThingDetails = (ids: ClientThing, details: ThingRecord, { rental }: Rental = {}) =>
  send(paths.updateThingDetails, ids, { body: details, rental });

export const deleteThing = (ids: ClientThing) => send(paths.deleteThing, ids);
export const activateThing = (ids: ClientThing) => send(paths.activateThing, ids);
export const deactivateThing = (ids: ClientThing) => send(paths.deactivateThing, ids);

export const updateThingFunctionalStatus = (ids: ClientThing, body: { functional_status: string }) =>
  send(paths.updateThingFunctionalStatus, ids, { body });

export const updateThingSubscriptionDate = (ids: ClientThing, body: { subscription_start_time: number }) =>
  send(paths.updateThingSubscriptionDate, ids, { body });

/** Whether a thing with one of these serial numbers exists already. */
export const checkThingSerialLinked = (
  ids: ClientApplication,
  { engine_serial_no, genset_serial_no }: { engine_serial_no?: string; genset_serial_no?: string },
) =>
  send(paths.thingSerialLinked, ids, {
    query: { engine_serial_no: chosen(engine_serial_no), genset_serial_no: chosen(genset_serial_no) },
  });
export { checkThingSerialLinked as getSerialNoLinkStatus };

/** Application 12 stands for all applications. */
export const getApplicationThingCategories = (application_id: Id) =>
  send(paths.applicationThingCategories, { application_id }).then(unread(wholeThingTypes));

export const getThingCategoryDetails = (ids: ClientCategory, { rental }: Rental = {}) =>
  send(paths.thingCategoryDetails, ids, { rental }).then(unread(withoutNulls));

export const getThingTemplatesList = (ids: CustomerCategory) => send(paths.thingTemplatesList, ids);
export const getMachineInfoTemplates = (ids: CustomerCategory) => send(paths.machineInfoTemplates, ids);

export const getThingTemplateDetails = (ids: ClientCategory & Ids<"template_id">, { rental }: Rental = {}) =>
  send(paths.thingTemplateDetails, ids, { rental });

export const getSystemTemplatesList = (ids: ClientCategory, { rental }: Rental = {}) =>
  send(paths.systemTemplatesList, ids, { rental });

export const getProtocolsList = (ids: ClientApplication, { rental }: Rental = {}) =>
  send(paths.protocolsList, ids, { rental });

export const getProtocolConfig = (ids: ClientApplication & Ids<"protocol_id">, { rental }: Rental = {}) =>
  send(paths.protocolConfig, ids, { rental }).then(unread(withoutNulls));

export const getFuelOrderUrl = (thing_id: Id, { source }: { source: "mobile_app" | "webapp" }) =>
  send(paths.fuelOrderUrl, { thing_id }, { query: { source } });
