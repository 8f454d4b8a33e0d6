/*
 * Answers for the things of customers: lists, details, changes, and the categories, templates and
 * protocols around them. Both list handlers share `listOf`, which narrows the assets before it
 * builds the records to send. Changes to an existing thing go through `write`, which finds it,
 * checks the right, runs the change and turns its objection into the reply. `customerFor` and
 * `thingFor` decide what the user can reach. The handlers towards the end serve lookup data and
 * ask for no user.
 */
import type { AccessKey } from "@/data/access";
import { isPellmoraVendor } from "@/data/categories";
import * as paths from "@/data/paths/things";
import { ThingCategoryId, type Thing, type ThingRecord, type ThingsListResponse } from "@/data/records";
import { applicationNames, customerFor, may } from "../access";
import type { Account } from "../accounts";
import { accountTypeOf, customersSeenBy, type DemoCustomer } from "../customers";
import { devicesOfThing } from "../devices/store";
import { categoryFormsOf, categorySectionsOf } from "../forms";
import { sentCategories } from "../pictures";
import { rentalChoice, rentalCounts, withRental } from "../rental/fleet";
import { failure, replyTo } from "../replies";
import { refused, serve } from "../serve";
import { catalogueOf } from "../things/catalogue";
import { addThing, infoOf, objectionTo, saveThing, thingsOf } from "../things/store";
import { detailsOf, protocols, systemTemplatesOf } from "../things/systems";
import { machineInfoTemplatesOf, thingTemplatesOf } from "../things/templates";
import { seesThing } from "../users";
import type { Asset } from "../world/asset";
import { changesOf, changeThing, isRemoved, removeThing, withChanges } from "../world/changes";
import { lightThing, thingOf } from "../world/thing-records";
import { visibleAssets } from "./visible";

/** Query keys that narrow the list. */
function isWanted({ id, category, customer }: Asset, query: URLSearchParams): boolean {
  // A missing key or `all` lets everything pass; otherwise the value is a list of ids. Whole
  // entries are compared, so with `18,67` the id 67 passes and 6 doesn't.
  const has = (key: string, value: number) => {
    const wanted = query.get(key);
    return !wanted || wanted === "all" || wanted.split(",").includes(String(value));
  };
  const account_type = query.get("account_type");
  // Inactive things and things without a device are left out by default. `status=all` brings back
  // the former, `without_device=true` or `1` the latter.
  return (
    has("thing_type", category) &&
    has("client_id", customer.id) &&
    (!account_type || account_type === accountTypeOf(customer)) &&
    (query.get("status") === "all" || changesOf(id)?.active_status !== "inactive") &&
    (["true", "1"].includes(query.get("without_device") ?? "") || devicesOfThing(id).length > 0)
  );
}

function listOf(owner: DemoCustomer, query: URLSearchParams, user: Account): ThingsListResponse {
  // A partner's own page lists the things of all its customers.
  const owners = owner.is_vendor ? customersSeenBy(owner.id) : [owner];
  // `lite` changes only how a record is built; filters, changes and rental data are applied in the
  // same way.
  const record = query.get("lite") === "true" ? lightThing : thingOf;
  // No choice means no narrowing, whereas an empty array is truthy and would leave no things at
  // all.
  const chosen = rentalChoice(query);
  // The order matters. Assets are filtered first, so records are built only for things that the
  // user sees. Stored changes and then rental data are laid over each record, and `is_rental` is
  // read from the finished one. The mere presence of `rental` in the query asks for rental things,
  // whatever its value.
  const things = owners
    .flatMap(thingsOf)
    .filter((asset) => isWanted(asset, query) && seesThing(user, asset.id))
    .filter(({ id }) => !chosen || chosen.includes(id))
    .map((asset) => withRental(withChanges(record(asset))))
    .filter(({ is_rental }) => is_rental || !query.has("rental"));
  // Counted after all the filters, so the totals describe the list that is sent. Any other status
  // counts as offline: 10 things with 7 online give 3 offline.
  const online = things.filter(({ status }) => status === "online").length;
  const { rental_breakup, rental_things } = rentalCounts(things);
  return {
    status: "success",
    things,
    things_categories: sentCategories(isPellmoraVendor(owner.is_vendor ? owner.id : owner.vendor_id)),
    data_aggregation_allowed_intervals: [900, 3600, 86_400],
    things_breakup: { total: things.length, online, offline: things.length - online, rental_things },
    rental_breakup,
  };
}

