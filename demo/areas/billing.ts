import { omit, orderBy, pick, sumBy } from "es-toolkit";
import type { AccessKey } from "@/data/access";
import { invoicesList } from "@/data/paths/customers";
import * as paths from "@/data/paths/subscriptions";
import type { Subscription, SubscriptionTemplate } from "@/data/records";
import { customerFor, may } from "../access";
import type { Account } from "../accounts";
import { invoicesOf } from "../billing/invoices";
import { type StoredSubscription, subscriptions, templates, withFigures } from "../billing/subscriptions";
import { customerOf, customersSeenBy } from "../customers";
import { done, failure, pageOf } from "../replies";
import { refused, serve } from "../serve";
import { DAY } from "../world/calendar";
import { now } from "../world/clock";
import { round } from "../world/noise";

const holds = (user: Account, module: string, right: string) =>
  [module, right].some((key) => may(user, `${module}:${key}` as AccessKey));
const mayBill = (user: Account, right: string) =>
  user.client_id === 1 && holds(user, "SubscriptionManagement", right);
const mayTemplate = (user: Account, right: string) =>
  user.client_id === 1 && holds(user, "SubscriptionTemplateManagement", right);

/** "between_5,9", ">_5" or "<_5". */
function fitsTime(at = 0, comparison: string) {
  const [operator, ends = ""] = comparison.split("_");
  const [first = 0, last = 0] = ends.split(",").map(Number);
  return operator === "between" ? at >= first && at <= last : operator === ">" ? at > first : at < first;
}

function fits(record: Subscription & SubscriptionTemplate, query: URLSearchParams): boolean {
  const equal = [
    "owner_id",
    "end_customer_id",
    "vendor_id",
    "basis",
    "thing_type",
    "billing_freq",
    "plan_type",
  ] as const;
  const status = query.get("status");
  const due = `between_${query.get("range") ?? [now(), now() + 30 * DAY].join()}`;
  return (
    equal.every((key) => !query.has(key) || String(record[key]) === query.get(key)) &&
    (["start_date", "last_billed"] as const).every(
      (key) => !query.has(key) || fitsTime(record[key], query.get(key)!),
    ) &&
    (status === "due_within" ? fitsTime(record.end_date, due) : !status || record.status === status)
  );
}

serve(paths.subscriptionsList, ({ user, params, query }) => {
  const client = customerFor(user, params.client_id);
  if (!client || !holds(user, "SubscriptionManagement", "View")) return refused;
  const seen = new Set(customersSeenBy(client.id).map(({ id }) => id));
  const kept = subscriptions().filter((one) => seen.has(one.owner_id!) && fits(one, query));
  const key = query.get("order_key") as keyof Subscription | null;
  const sorted = key ? orderBy(kept, [key], [query.get("order_by") === "DESC" ? "desc" : "asc"]) : kept;
  // What a single thing costs is the platform owner's own business.
  const left = [
    "purchase_order",
    "preferred_dates",
    ...(user.client_id === 1 ? [] : ["price_per_thing" as const]),
  ] as const;
  return {
    status: "success",
    subscriptions: pageOf(sorted, query, 25).map((one) => omit(one, left)),
    total_counts: kept.length,
    summary: { total_mrr: round(sumBy(kept, ({ mrr = 0 }) => mrr)) },
  };
});

const subscriptionAt = ({ owner_id, subscription_id }: Record<string, string>) =>
  subscriptions().find((one) => one.id === Number(subscription_id) && one.owner_id === Number(owner_id));

serve(paths.subscriptionDetails, ({ user, params }) => {
  const subscription = subscriptionAt(params);
  const mayRead = customerFor(user, params.owner_id) && holds(user, "SubscriptionManagement", "View");
  return subscription && mayRead ? { status: "success", subscription } : refused;
});

serve(paths.addSubscription, ({ user, params, body }) => {
  const owner = customerOf(params.owner_id);
  if (!owner || !mayBill(user, "Add")) return refused;
  if (!body.thing_type) return failure("A subscription needs a thing type.");
  const all = subscriptions();
  const added = withFigures({ ...body, id: Math.max(...all.map(({ id }) => id)) + 1, owner_id: owner.id });
  const isItsTrial = (one: StoredSubscription) =>
    one.plan_type === "free" &&
    (["owner_id", "end_customer_id", "thing_type"] as const).every((key) => one[key] === added[key]);
  if (added.convert_thing_to_paid) for (const trial of all.filter(isItsTrial)) trial.status = "expired";
  all.unshift(added);
  return done("Subscription added successfully.");
});

function replace(stored: StoredSubscription, record: Subscription) {
  const all = subscriptions();
  all[all.indexOf(stored)] = withFigures({ ...record, ...pick(stored, ["id", "owner_id", "status"]) });
}

serve(paths.editSubscription, ({ user, params, body }) => {
  const stored = subscriptionAt(params);
  if (!stored || !mayBill(user, "Edit")) return refused;
  replace(stored, omit(body, ["apply_settings"]));
  return done("Subscription updated successfully.");
});

serve(paths.addSubscriptionDevices, ({ user, params, body }) => {
  const stored = subscriptionAt(params);
  if (!stored || !mayBill(user, "Edit")) return refused;
  if (!(Number(body.count) > 0)) return failure("Please add at least one device.");
  replace(stored, { ...stored, max_things: (stored.max_things ?? 0) + Number(body.count) });
  return done("Devices added successfully.");
});

serve(paths.subscriptionTemplates, ({ user, query }) => {
  if (!mayTemplate(user, "View")) return refused;
  const kept = templates.filter((one) => fits(one, query));
  return { status: "success", templates: pageOf(kept, query, 25) };
});

const placeOfTemplate = (vendor_id: unknown, thing_type: unknown) =>
  templates.findIndex((one) => one.vendor_id === Number(vendor_id) && one.thing_type === Number(thing_type));

serve(paths.addSubscriptionTemplate, ({ user, params: { vendor_id }, body }) => {
  if (!mayTemplate(user, "Add") || !customerOf(vendor_id)?.is_vendor) return refused;
  if (placeOfTemplate(vendor_id, body.thing_type) >= 0)
    return failure("This partner has a template for that type.");
  templates.push({ ...body, id: templates.length + 1, vendor_id: Number(vendor_id) });
  return done("Template added successfully.");
});

serve(paths.editSubscriptionTemplate, ({ user, params, body }) => {
  const place = placeOfTemplate(params.vendor_id, params.thing_type);
  if (!mayTemplate(user, "Edit") || place < 0) return refused;
  templates[place] = { ...body, ...pick(templates[place]!, ["id", "vendor_id", "thing_type"]) };
  return done("Template updated successfully.");
});

serve(invoicesList, ({ user, query }) => {
  const customer = customerFor(user, query.get("customer_id") ?? user.client_id);
  return customer ? { status: "success", invoices: invoicesOf(customer) } : refused;
});
