import { differenceBy, findKey, isEqual, mapValues } from "es-toolkit";
import { wholeOf } from "@/data/lenient";
import type { BillingCycle, OrderType, RentalBillQuote, RentalOrder, RentalOrderWrite } from "@/data/records";
import { endOf, now, startOf } from "@/data/time";
import { firstProblem, type Problems } from "@/kit/forms/problems";
import { hasGoneBack } from "../../rented-days";
import { type RideWindow, windowOf } from "../../ride/window";
import { keptOf, keptText } from "../../whole";
import {
  billingStructureOf,
  categoryConfigOf,
  getBillingCycleOptions,
  orderTimeText,
  orderZone,
  priceLabels,
  type Prices,
  toDisplayText,
  type Vendor,
} from "../rules";
import { type ItemRow, itemRowsOf, itemsProblems, type OfferedItem, toOrderItems } from "./items";
import type { Checked } from "./save";
import { billedThingsOf, type OfferedThing } from "./things";

export type PriceKind = "onetime" | "fixed" | "variable";
export type Amount = "one_time" | "fixed" | keyof Prices["variable"];

/** An order by the day, or the store's by the hour, while it is entered. */
export interface OrderDraft {
  custom_order_id?: string;
  customer_id?: number;
  order_type: OrderType;
  start_date?: number;
  /** `endIn` tells whether it counts. */
  end_date?: number;
  /** In the store, where the two dates follow it. */
  ride: RideWindow;
  things: readonly OfferedThing[];
  items: readonly ItemRow[];
  /** As chosen; `cycleOf` tells whether it suits the dates. */
  billing_cycle?: BillingCycle;
  /** Each type has its own: who tries the other one finds them as they were. */
  ticked: Record<OrderType, Partial<Record<PriceKind, boolean>>>;
  amounts: Partial<Record<Amount, number>>;
  payment_received: boolean;
}

/** What a draft is judged by besides its own entries. */
export interface DraftSetting {
  isRentalStore: boolean;
  /** The one that is edited. */
  order?: RentalOrder;
  offered: readonly OfferedItem[];
  /** The things that the platform offers at the draft's present time, once they have come. */
  free?: readonly OfferedThing[];
  /** Of the draft's present thing and window, once it has come. */
  quote?: Pick<RentalBillQuote, "grand_total_bill">;
}

const amountsIn = ({ one_time, fixed, variable }: Prices): Record<Amount, number> => ({
  one_time,
  fixed,
  ...variable,
});

const storedAmounts = (order?: RentalOrder) => amountsIn(billingStructureOf(order?.billing_structure));

export function draftOf(order: RentalOrder | undefined, isRentalStore: boolean): OrderDraft {
  const stored = storedAmounts(order);
  const amounts = Object.entries(stored).filter(([, amount]) => amount !== 0);
  const ticked = {
    onetime: stored.one_time !== 0,
    fixed: stored.fixed !== 0,
    variable: stored.consumption_limit !== 0,
  };
  return {
    custom_order_id: order?.custom_order_id,
    customer_id: order?.customer_id,
    order_type: (!isRentalStore && order?.order_type) || "closed",
    start_date: order?.start_date || undefined,
    end_date: order?.end_date || undefined,
    ride: windowOf(order?.start_date, order?.end_date),
    things: order ? billedThingsOf(order) : [],
    items: itemRowsOf(order),
    billing_cycle: isRentalStore ? "one_time" : order?.billing_cycle,
    ticked: { open: ticked, closed: ticked },
    amounts: Object.fromEntries(amounts),
    payment_received: true,
  };
}

/** Only a closed order has one, and after its start. */
export const endIn = ({ order_type, start_date = 0, end_date = 0 }: OrderDraft) =>
  order_type === "closed" && end_date > start_date ? end_date : undefined;

const hasStoredDates = (draft: OrderDraft, order?: RentalOrder) =>
  order !== undefined &&
  draft.start_date === order.start_date &&
  (endIn(draft) ?? 0) === (order.end_date ?? 0);