serve(paths.clientThingsList, ({ params, query, user }) => {
  const customer = customerFor(user, params.client_id);
  return customer ? listOf(customer, query, user) : refused;
});

serve(paths.vendorThingsList, ({ params, query, user }) => {
  const vendor = customerFor(user, params.vendor_id);
  // Unless it is told otherwise, a partner gets all.
  const asked = new URLSearchParams({ status: "all", without_device: "true", ...Object.fromEntries(query) });
  // The query is spread after the defaults in `asked`, so a `status` or `without_device` that is
  // given replaces the default.
  return vendor ? listOf(vendor, asked, user) : refused;
});

type ThingParams = { client_id: string; thing_id: string };

/**
 * A removed thing counts as not found, so its details, changes and a second deletion are refused.
 */
const thingFor = (user: Account, { client_id, thing_id }: ThingParams) =>
  visibleAssets(user, client_id, [thing_id])?.find((asset) => !isRemoved(asset));

serve(paths.thingInfo, ({ params, user }) => {
  const asset = thingFor(user, params);
  return asset ? { ...withRental(infoOf(asset)), status: "success" } : refused;
});

const notAllowed = { status: 403, message: "You are not authorised to change this thing." } as const;

/** Changes a thing for somebody who may: `act` checks first, and answers with its objection. */
function write(
  user: Account,
  params: ThingParams,
  right: AccessKey,
  done: string,
  act: (asset: Asset) => string | void,
) {
  const asset = thingFor(user, params);
  // A thing out of reach and a missing right get the same answer, and `act` doesn't run in either
  // case.
  if (!asset || !may(user, right)) return notAllowed;
  // An `act` that returns nothing has succeeded; a text is its objection.
  const objection = act(asset);
  return replyTo(objection, done);
}

/**
 * Serves the changes that only set fields. The result of `changeThing` is passed on, so a text
 * from it would reach the user as an objection.
 */
const change = (user: Account, params: ThingParams, changes: Partial<Thing>, done: string) =>
  write(user, params, "ThingManagement:Edit", done, (asset) => changeThing(asset, changes));

serve(paths.addThings, ({ params, body, user }) => {
  const customer = customerFor(user, params.client_id);
  if (!customer || !may(user, "ThingManagement:Add")) return notAllowed;
  // A missing list is taken as an empty one: nothing is added, and the reply is a success.
  const records = (body.things ?? []) as ThingRecord[];
  // A spreadsheet's rows name their own customers.
  const ownerOf = (record: ThingRecord) => customerFor(user, Number(record["customer_id"])) ?? customer;
  // All rows are checked before the first is added, so a bad row among 50 leaves the store as it
  // was, and the first objection is the one reported. Each row is checked and added for the same
  // owner, which is the path's customer when the row's own isn't found.
  const objection = records.map((record) => objectionTo(record, ownerOf(record))).find(Boolean);
  if (objection) return failure(objection);
  // The record is spread last, so the user's name stands in only where a row has no `added_by`.
  for (const record of records) addThing({ added_by: user.name, ...record }, ownerOf(record));
  return { status: "success", message: "Thing added successfully!" };
});

serve(paths.updateThingDetails, ({ params, body, user }) =>
  write(user, params, "ThingManagement:Edit", "Thing updated successfully!", (asset) => {
    // The present name stands in when the body has none, so a partial update is still checked with
    // a name. `??` reaches `saveThing` only if there is no objection, and passes on whatever that
    // returns.
    return objectionTo({ name: asset.name, ...body }, asset.customer) ?? saveThing(asset, body);
  }),
);
serve(paths.activateThing, ({ params, user }) =>
  change(user, params, { active_status: "active" }, "Thing activated successfully!"),
);
serve(paths.deactivateThing, ({ params, user }) =>
  change(user, params, { active_status: "inactive" }, "Thing deactivated successfully!"),
);
serve(paths.updateThingFunctionalStatus, ({ params, body, user }) =>
  change(user, params, { functional_status: String(body.functional_status) }, "Status updated successfully!"),
);
serve(paths.updateThingSubscriptionDate, ({ params, body, user }) => {
  const subscription_start_time = Number(body.subscription_start_time);
  return change(user, params, { subscription_start_time }, "Subscription date updated successfully!");
});
serve(paths.deleteThing, ({ params, user }) =>
  write(user, params, "ThingManagement:Delete", "Thing deleted successfully!", ({ id }) => {
    // The text goes back through `write` as the objection. Returning nothing after the removal
    // means success.
    if (devicesOfThing(id).length > 0) return "A thing can't be deleted while it has a device.";
    removeThing(id);
  }),
);

