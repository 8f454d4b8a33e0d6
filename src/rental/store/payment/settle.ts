import { withTimeout } from "es-toolkit";
import { getStoreBookings, initiatePayment, verifyPayment } from "@/data/endpoints/rental";
import { listOf } from "@/data/lenient";
import type { StoreBooking } from "@/data/records";
import { outcomeOf, replyOf, settled } from "@/data/requests/outcome";
import { getStorageItem, removeStorageItem, setStorageItem } from "@/data/storage";
import type { GatewayResult, PaymentInitiation } from "@/phone";

/** "unconfirmed": the money may be gone, but the platform has not said so yet. */
export type Verdict = "paid" | "failed" | "unconfirmed";

interface Charge {
  /** Missing where an earlier start of the application has begun the payment. */
  entity_id?: number;
  order_id?: string;
  payment_data: unknown;
  /** Somebody waits for the verdict, and will tell the rider. */
  isAwaited?: boolean;
}

/**
 * By rider: the gateway's reply on which the platform has not decided. It outlives the screen on
 * which it was paid, but lies in memory only.
 */
const undecided = new Map<string | undefined, Charge>();
const currentRider = () => getStorageItem("User-Id") ?? undefined;

/** A list that was loaded before the verdict still offers to pay these. */
const paidOrders = new Set<number>();

/** The order whose checkout was opened last, until its rider knows that it is paid: Android may end the application meanwhile. */
const CHARGED = "Charged-Order";
export const forgetCharged = () => removeStorageItem(CHARGED);

const LONGEST_VERIFICATION = 45_000;

const isNo = (word: unknown) => word === "failure" || word === "failed";

/**
 * Only a clear "no" leads to a new charge. A payment that is still processed, an expired sign-in and
 * the troubles of what stands before the platform say nothing of the money.
 */
async function verdictOn({ order_id, payment_data }: Charge): Promise<Verdict> {
  const ask = () => verifyPayment({ order_id, payment_data });
  const answer = await withTimeout(ask, LONGEST_VERIFICATION).catch(() => undefined);
  if (answer?.status === "success" && answer.payment_status === "success") return "paid";
  return isNo(answer?.payment_status || answer?.status) ? "failed" : "unconfirmed";
}

async function onVerifyPayment(charge: Charge, rider: string | undefined): Promise<Verdict> {
  undecided.set(rider, charge);
  charge.isAwaited = true;
  const verdict = await verdictOn(charge);
  charge.isAwaited = false;
  if (verdict === "paid" && charge.entity_id) paidOrders.add(charge.entity_id);
  if (verdict !== "unconfirmed" && undecided.get(rider) === charge) undecided.delete(rider);
  return verdict;
}

/** Nobody waits for this one yet. */
export const keepForVerification = (charge: Charge) => void undecided.set(currentRider(), charge);

/** Whether there is a charge that is still undecided, and that nobody is asking about. */
export function hasForgottenPayment() {
  const charge = undecided.get(currentRider());
  return charge !== undefined && !charge.isAwaited;
}

/** Comes before every booking and every payment: asks again about a charge that is still undecided. */
export async function verifyEarlierPayment(onVerifying: () => void) {
  const rider = currentRider();
  const charge = undecided.get(rider);
  if (!charge) return undefined;
  onVerifying();
  return { entity_id: charge.entity_id, verdict: await onVerifyPayment(charge, rider) };
}

/** Why a booking can't be paid any more, in the platform's words. */
export interface NotDue {
  reason: string;
}

const paidStatuses = new Set<string | undefined>(["upcoming", "ongoing", "completed"]);

/** The gateway also tells the platform by itself, maybe after the checkout was left or its payment called failed. */
export const wasPaidLate = ({ id, status }: StoreBooking) =>
  getStorageItem(CHARGED) === String(id) && paidStatuses.has(status);

/** It may have been paid on another phone meanwhile, or its time is over. */
async function whyRefused(entity_id: number, reason: string): Promise<"paidEarlier" | "failed" | NotDue> {
  const bookings = await outcomeOf(getStoreBookings());
  if (bookings.kind !== "done") return "failed";
  const status = listOf(bookings.reply.orders).find(({ id }) => Number(id) === Number(entity_id))?.status;
  if (paidStatuses.has(status)) return "paidEarlier";
  return status === "payment_due" ? "failed" : { reason };
}

/** One charge for an order. The amount is the platform's, and so is the verdict. */
export async function payOrder(
  entity_id: number,
  gateway: (payment: PaymentInitiation) => Promise<GatewayResult>,
  onVerifying: () => void,
): Promise<Verdict | "paidEarlier" | NotDue> {
  if (paidOrders.has(entity_id)) return "paid";
  const rider = currentRider();
  const started = await settled(
    replyOf(initiatePayment({ purpose: "RENTAL_ORDER", entity_id }), "This booking can no longer be paid."),
  );
  if (started.kind !== "done") return whyRefused(entity_id, started.message);
  const payment = started.reply.data;
  if (!payment) return "failed";
  setStorageItem(CHARGED, String(entity_id));
  const result = await gateway(payment);
  if (typeof result === "string") return "failed";
  onVerifying();
  return onVerifyPayment({ entity_id, order_id: payment.orderId, payment_data: result.reply }, rider);
}