export const cyclesFor = (draft: OrderDraft) =>
  getBillingCycleOptions(draft.start_date, endIn(draft), draft.order_type);

/** None while the chosen one doesn't suit the dates. With its own dates an order keeps the one it has. */
export function cycleOf(draft: OrderDraft, order?: RentalOrder): BillingCycle | undefined {
  const { billing_cycle } = draft;
  if (hasStoredDates(draft, order) && billing_cycle === order?.billing_cycle) return billing_cycle;
  return cyclesFor(draft).find(({ value }) => value === billing_cycle)?.value;
}

const idOf = ({ id }: OfferedThing) => id;

/**
 * What keeps the chosen things from going out together at the chosen time. At its own time an order has its things,
 * and what has gone back needn't be free for it any more.
 */
export function thingsProblem(draft: OrderDraft, { order, free }: Pick<DraftSetting, "order" | "free">) {
  if (!hasDates(draft)) return undefined;
  const keepsDates = hasStoredDates(draft, order);
  const own = order ? billedThingsOf(order).filter(({ id }) => keepsDates || hasGoneBack(order, id)) : [];
  const others = differenceBy(draft.things, own, idOf);
  if (others.length > 0 && !free) return "It is not known yet whether the things are available at that time";
  const taken = differenceBy(others, free ?? [], idOf).map(({ name }) => name);
  return taken.length > 0 ? `Not available at the chosen time: ${taken.join(", ")}` : undefined;
}

/**
 * A new order's things are always chosen from what is free at its time. What is on an order already may be running at
 * the customer, and leaves it only by the user's own hand.
 */
function withTime(draft: OrderDraft, time: Partial<OrderDraft>, order?: RentalOrder): OrderDraft {
  const next = { ...draft, ...time };
  // Who taps the marked day once more has changed nothing.
  return order || isEqual(next, draft) ? next : { ...next, things: [] };
}

export const withOrderType = (draft: OrderDraft, order_type: OrderType, order?: RentalOrder) =>
  withTime(draft, { order_type }, order);

const dayOf = (at: number) => startOf("day", at, orderZone());

/**
 * The bill counts from the hand-over, so the day that an order has keeps its moment. Today begins now, whatever this
 * phone's clock shows.
 */
export function withStartDay(draft: OrderDraft, day: number | undefined, order?: RentalOrder) {
  if (!day) return withTime(draft, { start_date: undefined }, order);
  const moments = [order?.start_date, draft.start_date, now()];
  const moment = moments.find((at) => at && dayOf(at) === dayOf(day));
  return withTime(draft, { start_date: moment ?? dayOf(day) }, order);
}

export function withEndDay(draft: OrderDraft, day: number | undefined, order?: RentalOrder) {
  if (!day) return withTime(draft, { end_date: undefined }, order);
  const isStored = order?.end_date && dayOf(order.end_date) === dayOf(day);
  return withTime(draft, { end_date: isStored ? order.end_date : endOf("day", day, orderZone()) }, order);
}

export const withRide = (draft: OrderDraft, ride: RideWindow, order?: RentalOrder) =>
  withTime(draft, { ride, start_date: ride.start_time, end_date: ride.end_time }, order);

export const hasDates = (draft: OrderDraft) =>
  Boolean(draft.start_date && (endIn(draft) || draft.order_type === "open"));

export const productIn = ({ things }: OrderDraft) => things.at(-1)?.group_id;

/** What a ride was booked at, which holds as long as its product and its hours stay. */
export function bookedPrices(draft: OrderDraft, order?: RentalOrder): Prices | undefined {
  if (!order || !hasStoredDates(draft, order)) return undefined;
  if (productIn(draft) !== order.assets?.[0]?.group_id) return undefined;
  const stored = billingStructureOf(order.billing_structure);
  return stored.one_time ? stored : undefined;
}

