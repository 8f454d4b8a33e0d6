// @vitest-environment jsdom
import { afterEach, expect, test, vi } from "vitest";
import { onPaymentAfterRestart, pay } from "./payment";

afterEach(() => vi.unstubAllGlobals());

const payment = { orderId: "g1", merchantId: "m", txnToken: "t", amount: 70.8, merchantKey: "k" };
const settings = {
  callbackUrl: "https://pay.example/back?id={order_id}",
  pageUrl: "https://pay.example/checkout",
};
const onPhone = () => vi.stubGlobal("cordova", { platformId: "android" });

test("what Paytm reports is a reply, a failure as well as a payment", async () => {
  onPhone();
  const startTransaction = vi.fn((_parameters, _done, failed: (reply: unknown) => void) =>
    failed("timed out"),
  );
  vi.stubGlobal("AllInOneSDK", { startTransaction });
  expect(await pay({ ...payment, paymentGatway: "paytm" }, settings)).toEqual({ reply: "timed out" });
  expect(startTransaction.mock.calls[0][0]).toEqual({
    mid: "m",
    orderId: "g1",
    txnToken: "t",
    amount: "70.8",
    callbackUrl: "https://pay.example/back?id=g1",
    isStaging: false,
    restrictAppInvoke: false,
    enableAssist: false,
  });
  const approved = { STATUS: "TXN_SUCCESS", ORDERID: "g1" };
  startTransaction.mockImplementation((_parameters, done: (reply: unknown) => void) => done(approved));
  expect(await pay({ ...payment, paymentGatway: "paytm" }, settings)).toEqual({ reply: approved });
});

test("Razorpay takes the order's payment or is cancelled, and a phone without it pays nothing", async () => {
  onPhone();
  expect(await pay(payment, settings)).toBe("unavailable");
  const heard = new Map<string, (reply?: string) => void>();
  const open = vi.fn(() => heard.get("payment.cancel")!());
  vi.stubGlobal("RazorpayCheckout", { on: heard.set.bind(heard), open });
  expect(await pay(payment, settings)).toBe("cancelled");
  open.mockImplementation(() => heard.get("payment.success")!("signed"));
  expect(await pay(payment, settings)).toEqual({ reply: "signed" });
  expect(open).toHaveBeenLastCalledWith({ key: "k", order_id: "g1", theme: { color: "#3399cc" } });
});

test("a payment is heard after a restart, and no other return disturbs an open checkout", () => {
  const [on, onResume, heard] = [vi.fn(), vi.fn(), vi.fn()];
  vi.stubGlobal("RazorpayCheckout", { on, onResume });
  onPaymentAfterRestart(heard);
  document.dispatchEvent(new Event("resume"));
  expect(on).not.toHaveBeenCalled();

  const event = Object.assign(new Event("resume"), { pendingResult: {} });
  document.dispatchEvent(event);
  expect(onResume).toHaveBeenCalledWith(event);
  const reply = { razorpay_order_id: "g1", razorpay_signature: "s" };
  for (const [, tell] of on.mock.calls) tell(reply);
  expect(heard.mock.calls).toEqual([[{ reply, orderId: "g1" }], ["cancelled"]]);
});

test("a browser hears only its checkout's frame", async () => {
  const result = pay(payment, { ...settings, place: document.body });
  const { src, contentWindow: frame } = document.querySelector("iframe")!;
  expect(src).toBe("https://pay.example/checkout?order_id=g1&key=k");
  const post = (source: Window | null, origin: string, reply: string) =>
    window.dispatchEvent(
      new MessageEvent("message", { source, origin, data: { type: "payment.reply", reply } }),
    );
  post(window, "https://pay.example", "another window");
  post(frame, "https://elsewhere.example", "another page");
  post(frame, "https://pay.example", "signed");
  expect(await result).toEqual({ reply: "signed" });
  expect(document.querySelector("iframe")).toBeNull();
});

test.each(["cancelled there", "left before it was paid"])(
  "a checkout in a browser that is %s pays nothing",
  async (way) => {
    const leaving = new AbortController();
    const result = pay(payment, { ...settings, place: document.body, stop: leaving.signal });
    const { contentWindow: source } = document.querySelector("iframe")!;
    const [origin, data] = ["https://pay.example", { type: "payment.cancel" }];
    if (way === "cancelled there")
      window.dispatchEvent(new MessageEvent("message", { source, origin, data }));
    else leaving.abort();
    expect(await result).toBe("cancelled");
    expect(document.querySelector("iframe")).toBeNull();
  },
);