serve(paths.thingSerialLinked, ({ params, query, user }) => {
  const customer = customerFor(user, params.client_id);
  if (!customer) return refused;
  // The search covers all customers that this one sees, not only its own things.
  const assets = customersSeenBy(customer.id).flatMap(thingsOf);
  // Missing and empty serials are dropped. Otherwise they would match things without a serial,
  // which are read as empty text below.
  const serials = [query.get("engine_serial_no"), query.get("genset_serial_no")].filter(Boolean);
  const is_linked = assets.some((asset) => {
    // Changed details replace the original ones as a whole; they aren't merged field by field.
    const { engine_sl_no, genset_sl_no } = changesOf(asset.id)?.thing_details ?? asset.details();
    // Each field is compared with both serials, so an engine's number is also found where it
    // stands as a genset's.
    return serials.includes(engine_sl_no ?? "") || serials.includes(genset_sl_no ?? "");
  });
  return { status: "success", is_linked };
});

serve(paths.applicationThingCategories, () => {
  const categories = sentCategories(false);
  // Ids are object keys and therefore text, hence the comparison with "16" and the conversion for
  // the reply. The slug follows from the name: "Two Words" becomes "two-words". Each application
  // lists all the categories.
  return {
    status: "success",
    things_categories: categories.map((category) => ({
      ...category,
      parameter_details: catalogueOf(category.id),
      is_available_for_rent: category.id === ThingCategoryId.generator,
    })),
    applications: Object.entries(applicationNames).map(([id, name]) => ({
      id: Number(id),
      name,
      slug: name.toLowerCase().replaceAll(" ", "-"),
      is_available_for_rent: id === "16",
      categories: categories.map((category) => category.id),
    })),
    thing_category_templates: {},
  };
});

serve(paths.thingCategoryDetails, ({ params }) => ({
  status: "success",
  thing_category_details: {
    ...categoryFormsOf(Number(params.category_id)),
    sections: categorySectionsOf(Number(params.category_id)),
  },
}));

serve(paths.thingTemplatesList, ({ params }) => ({
  status: "success",
  template_list: thingTemplatesOf(Number(params.category_id)),
}));
serve(paths.machineInfoTemplates, ({ params }) => ({
  status: "success",
  template_list: machineInfoTemplatesOf(Number(params.category_id)),
}));
// Only the heads of the templates are listed; the next handler gives the details of one.
serve(paths.systemTemplatesList, ({ params }) => ({
  status: "success",
  template_list: systemTemplatesOf(Number(params.category_id)).map(({ id, name, template_key }) => ({
    id,
    name,
    template_key,
  })),
}));
serve(paths.thingTemplateDetails, ({ params }) => {
  const category = Number(params.category_id);
  // The id is looked up among the templates of this category only, so both parts of the path have
  // to fit together.
  const template = systemTemplatesOf(category).find(({ id }) => id === Number(params.template_id));
  if (!template) return { status: 403, message: "This template could not be found." } as const;
  return {
    status: "success",
    template_key: template.template_key,
    template_details: detailsOf(template, category),
  };
});
serve(paths.protocolsList, () => ({
  status: "success",
  protocol_list: protocols.map(({ id, name }) => ({ id, name })),
}));
serve(paths.protocolConfig, ({ params }) => {
  // The list of protocols leaves out `config`, which is fetched here for one at a time.
  const protocol = protocols.find(({ id }) => id === Number(params.protocol_id));
  return protocol ? { status: "success", config: protocol.config } : refused;
});

serve(paths.fuelOrderUrl, ({ params }) => ({
  status: "success",
  url: `/partner/fuel-order?thing=${params.thing_id}`,
}));
