import { difference, isEqual, omit, pick, pickBy } from "es-toolkit";
import { backToStored } from "@/data/back-to-stored";
import { isBlank, listOf, numberOf, wholeOf } from "@/data/lenient";
import type { Customer, Subscription, SubscriptionTemplate, SubscriptionTerms } from "@/data/records";
import { addTime, now, pickedDay, startOf } from "@/data/time";
import { firstProblem, type Problems } from "@/kit/forms/problems";
import type { Tab } from "./access";

type Stored = Subscription & SubscriptionTemplate;

export interface Draft extends Omit<Stored, "preferred_dates"> {
  preferred_dates?: (number | undefined)[];
  /** So many of `preferred_dates` count. */
  no_preferred_dates?: number;
  billing_cycle_type?: "forever" | "fixed";
  billing_cycle_number?: number;
  /**
   * Things and devices have types of their own: what was chosen under the other basis. It is forgotten once a type is
   * picked here, as that may bring other terms.
   */
  other_type?: number;
}

export const freshDraft: Draft = { plan: "auto", billing_freq: "annual" };

export const draftOf = (stored: Stored): Draft => ({
  ...stored,
  preferred_dates: listOf(stored.preferred_dates),
  no_preferred_dates: listOf(stored.preferred_dates).length,
  billing_cycle_type: numberOf(stored.no_of_billing_cycle) === 0 ? "forever" : "fixed",
  billing_cycle_number: Number(stored.no_of_billing_cycle) || undefined,
});

/** A trial goes on as a new, paid subscription. */
export const conversionOf = (trial: Subscription): Draft => ({
  ...freshDraft,
  ...pick(trial, ["basis", "owner_id", "end_customer_id", "start_date", "thing_type"]),
  plan_type: "paid",
  is_past_entry: true,
  convert_thing_to_paid: true,
});

/** An end customer pays for itself; a partner for itself or for one of its customers. */
export function endCustomersOf(customers: readonly Customer[], owner_id: number | undefined): Customer[] {
  const owner = customers.find(({ id }) => id === owner_id);
  if (!owner) return [];
  return owner.is_vendor ? [owner, ...customers.filter(({ vendor_id }) => vendor_id === owner.id)] : [owner];
}

export const hasRunningTrial = (rows: readonly Subscription[], owner_id: number | undefined) =>
  rows.some((row) => row.owner_id === owner_id && row.plan_type === "free" && row.status === "active");

export const countsThings = ({ basis }: Billed) => !basis || basis === "thing";

/** What is billed. */
export type Billed = Pick<SubscriptionTerms, "basis" | "thing_type">;

const isOfOneType = (one: Billed, other: Billed) =>
  one.thing_type === other.thing_type && countsThings(one) === countsThings(other);

type Templates = readonly SubscriptionTemplate[];

function templateTerms(chosen: Draft, first: Draft, templates: Templates): Draft {
  const template = templates.find((one) => one.vendor_id === chosen.owner_id && isOfOneType(one, chosen));
  if (!template) return {};
  return {
    ...draftOf(omit(template as Stored, ["id", "vendor_id", "is_past_entry"])),
    plan_type: "paid",
    // One that it doesn't name would stay that of another template, for another time or in another currency.
    price_per_thing: template.price_per_thing ?? 0,
    fixed_price: template.fixed_price ?? 0,
    currency: template.currency || first.currency,
  };
}

/** Who and what is billed, and since when. All else may come from a template. */
const besideTerms = [
  "owner_id",
  "end_customer_id",
  "basis",
  "thing_type",
  "other_type",
  "start_date",
  "convert_thing_to_paid",
];

const termsIn = (draft: Draft, first: Draft) =>
  difference(Object.keys({ ...first, ...draft }), besideTerms) as (keyof Draft)[];

/** At its own type, a stored subscription has the terms that were agreed on. An old one names no basis. */
const withAgreedTerms = (draft: Draft, first: Draft) =>
  first.id && isOfOneType(draft, first)
    ? backToStored(draft, first, ["thing_type"], ["basis", ...termsIn(draft, first)])
    : draft;

/** Whoever picks a type gets the owner's template for it as a whole: a price holds for its time. */
export function withType(draft: Draft, thing_type: number, first: Draft, templates: Templates): Draft {
  const chosen = { ...draft, thing_type, other_type: undefined };
  return withAgreedTerms({ ...chosen, ...templateTerms(chosen, first, templates) }, first);
}

/** For templates that come after the type was picked: beside terms that were typed they fill nothing. */
export function withLateTemplate(draft: Draft, first: Draft, templates: Templates): Draft {
  const terms = templateTerms(draft, first, templates);
  const isTyped = termsIn(draft, first).some(
    (key) => !isEqual(draft[key], first[key]) && !isEqual(draft[key], terms[key]),
  );
  return isTyped ? draft : withType(draft, draft.thing_type!, first, templates);
}

export function withOwner(draft: Draft, owner_id: number, customers: readonly Customer[]): Draft {
  const isPartner = customers.find(({ id }) => id === owner_id)?.is_vendor;
  const end_customer_id = isPartner ? undefined : owner_id;
  // The tick was about the former owner's trial, and its box may go out of sight.
  return { ...draft, owner_id, end_customer_id, currency: undefined, convert_thing_to_paid: undefined };
}

