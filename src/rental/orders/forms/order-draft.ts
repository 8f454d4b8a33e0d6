import { differenceBy } from "es-toolkit";
import { wholeOf } from "@/data/lenient";
import type { BillingCycle, OrderType, RentalBillQuote, RentalOrder, RentalOrderWrite } from "@/data/records";
import { endOf, now, startOf } from "@/data/time";
import { hasGoneBack } from "../../rented-days";
import { type RideWindow, windowOf } from "../../ride/window";
import { wholeProblem } from "../../whole";
import { billingStructureOf, getBillingCycleOptions, orderZone, type Prices } from "../rules";
import { type ItemRow, itemRowsOf, itemsProblem, type OfferedItem, toOrderItems } from "./items";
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
  end_date?: number;
  /** In the store, where the two dates follow it. */
  ride: RideWindow;
  /** Stay whatever the dates do: what stands at a customer leaves an order only by the user's own hand. */
  things: readonly OfferedThing[];
  items: readonly ItemRow[];
  /** As chosen; `cycleOf` tells whether it suits the dates. */
  billing_cycle?: BillingCycle;
  ticked: Partial<Record<PriceKind, boolean>>;
  amounts: Partial<Record<Amount, number>>;
  payment_received: boolean;
  /** What the other order type had, for who returns to it. */
  ofOtherType?: Pick<OrderDraft, "end_date" | "billing_cycle" | "ticked">;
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

export function draftOf(order: RentalOrder | undefined, isRentalStore: boolean): OrderDraft {
  const stored = amountsIn(billingStructureOf(order?.billing_structure));
  const amounts = Object.entries(stored).filter(([, amount]) => amount !== 0);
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
    ticked: {
      onetime: stored.one_time !== 0,
      fixed: stored.fixed !== 0,
      variable: stored.consumption_limit !== 0,
    },
    amounts: Object.fromEntries(amounts),
    payment_received: true,
  };
}

const hasStoredDates = ({ start_date, end_date = 0 }: OrderDraft, order?: RentalOrder) =>
  order !== undefined && start_date === order.start_date && end_date === (order.end_date ?? 0);

/** None while the chosen one doesn't suit the dates. With its own dates an order keeps the one it has. */
export function cycleOf(draft: OrderDraft, order?: RentalOrder): BillingCycle | undefined {
  const { start_date, end_date, order_type, billing_cycle } = draft;
  if (hasStoredDates(draft, order) && billing_cycle === order?.billing_cycle) return billing_cycle;
  return getBillingCycleOptions(start_date, end_date, order_type).find(({ value }) => value === billing_cycle)
    ?.value;
}

const idOf = ({ id }: OfferedThing) => id;

/**
 * What keeps the chosen things from going out at the chosen time. At its own time an order has its things, and
 * what has gone back needn't be free for it any more.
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

const dayOf = (at: number) => startOf("day", at, orderZone());

/** The bill counts from the hand-over, so the day that an order has keeps its moment. Today begins now. */
export function withStartDay(draft: OrderDraft, day: number | undefined, order?: RentalOrder): OrderDraft {
  if (!day) return { ...draft, start_date: undefined };
  const moment = [order?.start_date, now()].find((at) => at && dayOf(at) === dayOf(day));
  return { ...draft, start_date: moment ?? dayOf(day) };
}

export function withEndDay(draft: OrderDraft, day: number | undefined, order?: RentalOrder): OrderDraft {
  if (!day) return { ...draft, end_date: undefined };
  const isStored = order?.end_date && dayOf(order.end_date) === dayOf(day);
  return { ...draft, end_date: isStored ? order.end_date : endOf("day", day, orderZone()) };
}

/**
 * The end, the cycle and the ticked prices belong to the type: who tries the other one finds them again.
 * What was agreed for an order holds for both types.
 */
export function withOrderType(draft: OrderDraft, order_type: OrderType, order?: RentalOrder): OrderDraft {
  const { start_date = 0, end_date, billing_cycle, ticked, ofOtherType } = draft;
  const formerEnd = ofOtherType?.end_date ?? 0;
  return {
    ...draft,
    order_type,
    end_date: formerEnd > start_date ? formerEnd : undefined,
    billing_cycle: ofOtherType?.billing_cycle ?? billing_cycle,
    ticked: ofOtherType?.ticked ?? (order ? ticked : {}),
    ofOtherType: { end_date, billing_cycle, ticked },
  };
}

export const withRide = (draft: OrderDraft, ride: RideWindow): OrderDraft => ({
  ...draft,
  ride,
  start_date: ride.start_time,
  end_date: ride.end_time,
});