/** The store bills whole amounts. */
export const quotedPrice = (quote: DraftSetting["quote"]) => wholeOf(quote?.grand_total_bill) || 0;

function pricesOf(draft: OrderDraft, { isRentalStore, order, quote }: DraftSetting): Prices {
  const { amounts } = draft;
  const ticked = draft.ticked[draft.order_type];
  if (isRentalStore)
    return bookedPrices(draft, order) ?? billingStructureOf({ one_time: quotedPrice(quote) });
  if (cycleOf(draft, order) === "one_time") return billingStructureOf({ one_time: amounts.one_time });
  return billingStructureOf({
    one_time: ticked.onetime ? amounts.one_time : 0,
    fixed: ticked.fixed ? amounts.fixed : 0,
    variable: ticked.variable ? amounts : {},
  });
}

/** Only whole amounts are kept. */
function sentPrices(draft: OrderDraft, setting: DraftSetting): Prices {
  const stored = storedAmounts(setting.order);
  const { one_time, fixed, ...variable } = mapValues(amountsIn(pricesOf(draft, setting)), (amount, key) =>
    keptOf(amount, stored[key]),
  );
  return { one_time, fixed, variable };
}

/** A ride has one bike. Where somebody else has given it another meanwhile, the one that was chosen holds. */
function thingIdsOf({ things }: OrderDraft, { isRentalStore, order }: DraftSetting) {
  const ids = things.map(idOf);
  return isRentalStore && !isEqual(ids, order && billedThingsOf(order).map(idOf)) ? ids.slice(-1) : ids;
}

/** What a save sends. The checks and the estimate read this, never the fields. */
export const bodyOf = (draft: OrderDraft, setting: DraftSetting) =>
  ({
    custom_order_id: draft.custom_order_id,
    order_type: draft.order_type,
    start_date: draft.start_date,
    end_date: endIn(draft) ?? 0,
    things: thingIdsOf(draft, setting),
    inventory_items: toOrderItems(draft.items),
    billing_cycle: cycleOf(draft, setting.order),
    billing_structure: sentPrices(draft, setting),
    ...(setting.isRentalStore && !setting.order && { payment_received: draft.payment_received }),
  }) satisfies RentalOrderWrite;

function termsProblems(draft: OrderDraft, setting: DraftSetting): Problems {
  const lacksEnd = draft.order_type === "closed" && !endIn(draft);
  const lacksThings = hasDates(draft) && draft.things.length === 0;
  return {
    customer_id: !draft.customer_id && "Please select a customer",
    start_date: !draft.start_date && "Please select a start date",
    end_date: lacksEnd && "Please select an end date",
    things: lacksThings ? "Please select at least one thing" : thingsProblem(draft, setting),
  };
}

/** No price becomes 0 on its way. */
export const amountProblem = (key: Amount, amount = 0, order?: RentalOrder) =>
  amount && !keptOf(amount, storedAmounts(order)[key]) ? "Whole amounts only" : undefined;

export const keptAmountText = (key: Amount, amount?: number, order?: RentalOrder) =>
  keptText(amount, storedAmounts(order)[key]);

/** A limit has one unit: that of the first thing. A stored order tells one category for all its things. */
function unitProblem({ things }: OrderDraft, { order, free }: DraftSetting) {
  const hasOtherFirst = order && things[0]?.id !== billedThingsOf(order)[0]?.id;
  if (order && !free && (things.length > 1 || hasOtherFirst))
    return "It is not known yet what the things are billed by";
  const [first, ...others] = things.map(({ id, name, category_id }) => {
    const offered = free?.find((one) => one.id === id);
    return { name, ...categoryConfigOf(offered?.category_id ?? category_id) };
  });
  const other = others.find(({ key }) => key !== first!.key);
  return (
    other &&
    `The limit is in ${first!.unit}, and ${other.name} is billed by ${other.unit}: please make an order of its own`
  );
}

