import { createHmac, randomBytes } from "node:crypto";
import { changeOrder, holdsItsPlace, type StoredOrder } from "../rental/orders";

/** One attempt to pay a booking, as the gateway and the platform know it. */
export interface Payment {
  id: string;
  order: StoredOrder;
  amount: number;
  /** Missing while the checkout is open. */
  result?: "paid" | "failed";
}

export const payments = new Map<string, Payment>();
const secret = randomBytes(32);

export function startPayment(order: StoredOrder, amount: number): Payment {
  const payment = { id: `order_${randomBytes(12).toString("hex")}`, order, amount };
  payments.set(payment.id, payment);
  return payment;
}

export const signedReply = ({ id, result }: Payment) => ({
  order_id: id,
  result,
  signature: createHmac("sha256", secret).update(`${id} ${result}`).digest("hex"),
});

export const isDue = (order: StoredOrder) => Boolean(order.pay_by) && holdsItsPlace(order);

/** The gateway tells the platform by itself, too: a booking is paid even if the phone never reports it. */
export function decide(payment: Payment, wantsToPay: boolean) {
  if (payment.result) return;
  payment.result = wantsToPay && isDue(payment.order) ? "paid" : "failed";
  if (payment.result === "paid") changeOrder(payment.order, { pay_by: undefined });
}