export const hasDates = ({ order_type, start_date, end_date }: OrderDraft) =>
  Boolean(start_date && (end_date || order_type === "open"));

/** What a ride was booked at, which holds as long as its product and its hours stay. */
export function bookedPrices(draft: OrderDraft, order?: RentalOrder): Prices | undefined {
  if (!order || !hasStoredDates(draft, order)) return undefined;
  if (draft.things[0]?.group_id !== order.assets?.[0]?.group_id) return undefined;
  const stored = billingStructureOf(order.billing_structure);
  return stored.one_time ? stored : undefined;
}

/** The store bills whole amounts. */
export const quotedPrice = (quote: DraftSetting["quote"]) => wholeOf(quote?.grand_total_bill) || 0;

function pricesOf(draft: OrderDraft, { isRentalStore, order, quote }: DraftSetting): Prices {
  const { ticked, amounts } = draft;
  if (isRentalStore)
    return bookedPrices(draft, order) ?? billingStructureOf({ one_time: quotedPrice(quote) });
  if (cycleOf(draft, order) === "one_time") return billingStructureOf({ one_time: amounts.one_time });
  return billingStructureOf({
    one_time: ticked.onetime ? amounts.one_time : 0,
    fixed: ticked.fixed ? amounts.fixed : 0,
    variable: ticked.variable ? amounts : {},
  });
}

/** What a save sends. The checks and the estimate read this, never the fields. */
export const bodyOf = (draft: OrderDraft, setting: DraftSetting) =>
  ({
    custom_order_id: draft.custom_order_id,
    order_type: draft.order_type,
    start_date: draft.start_date,
    end_date: draft.end_date ?? 0,
    things: draft.things.map(({ id }) => id),
    inventory_items: toOrderItems(draft.items),
    billing_cycle: cycleOf(draft, setting.order),
    billing_structure: pricesOf(draft, setting),
    ...(setting.isRentalStore && !setting.order && { payment_received: draft.payment_received }),
  }) satisfies RentalOrderWrite;

function termsProblem(draft: OrderDraft, setting: DraftSetting) {
  if (!draft.customer_id) return "Please select a customer";
  if (!draft.start_date) return "Please select a start date";
  if (!hasDates(draft)) return "Please select an end date";
  return draft.things.length === 0 ? "Please select at least one thing" : thingsProblem(draft, setting);
}

export const amountProblem = (key: Amount, amount?: number, order?: RentalOrder) =>
  wholeProblem(amount, amountsIn(billingStructureOf(order?.billing_structure))[key], "Whole amounts only");

function pricesProblem(draft: OrderDraft, setting: DraftSetting) {
  const { ticked } = draft;
  const billing_cycle = cycleOf(draft, setting.order);
  const amounts = amountsIn(pricesOf(draft, setting));
  const { one_time, fixed, consumption_limit: limit, consumption_price: price } = amounts;
  const extra = amounts.extra_consumption_rate;
  if (!billing_cycle) return "Please select a billing cycle";
  if (Math.min(one_time, fixed, limit, price, extra) < 0) return "Prices and limits cannot be negative";
  const entries = Object.entries(amounts) as [Amount, number][];
  const fraction = entries.map(([key, amount]) => amountProblem(key, amount, setting.order)).find(Boolean);
  if (fraction) return fraction;
  if ((billing_cycle === "one_time" || ticked.onetime) && !one_time)
    return setting.isRentalStore ? "Couldn't fetch price" : "Please enter one time price";
  if (billing_cycle === "one_time") return undefined;
  const isUnpriced = !fixed && !(limit && price);
  if (isUnpriced && ticked.fixed) return "Please enter fixed value";
  if ((price || extra) && !limit) return "Please enter consumption limit";
  if (!isUnpriced) return undefined;
  return limit ? "Please enter consumption price" : "Please enter either fixed or variable price";
}

export const LAST_STEP = 2;

/** The first thing that is wrong in the steps up to the given one. */
export const validateFields = (draft: OrderDraft, setting: DraftSetting, step = LAST_STEP) =>
  [termsProblem(draft, setting), itemsProblem(draft.items, setting.offered), pricesProblem(draft, setting)]
    .slice(0, step + 1)
    .find(Boolean);

export function checkedOrder(draft: OrderDraft, setting: DraftSetting): Checked {
  const problem = validateFields(draft, setting);
  return problem ? { problem } : { client_id: draft.customer_id!, body: bodyOf(draft, setting) };
}