/** A stored subscription has its own type and terms at its own basis. */
export function withBasis(draft: Draft, basis: string, first: Draft): Draft {
  if (countsThings(draft) === countsThings({ basis })) return { ...draft, basis };
  if (first.id && countsThings(first) === countsThings({ basis }))
    return withAgreedTerms({ ...draft, basis, thing_type: first.thing_type }, first);
  return { ...draft, basis, thing_type: draft.other_type, other_type: draft.thing_type };
}

const countedDays = ({ preferred_dates = [], no_preferred_dates }: Draft) =>
  Array.from({ length: no_preferred_dates || 0 }, (_, place) => wholeOf(preferred_dates[place]));

/** Another frequency may leave a chosen day behind. That of a stored subscription or a trial is no choice. */
export const startProblem = ({ start_date, billing_freq }: Draft, first: Draft) =>
  start_date && start_date !== first.start_date && isStartDateDisabled(billing_freq, start_date)
    ? "Please select a start date that is less than one billing period ago"
    : undefined;

/** What has to be chosen before anything else is looked at. */
const missingIn = (draft: Draft, tab: Tab): Problems => ({
  vendor_id: tab === "template" && !draft.vendor_id && "Please select a partner",
  owner_id: tab === "subscription" && !draft.owner_id && "Please select an owner",
  basis: !draft.id && !draft.basis && "Please select a basis",
  thing_type: !draft.thing_type && "Please select a thing type",
  plan_type: !draft.id && !draft.plan_type && "Please select a plan type",
});

export const isIncomplete = (draft: Draft, tab: Tab) => Boolean(firstProblem(missingIn(draft, tab)));

/** All that stands in the way of saving, in words. */
export function problemsOf(draft: Draft, tab: Tab, first: Draft): Problems {
  if (isIncomplete(draft, tab)) return missingIn(draft, tab);
  const days = countedDays(draft).flatMap((day, place, all) => {
    if (!(day >= 1 && day <= 28)) return [[`day_${place}`, "Please enter valid day between 1 and 28"]];
    return all.indexOf(day) < place ? [[`day_${place}`, "Please enter different days"]] : [];
  });
  if (days.length > 0) return Object.fromEntries(days);
  const start = startProblem(draft, first);
  if (start) return { start_date: start };
  const needsCount = draft.plan_type === "paid" && draft.billing_cycle_type !== "forever";
  return needsCount && !(Number(draft.billing_cycle_number) > 0)
    ? { cycles: "Invalid Number of Billing Cycles (Please enter a value greater than 0)" }
    : {};
}

/**
 * Whether it begins before today. While a stored one keeps its day, it keeps what was said of that, and what was a
 * trial has begun already.
 */
function isPastEntry({ start_date, is_past_entry }: Draft, stored?: Stored) {
  const isSaid = stored ? stored.start_date === start_date : is_past_entry;
  return Boolean(isSaid ? is_past_entry : start_date && pickedDay(start_date) < startOf("day"));
}

/** What is absent stays absent. */
export function recordOf(draft: Draft, tab: Tab, stored?: Stored): Stored {
  const { billing_cycle_type, billing_cycle_number, ...fields } = omit(draft, ["other_type"]);
  const read = (value: unknown, as = numberOf) => (isBlank(value) ? (value as undefined) : as(value));
  const record = {
    ...fields,
    no_of_billing_cycle: billing_cycle_type === "forever" ? 0 : billing_cycle_number,
    price_per_thing: read(draft.price_per_thing),
    fixed_price: read(draft.fixed_price),
    max_things: read(draft.max_things, wholeOf),
    buffer_period: read(draft.buffer_period, wholeOf),
    preferred_dates: countedDays(draft),
    is_past_entry: isPastEntry(draft, stored),
    // A trial's form doesn't show them.
    ...(draft.plan_type === "free" && {
      price_per_thing: stored?.price_per_thing,
      fixed_price: stored?.fixed_price,
      no_of_billing_cycle: stored?.no_of_billing_cycle,
    }),
  };
  // Each subscription that a template fills has a beginning of its own.
  const sent = tab === "template" ? omit(record, ["is_past_entry"]) : record;
  return pickBy(sent, (value) => value !== undefined);
}

export const changesPrice = (record: Stored, stored: Stored) =>
  (["price_per_thing", "fixed_price"] as const).some(
    (key) => !Object.is(numberOf(record[key]), numberOf(stored[key])),
  );

const monthsOfPeriod: Record<string, number | undefined> = {
  annual: 12,
  half_yearly: 6,
  quarterly: 3,
  monthly: 1,
};

/** A subscription begins today at the latest, and less than one billing period ago. */
export function isStartDateDisabled(billing_freq: string | undefined, day: number, today = now()): boolean {
  const months = monthsOfPeriod[billing_freq ?? ""];
  if (!months) return false;
  const earliest = startOf("day", addTime(addTime(today, -months, "month"), 1, "day"));
  return startOf("day", day) < earliest || startOf("day", day) > startOf("day", today);
}
