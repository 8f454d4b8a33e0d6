import { withTimeout } from "es-toolkit";
import { initiatePayment, verifyPayment } from "@/data/endpoints";
import { outcomeOf } from "@/data/requests/outcome";
import { getStorageItem } from "@/data/storage";
import type { GatewayResult, PaymentInitiation } from "@/phone";

/** "unconfirmed": the money may be gone, but the platform has not said so yet. */
export type Verdict = "paid" | "failed" | "unconfirmed";

interface Charge {
  entity_id: number;
  order_id?: string;
  payment_data: unknown;
}

/**
 * By rider: the gateway's reply on which the platform has not decided. It outlives the screen on
 * which it was paid, but lies in memory only.
 */
const undecided = new Map<string | undefined, Charge>();
const currentRider = () => getStorageItem("User-Id") ?? undefined;

/** A list that was loaded before the verdict still offers to pay these. */
const paidOrders = new Set<number>();

const LONGEST_VERIFICATION = 45_000;

/** An expired sign-in, a busy platform and the troubles of what stands before it say nothing of the money. */
const isVerdict = (status?: string | number) =>
  status !== undefined && !(Number(status) >= 500) && ![401, 403, 408, 429].includes(Number(status));

async function verdictOn({ order_id, payment_data }: Charge): Promise<Verdict> {
  const ask = () => verifyPayment({ order_id, payment_data });
  const answer = await withTimeout(ask, LONGEST_VERIFICATION).catch(() => undefined);
  if (!answer || !isVerdict(answer.status) || answer.payment_status === "pending") return "unconfirmed";
  return answer.status === "success" && answer.payment_status === "success" ? "paid" : "failed";
}

async function onVerifyPayment(charge: Charge, rider: string | undefined): Promise<Verdict> {
  undecided.set(rider, charge);
  const verdict = await verdictOn(charge);
  if (verdict === "paid") paidOrders.add(charge.entity_id);
  if (verdict !== "unconfirmed" && undecided.get(rider) === charge) undecided.delete(rider);
  return verdict;
}

/** Comes before every booking and every payment: asks again about a charge that is still undecided. */
export async function verifyEarlierPayment(onVerifying: () => void) {
  const rider = currentRider();
  const charge = undecided.get(rider);
  if (!charge) return undefined;
  onVerifying();
  return { entity_id: charge.entity_id, verdict: await onVerifyPayment(charge, rider) };
}

/** One charge for an order. The amount is the platform's, and so is the verdict. */
export async function payOrder(
  entity_id: number,
  gateway: (payment: PaymentInitiation) => Promise<GatewayResult>,
  onVerifying: () => void,
): Promise<Verdict> {
  if (paidOrders.has(entity_id)) return "paid";
  const rider = currentRider();
  const started = await outcomeOf(initiatePayment({ purpose: "RENTAL_ORDER", entity_id }));
  const payment = started.kind === "done" && started.reply.data;
  if (!payment) return "failed";
  const result = await gateway(payment);
  if (typeof result === "string") return "failed";
  onVerifying();
  return onVerifyPayment({ entity_id, order_id: payment.orderId, payment_data: result.reply }, rider);
}