/**
 * A limit that is agreed already doesn't keep an order from being edited, as long as the thing that gives it its unit
 * stays the first and no other comes under it.
 */
function isAgreedLimit(limit: number, { things }: OrderDraft, order?: RentalOrder) {
  if (!order || limit !== storedAmounts(order).consumption_limit) return false;
  const own = billedThingsOf(order);
  return things[0]?.id === own[0]?.id && differenceBy(things, own, idOf).length === 0;
}

function pricesProblem(draft: OrderDraft, setting: DraftSetting): Problems {
  const ticked = draft.ticked[draft.order_type];
  const billing_cycle = cycleOf(draft, setting.order);
  const amounts = amountsIn(pricesOf(draft, setting));
  const { one_time, fixed, consumption_limit: limit, consumption_price: price } = amounts;
  const extra = amounts.extra_consumption_rate;
  if (!billing_cycle) return { billing_cycle: "Please select a billing cycle" };
  const negative = findKey(amounts, (amount) => amount < 0);
  if (negative) return { [negative]: "Prices and limits cannot be negative" };
  const fractions = mapValues(amounts, (amount, key) => amountProblem(key, amount, setting.order));
  if (firstProblem(fractions)) return fractions;
  if ((billing_cycle === "one_time" || ticked.onetime) && !one_time)
    return { one_time: setting.isRentalStore ? "Couldn't fetch price" : "Please enter one time price" };
  if (billing_cycle === "one_time") return {};
  const isUnpriced = !fixed && !(limit && price);
  if (isUnpriced && ticked.fixed) return { fixed: "Please enter fixed value" };
  if ((price || extra) && !limit) return { consumption_limit: "Please enter consumption limit" };
  if (!isUnpriced)
    return limit && !isAgreedLimit(limit, draft, setting.order)
      ? { consumption_limit: unitProblem(draft, setting) }
      : {};
  return limit
    ? { consumption_price: "Please enter consumption price" }
    : { billing_structure: "Please enter either fixed or variable price" };
}

export const labelsOf = (
  cycle: BillingCycle | undefined,
  { things }: OrderDraft,
): Record<Amount, string> => ({
  one_time: "Price",
  ...priceLabels(cycle, categoryConfigOf(things[0]?.category_id)),
});

/** Prices are agreed for a time and for things. Those of a ride follow from these. */
export function agreedIn(draft: OrderDraft, vendor: Vendor): Record<string, string> {
  const { start_date, things, billing_cycle } = draft;
  const dateText = (at?: number) => (at ? orderTimeText(at, vendor) : "-");
  const agreed = {
    "Start Date": dateText(start_date),
    "End Date": dateText(endIn(draft)),
    Things: things.map(({ name }) => name).join(", "),
  };
  if (vendor.isRentalStore) return agreed;
  const amounts = amountsIn(pricesOf(draft, { isRentalStore: false, offered: [] }));
  const prices = Object.entries(labelsOf(billing_cycle, draft)).map(([key, label]) => [
    label,
    String(amounts[key as Amount]),
  ]);
  return { ...agreed, "Billing Cycle": toDisplayText(billing_cycle), ...Object.fromEntries(prices) };
}

export const LAST_STEP = 2;

/** What is wrong in the steps up to the given one. */
export const problemsOf = (draft: OrderDraft, setting: DraftSetting, step = LAST_STEP): Problems =>
  Object.assign(
    {},
    ...[
      termsProblems(draft, setting),
      itemsProblems(draft.items, setting.offered),
      pricesProblem(draft, setting),
    ].slice(0, step + 1),
  );

/** The first of it. */
export const validateFields = (...of: Parameters<typeof problemsOf>) => firstProblem(problemsOf(...of));

export function checkedOrder(draft: OrderDraft, setting: DraftSetting): Checked {
  const problem = validateFields(draft, setting);
  return problem ? { problem } : { client_id: draft.customer_id!, body: bodyOf(draft, setting) };
}
