import { once } from "es-toolkit";
import { type Subscription, type SubscriptionTemplate, ThingCategoryId } from "@/data/records";
import { addTime } from "@/data/time";
import { customerOf, customers, type DemoCustomer, onCustomerLeaving } from "../customers";
import { DAY } from "../world/calendar";
import { now, startedAt } from "../world/clock";
import { choose, random, round } from "../world/noise";

export type StoredSubscription = Subscription & { id: number; purchase_order?: string };

const months = { annual: 12, half_yearly: 6, quarterly: 3, monthly: 1 };
const rupeesIn: Record<string, number | undefined> = { USD: 84, AED: 23 };
const TRIAL_DAYS = 30;

/** What the platform works out by itself. */
export function withFigures(subscription: StoredSubscription): StoredSubscription {
  const {
    billing_freq = "annual",
    plan_type,
    start_date = now(),
    status = "active",
    currency = "",
  } = subscription;
  const { price_per_thing = 0, max_things = 0, fixed_price = 0, free_trial_extensions = [] } = subscription;
  const isTrial = plan_type === "free";
  const last_billed = isTrial ? 0 : subscription.last_billed || start_date;
  const end_date = isTrial
    ? start_date + TRIAL_DAYS * DAY * (1 + free_trial_extensions.length)
    : addTime(last_billed, months[billing_freq], "month", customerOf(1)!.timezone);
  const bill = (price_per_thing * max_things + fixed_price) * (rupeesIn[currency.toUpperCase()] ?? 1);
  return {
    things_no: max_things,
    ...subscription,
    status,
    start_date,
    last_billed,
    end_date,
    renew_time: end_date,
    mrr: isTrial || status === "expired" ? 0 : round(bill / months[billing_freq]),
    expire_remaining_day: Math.max(0, Math.floor((end_date - now()) / DAY)),
  };
}

/** How much of its term has passed. */
const progress = { active: 0.4, due: 0.93, cancelled: 0.6, overdue: 1.1, expired: 2.3 };

function seeded(id: number, customer: DemoCustomer, thing_type: number, things: number, isCurrent: boolean) {
  const isTrial = id % 9 === 4;
  const current = isTrial
    ? "active"
    : choose(["active", "active", "active", "due", "cancelled", "overdue"] as const, id, 1);
  const status = isCurrent ? current : "expired";
  const billing_freq = choose(["annual", "annual", "half_yearly", "quarterly", "monthly"] as const, id, 2);
  const term = (isTrial ? TRIAL_DAYS : months[billing_freq] * 30) * DAY;
  const began = startedAt - Math.floor(term * (progress[status] + (isCurrent ? 0.05 : 3) * random(id, 3)));
  const isAbroad = customer.timezone !== "Asia/Kolkata";
  return withFigures({
    id,
    owner_id: customer.vendor_id === 1 || id % 4 === 0 ? customer.id : customer.vendor_id,
    end_customer_id: customer.id,
    basis: "thing",
    thing_type,
    plan: "auto",
    plan_type: isTrial ? "free" : "paid",
    billing_freq,
    status,
    currency: isAbroad ? "USD" : "INR",
    price_per_thing: isTrial ? 0 : months[billing_freq] * (isAbroad ? 4 : choose([150, 200, 275], id, 4)),
    fixed_price: isTrial ? 0 : choose([0, 0, 500], id, 5),
    max_things: Math.max(1, things - (id % 5 === 0 ? 1 : 0)),
    things_no: things,
    buffer_period: choose([0, 7, 15], id, 6),
    preferred_dates: choose([[], [5], [1, 15]], id, 7),
    no_of_billing_cycle: choose([0, 0, 3], id, 8),
    start_date: began,
    free_trial_extensions:
      isTrial && isCurrent ? Array.from({ length: id % 4 }, () => ({ days: TRIAL_DAYS })) : [],
    purchase_order: `PO-${4000 + id}`,
  });
}

const SEEDED = 540;

/** One for each kind of things that a customer owns, and behind them those that have run out. */
export const subscriptions = once((): StoredSubscription[] => {
  const billed = customers.filter(({ account_type }) => account_type === "production");
  const kinds = billed.flatMap((customer) =>
    Object.entries(customer.owns).map(([type, things = 1]) => [customer, Number(type), things] as const),
  );
  return Array.from({ length: SEEDED }, (_, place) =>
    seeded(place + 1, ...kinds[place % kinds.length]!, place < kinds.length),
  );
});

onCustomerLeaving(({ id }, heir) => {
  const all = subscriptions();
  for (const one of all) {
    if (heir && one.owner_id === id) one.owner_id = heir.id;
    if (heir && one.end_customer_id === id) one.end_customer_id = heir.id;
  }
  all.splice(0, all.length, ...all.filter(({ owner_id }) => owner_id !== id));
});

export const templates: SubscriptionTemplate[] = [1100, 1102, 1062]
  .flatMap((vendor_id) =>
    [ThingCategoryId.generator, ThingCategoryId.fuelTank].map((thing_type) => ({ vendor_id, thing_type })),
  )
  .map((template, place) => ({
    ...template,
    id: place + 1,
    basis: "thing",
    plan: "auto",
    plan_type: "paid",
    billing_freq: place % 2 ? "quarterly" : "annual",
    currency: customerOf(template.vendor_id)?.currency ?? "INR",
    price_per_thing: place % 2 ? 450 : 2400,
    fixed_price: 0,
    buffer_period: 7,
    preferred_dates: [10],
    no_of_billing_cycle: place % 2 ? 4 : 0,
  }));
