import { omit } from "es-toolkit";
import { buildThingCategories, isPellmoraVendor } from "@/data/categories";
import * as paths from "@/data/paths/things";
import { ThingCategoryId, type ParameterDetail, type Thing, type ThingsListResponse } from "@/data/records";
import { applicationNames, customerFor } from "../access";
import type { Account } from "../accounts";
import { customers, customersSeenBy, type DemoCustomer } from "../customers";
import { refused, serve } from "../serve";
import type { Asset } from "../world/asset";
import { assetsOf } from "../world/assets";
import { addedThings, addThing, changeThing, isRemoved, removeThing, withChanges } from "../world/changes";
import { makeNames } from "../world/makes";
import { isOnline, lightThing, thingOf } from "../world/thing-records";
import { visibleAssets } from "./visible";

/** Query keys that narrow the list. */
function isWanted({ id, category, customer }: Asset, query: URLSearchParams): boolean {
  const has = (key: string, value: number) => {
    const wanted = query.get(key);
    return !wanted || wanted === "all" || wanted.split(",").includes(String(value));
  };
  return has("thing_type", category) && has("client_id", customer.id) && !isRemoved({ id });
}

function listOf(owner: DemoCustomer, query: URLSearchParams): ThingsListResponse {
  // A partner's own page lists the things of all its customers.
  const owners = owner.is_vendor ? customersSeenBy(owner.id) : [owner];
  const assets = owners.flatMap(assetsOf).filter((asset) => isWanted(asset, query));
  const record = query.get("lite") === "true" ? lightThing : thingOf;
  const things = assets.map((asset) => withChanges(record(asset)));
  const online = assets.filter((asset) => isOnline(asset)).length;
  return {
    status: "success",
    things: [...things, ...addedThings(owners.map(({ id }) => id))],
    things_categories: buildThingCategories(isPellmoraVendor(owner.is_vendor ? owner.id : owner.vendor_id)),
    data_aggregation_allowed_intervals: [900, 3600, 86_400],
    things_breakup: { total: assets.length, online, offline: assets.length - online },
  };
}

serve(paths.clientThingsList, ({ params, query, user }) => {
  const customer = customerFor(user, params.client_id);
  return customer ? listOf(customer, query) : refused;
});

serve(paths.vendorThingsList, ({ params, query, user }) => {
  const vendor = customerFor(user, params.vendor_id);
  return vendor ? listOf(vendor, query) : refused;
});

/** What a thing can be asked for, as its category's catalogue. */
const catalogueOf = ({ behaviour }: Asset): ParameterDetail[] =>
  behaviour.parameters.map(({ allowed_visualizations, ...parameter }, index) => ({
    ...parameter,
    allowed_visualizations: [...allowed_visualizations],
    order: index + 1,
  }));

serve(paths.thingInfo, ({ params, user }) => {
  const asset = visibleAssets(user, params.client_id, [params.thing_id])?.[0];
  if (!asset) return refused;
  const { status: _connectivity, ...thing } = withChanges(thingOf(asset));
  return {
    ...thing,
    status: "success",
    subscription_start_time: asset.commissioned,
    first_data_recieved: asset.commissioned,
    configurations: [],
    parameter_details: catalogueOf(asset),
  };
});

type ThingParams = { client_id: string; thing_id: string };

/** Changes a thing of somebody who may. */
function change(user: Account, { client_id, thing_id }: ThingParams, changes: Partial<Thing>, done: string) {
  const asset = visibleAssets(user, client_id, [thing_id])?.[0];
  if (!asset) return refused;
  changeThing(asset.id, changes);
  return { status: "success", message: done };
}

serve(paths.addThings, ({ params, body, user }) => {
  const customer = customerFor(user, params.client_id);
  if (!customer) return refused;
  for (const thing of body.things as Partial<Thing>[]) addThing(thing, customer.id);
  return { status: "success", message: "Thing added successfully!" };
});

serve(paths.updateThingDetails, ({ params, body, user }) =>
  change(user, params, omit(body as Partial<Thing>, ["id", "customer_id"]), "Thing updated successfully!"),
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
serve(paths.deleteThing, ({ params, user }) => {
  const asset = visibleAssets(user, params.client_id, [params.thing_id])?.[0];
  if (!asset) return refused;
  removeThing(asset.id);
  return { status: "success", message: "Thing deleted successfully!" };
});

serve(paths.thingSerialLinked, ({ params, query, user }) => {
  const assets = visibleAssets(user, params.client_id);
  if (!assets) return refused;
  const serials = [query.get("engine_serial_no"), query.get("genset_serial_no")].filter(Boolean);
  const is_linked = assets.some((asset) => {
    const { engine_sl_no, genset_sl_no } = asset.details();
    return serials.includes(engine_sl_no ?? "") || serials.includes(genset_sl_no ?? "");
  });
  return { status: "success", is_linked };
});

/** The catalogue of a category, from all that its things in this world measure. */
function parametersOf(category: number): ParameterDetail[] {
  const owner = customers.find((customer) => customer.owns[category]);
  const found = new Map<string, ParameterDetail>();
  for (const asset of owner ? assetsOf(owner).filter((one) => one.category === category) : []) {
    for (const parameter of catalogueOf(asset))
      if (!found.has(parameter.key)) found.set(parameter.key, parameter);
  }
  return [...found.values()];
}

serve(paths.applicationThingCategories, () => {
  const categories = buildThingCategories(false);
  return {
    status: "success",
    things_categories: categories.map((category) => ({
      ...category,
      parameter_details: parametersOf(category.id),
      is_available_for_rent: category.id === ThingCategoryId.generator,
    })),
    applications: Object.entries(applicationNames).map(([id, name]) => ({
      id: Number(id),
      name,
      categories: categories.map((category) => category.id),
    })),
    thing_category_templates: {},
  };
});

const textItem = (name: string, label: string) => ({ name, type: "input", properties: { label }, label });

serve(paths.thingCategoryDetails, () => ({
  status: "success",
  thing_category_details: {
    sections: [
      {
        title: "Machine Info",
        form_items: [
          {
            name: "make",
            type: "select",
            label: "Make",
            data: Object.entries(makeNames).map(([value, name]) => ({ value, name })),
          },
          textItem("model", "Model"),
          textItem("kva", "KVA"),
          textItem("capacity", "Fuel Tank Capacity (L)"),
        ],
      },
    ],
  },
}));

serve(paths.thingTemplatesList, () => ({ status: "success", template_list: [] }));
serve(paths.machineInfoTemplates, () => ({ status: "success", template_list: [] }));
serve(paths.systemTemplatesList, () => ({ status: "success", template_list: [] }));
serve(paths.protocolsList, () => ({
  status: "success",
  protocol_list: [
    { id: 1, name: "Modbus RTU" },
    { id: 2, name: "Modbus TCP" },
  ],
}));

serve(paths.fuelOrderUrl, ({ params }) => ({
  status: "success",
  url: `/partner/fuel-order?thing=${params.thing_id}`,
}));
