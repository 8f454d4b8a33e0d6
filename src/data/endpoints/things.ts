import type { ClientApplication, Id } from "../requests/endpoint";
import * as paths from "../paths/things";
import type { ThingRecord } from "../records";
import { chosen, queryOf, send } from "../requests/send";
import { wholeThingsList } from "../records/whole";
import { wholeThingTypes, withoutNulls } from "../records/whole-lists";

interface ClientThing extends ClientApplication {
  thing_id: Id;
}

export const getClientThingsList = (of: ClientApplication, query = "") =>
  send(paths.clientThingsList, of, { query }).then(wholeThingsList);

/** With `is_rental` only the partner's rental things. */
export const getVendorThingsList = (
  of: { vendor_id: Id; application_id: Id; is_rental?: boolean },
  query = "",
) => send(paths.vendorThingsList, of, { query, rental: of.is_rental }).then(wholeThingsList);

export const addThings = (
  body: { things: ThingRecord[] },
  client_id: Id,
  application_id: Id,
  rental = false,
) => send(paths.addThings, { client_id, application_id }, { body, rental });

export const getThingInfo = (client_id: Id, application_id: Id, thing_id: Id, rental = false) =>
  send(paths.thingInfo, { client_id, application_id, thing_id }, { rental });

export const updateThingDetails = (
  client_id: Id,
  application_id: Id,
  thing_id: Id,
  details: ThingRecord,
  rental = false,
) => send(paths.updateThingDetails, { client_id, application_id, thing_id }, { body: details, rental });

export const deleteThing = (of: ClientThing) => send(paths.deleteThing, of);
export const activateThing = (of: ClientThing) => send(paths.activateThing, of);
export const deactivateThing = (of: ClientThing) => send(paths.deactivateThing, of);

export const updateThingFunctionalStatus = (of: ClientThing, body: { functional_status: string }) =>
  send(paths.updateThingFunctionalStatus, of, { body });

export const updateThingSubscriptionDate = (
  client_id: Id,
  application_id: Id,
  thing_id: Id,
  body: { subscription_start_time: number },
) => send(paths.updateThingSubscriptionDate, { client_id, application_id, thing_id }, { body });

/** Whether a thing with one of these serial numbers exists already. */
export const checkThingSerialLinked = (
  client_id: Id,
  application_id: Id,
  { engine_serial_no, genset_serial_no }: { engine_serial_no?: string; genset_serial_no?: string },
) =>
  send(
    paths.thingSerialLinked,
    { client_id, application_id },
    {
      query: queryOf({
        engine_serial_no: chosen(engine_serial_no),
        genset_serial_no: chosen(genset_serial_no),
      }),
    },
  );
export { checkThingSerialLinked as getSerialNoLinkStatus };

/** Application 12 stands for all applications. */
export const getApplicationThingCategories = (application_id: Id) =>
  send(paths.applicationThingCategories, { application_id }).then(wholeThingTypes);

export const getThingCategoryDetails = (client_id: Id, application_id: Id, category_id: Id, rental = false) =>
  send(paths.thingCategoryDetails, { client_id, application_id, category_id }, { rental }).then(withoutNulls);

export const getThingTemplatesList = (customer_id: Id, category_id: Id) =>
  send(paths.thingTemplatesList, { customer_id, category_id });

export const getMachineInfoTemplates = (customer_id: Id, category_id: Id) =>
  send(paths.machineInfoTemplates, { customer_id, category_id });

export const getThingTemplateDetails = (
  client_id: Id,
  application_id: Id,
  category_id: Id,
  template_id: Id,
  rental = false,
) => send(paths.thingTemplateDetails, { client_id, application_id, category_id, template_id }, { rental });

export const getSystemTemplatesList = (client_id: Id, application_id: Id, category_id: Id, rental = false) =>
  send(paths.systemTemplatesList, { client_id, application_id, category_id }, { rental });

export const getProtocolsList = (client_id: Id, application_id: Id, rental = false) =>
  send(paths.protocolsList, { client_id, application_id }, { rental });

export const getProtocolConfig = (client_id: Id, application_id: Id, protocol_id: Id, rental = false) =>
  send(paths.protocolConfig, { client_id, application_id, protocol_id }, { rental });

export const getFuelOrderUrl = (source: "mobile_app" | "webapp", thing_id: Id) =>
  send(paths.fuelOrderUrl, { thing_id }, { query: queryOf({ source }) });
