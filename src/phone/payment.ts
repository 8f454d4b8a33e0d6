import { bridge, isInsidePhone } from "./bridge";

/** A payment that the platform has started. It goes to the gateway as it came, and nowhere else. */
export interface PaymentInitiation {
  /** Spelled so by the platform: "paytm", or anything else for Razorpay. */
  paymentGatway?: string;
  merchantId?: string;
  /** The gateway's own id of the order. */
  orderId?: string;
  txnToken?: string;
  amount?: number | string;
  merchantKey?: string;
}

/** What a reply means is for the platform to say, which can check its signature. */
export type GatewayResult = { reply: unknown } | "cancelled" | "unavailable";

/** Its payment was started by an earlier start of the application, which nobody remembers. */
interface LateReply {
  reply: unknown;
  /** The gateway's own id of the order. */
  orderId?: string;
}

interface Surroundings {
  callbackUrl: string;
  /** For a browser: the checkout page, where its frame goes, and what takes it away early. */
  pageUrl: string;
  place?: HTMLElement | null;
  stop?: AbortSignal;
}

type Finish = (result: GatewayResult) => void;

function paytmAllInOnePayment(payment: PaymentInitiation, { callbackUrl }: Surroundings, finish: Finish) {
  const { merchantId, orderId = "", txnToken, amount } = payment;
  const parameters = {
    mid: merchantId,
    orderId,
    txnToken,
    amount: String(amount),
    isStaging: false,
    callbackUrl: callbackUrl.replace("{order_id}", encodeURIComponent(orderId)),
    restrictAppInvoke: false,
    enableAssist: false,
  };
  // Its failures may have taken the money all the same.
  const replied = (reply: unknown) => finish({ reply });
  bridge().AllInOneSDK!.startTransaction(parameters, replied, replied);
}

function razorpayPayment({ merchantKey, orderId }: PaymentInitiation, _: Surroundings, finish: Finish) {
  const checkout = bridge().RazorpayCheckout!;
  checkout.on("payment.success", (reply) => finish({ reply }));
  checkout.on("payment.cancel", () => finish("cancelled"));
  checkout.open({ key: merchantKey, order_id: orderId, theme: { color: "#3399cc" } });
}

/**
 * Android may end the application while its user approves the payment in another one. The container then hands
 * the gateway's reply to the next start, also to who listens only later. Paytm's plugin has no such way back.
 */
export function onPaymentAfterRestart(heard: (result: "cancelled" | LateReply) => void) {
  globalThis.document?.addEventListener("resume", (event) => {
    const checkout = bridge().RazorpayCheckout;
    // Any other return may be one from a checkout, whose payment waits for these events.
    if (!checkout || !("pendingResult" in event)) return;
    checkout.on("payment.success", (reply) => heard({ reply, orderId: reply.razorpay_order_id }));
    checkout.on("payment.cancel", () => heard("cancelled"));
    checkout.onResume(event);
  });
}

/**
 * The page gets `order_id` and `key` in its address, and posts {type: "payment.reply", reply} or
 * {type: "payment.cancel"} to its parent.
 */
function framedPayment(payment: PaymentInitiation, { pageUrl, place, stop }: Surroundings, finish: Finish) {
  if (!pageUrl || !place) return finish("unavailable");
  const address = new URL(pageUrl, location.href);
  address.searchParams.set("order_id", payment.orderId ?? "");
  address.searchParams.set("key", payment.merchantKey ?? "");
  const frame = document.createElement("iframe");
  frame.title = "Payment";
  frame.src = address.href;

  const end: Finish = (result) => {
    window.removeEventListener("message", hear);
    stop?.removeEventListener("abort", cancel);
    frame.remove();
    finish(result);
  };
  const cancel = () => end("cancelled");
  const hear = ({ source, origin, data }: MessageEvent<{ type?: unknown; reply?: unknown } | null>) => {
    if (source !== frame.contentWindow || origin !== address.origin) return;
    if (data?.type === "payment.reply") end({ reply: data.reply });
    else if (data?.type === "payment.cancel") cancel();
  };
  window.addEventListener("message", hear);
  stop?.addEventListener("abort", cancel);
  place.append(frame);
}

/** Runs the gateway that the platform has chosen. It settles once, and never rejects. */
export const pay = (payment: PaymentInitiation, surroundings: Surroundings) =>
  new Promise<GatewayResult>((finish) => {
    if (surroundings.stop?.aborted) return finish("cancelled");
    const plugin = payment.paymentGatway === "paytm" ? paytmAllInOnePayment : razorpayPayment;
    try {
      (isInsidePhone() ? plugin : framedPayment)(payment, surroundings, finish);
    } catch {
      // A container without the plugin. The error stays out of the crash log: it may quote the parameters.
      finish("unavailable");
    }
  });
