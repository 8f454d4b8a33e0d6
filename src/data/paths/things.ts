/*
 * Describes the requests for things, their categories and templates, and the protocols they can be
 * set up with. Work on one thing builds on `thing`, which itself builds on `application`, so a
 * change to the first start moves most of these paths. Templates are split between a customer's
 * and an application's, each with its own start.
 */
import { platform, type Reply, type ReplyState } from "../requests/endpoint";
import type {
  ApplicationThingCategories,
  ProtocolForms,
  SystemTemplate,
  SystemTemplateDetails,
  ThingCategoryDetails,
  ThingInfo,
  ThingsListResponse,
  ThingTemplate,
} from "../records";

const application = "/clients/{client_id}/applications/{application_id}" as const;
/**
 * Needs three ids: client, application and thing.
 */
const thing = `${application}/things/{thing_id}` as const;

export const clientThingsList = platform.get(`${application}/things/list`).replies<ThingsListResponse>();
/** The things of all customers of a partner. */
export const vendorThingsList = platform
  .get("/vendors/{vendor_id}/applications/{application_id}/things/list")
  .replies<ThingsListResponse>();

/**
 * The thing has no id yet, so this builds on `application`, not on `thing`.
 */
export const addThings = platform.post(`${application}/things/add`).replies<ReplyState>();
export const thingInfo = platform.get(`${thing}/details`).replies<Reply<ThingInfo>>();
export const updateThingDetails = platform.post(`${thing}/edit`).replies<ReplyState>();
export const deleteThing = platform.post(`${thing}/delete`).replies<ReplyState>();
export const activateThing = platform.post(`${thing}/activate`).replies<ReplyState>();
export const deactivateThing = platform.post(`${thing}/deactivate`).replies<ReplyState>();
export const updateThingFunctionalStatus = platform
  .post(`${thing}/functional-status/edit`)
  .replies<ReplyState>();
export const updateThingSubscriptionDate = platform
  .post(`${thing}/subscription-date/edit`)
  .replies<ReplyState>();
/**
 * "serial-numbers" stands where other paths have the thing's id, and the serial number itself is
 * not in the path.
 */
export const thingSerialLinked = platform
  .get(`${application}/things/serial-numbers/linked`)
  .replies<Reply<{ is_linked: boolean }>>();

/**
 * Depends on the application alone, with no client in the path; the details of one category below
 * do need the client.
 */
export const applicationThingCategories = platform
  .get("/applications/{application_id}/thing-categories/list")
  .replies<Reply<ApplicationThingCategories>>();
export const thingCategoryDetails = platform
  .get(`${application}/thing-categories/{category_id}/details`)
  .replies<Reply<{ thing_category_details: ThingCategoryDetails }>>();

/**
 * Start for templates by customer and category, without an application.
 */
const templates = "/customers/{customer_id}/thing-categories/{category_id}" as const;
/**
 * Both lists below share this shape, so one piece of code can read either.
 */
type TemplatesReply = Reply<{ template_list: ThingTemplate[] }>;
export const thingTemplatesList = platform.get(`${templates}/templates/list`).replies<TemplatesReply>();
export const machineInfoTemplates = platform
  .get(`${templates}/machine-info-templates/list`)
  .replies<TemplatesReply>();

/**
 * Start for system templates, which need the client and the application besides the category.
 */
const systemTemplates = `${application}/thing-categories/{category_id}/system-templates` as const;
export const systemTemplatesList = platform
  .get(`${systemTemplates}/list`)
  .replies<Reply<{ template_list: SystemTemplate[] }>>();
/**
 * Builds on the system templates, so `template_id` belongs to that list and not to
 * `thingTemplatesList`. The key comes beside the details, not inside them.
 */
export const thingTemplateDetails = platform
  .get(`${systemTemplates}/{template_id}/details`)
  .replies<Reply<{ template_details: SystemTemplateDetails; template_key: string }>>();

export const protocolsList = platform
  .get(`${application}/protocols/list`)
  .replies<Reply<{ protocol_list: { id: number; name: string }[] }>>();
/**
 * Takes one protocol by id, within the same client and application as the list above.
 */
export const protocolConfig = platform
  .get(`${application}/protocols/{protocol_id}/config`)
  .replies<Reply<{ config: ProtocolForms }>>();

/** Address of the fuel-delivery partner's order page for a thing. */
export const fuelOrderUrl = platform
  .get("/things/{thing_id}/fuel-order/url")
  .replies<Reply<{ url: string }>>();
