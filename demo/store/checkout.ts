/*
 * Builds the checkout's pages as HTML text, with the payments map as the only state behind them.
 * An open payment is shown as a form; its submission is settled through decide, and from then on
 * the page is a script that posts the signed reply to the window around the frame.
 */
import { decide, payments, signedReply } from "./payments";

/** `.env.demo` names the same place. */
export const CHECKOUT = "/checkout";

/**
 * The content goes in unescaped, so callers pass markup of their own. tell is defined ahead of it
 * because scripts in the content call it at once, and it reaches the parent only if that has the
 * same origin.
 */
const page = (content: string) => `<!doctype html>
<html lang="en">
<meta charset="utf-8"><meta name="viewport" content="width=device-width, initial-scale=1"><title>Checkout</title>
<style>
  body { min-height: 100vh; margin: 0; padding: 24px; box-sizing: border-box; display: grid; background: #17324d; color: #1b2733; font: 16px/1.5 system-ui, sans-serif }
  form { width: 100%; max-width: 380px; box-sizing: border-box; margin: auto; padding: 24px; display: grid; gap: 12px; border-radius: 12px; background: #fff }
  h1, p { margin: 0 } h1 { font-size: 28px } p { color: #5b6776 }
  button { min-height: 44px; border: 1px solid #8a94a1; border-radius: 8px; background: #fff; color: inherit; font: inherit; font-weight: 600 }
  button:first-of-type { border: 0; background: #17324d; color: #fff }
</style>
<script>const tell = (message) => parent.postMessage(message, location.origin)</script>
${content}
</html>`;

/**
 * With type "button" it doesn't submit the form, so cancelling leaves the payment undecided.
 */
const cancel = `<button type="button" onclick="tell({ type: 'payment.cancel' })">Cancel</button>`;

/** Stands in for a payment gateway's page, which the application shows in a frame. */
export function serveCheckout(query: URLSearchParams, isSubmitted: boolean): string {
  const payment = payments.get(query.get("order_id") ?? "");
  if (!payment) return page(`<form><p>There is no such payment.</p>${cancel}</form>`);
  // Any choice but "pay" counts as a failure. decide leaves a settled payment alone, so submitting
  // the form again repeats the first outcome.
  if (isSubmitted) decide(payment, query.get("choice") === "pay");
  // Looked at after decide, so a fresh submission and a later visit to a settled payment get the
  // same page.
  if (payment.result) {
    return page(
      `<script>tell({ type: "payment.reply", reply: ${JSON.stringify(signedReply(payment))} })</script>`,
    );
  }
  // Each button appends its own word, as in "order_id=order_ab&choice=pay", so the choice arrives
  // in the query and not in the posted body.
  const action = `${CHECKOUT}?order_id=${payment.id}&choice=`;
  return page(`<form method="post">
  <h1>Rs ${payment.amount.toFixed(2)}</h1>
  <p>This is the demo's stand-in for a payment gateway: no money moves.</p>
  <button formaction="${action}pay">Pay</button>
  <button formaction="${action}fail">Let the payment fail</button>
  ${cancel}
</form>`);
}
