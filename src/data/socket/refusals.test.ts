import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { keepSignInBy, type Renewal } from "../requests/expiry";
import { setStorageItem } from "../storage";
import { noteRefusal } from "./refusals";

let renewal: Renewal;
const signInAnew = vi.fn<() => void>();
let leave: () => void;

beforeEach(() => {
  vi.useFakeTimers();
  setStorageItem("Auth-Token", "t1");
  leave = keepSignInBy({ renew: async () => renewal, signInAnew, showsPages: true });
});
afterEach(() => {
  leave();
  vi.useRealTimers();
});

/** Another attempt to connect, and how often the user was asked by then. */
async function timesAskedAfter(isRefused: boolean) {
  void noteRefusal(isRefused);
  await vi.runAllTimersAsync();
  return signInAnew.mock.calls.length;
}

test("who is turned away is asked to sign in once, until a connection was let in again", async () => {
  renewal = "failed";
  expect(await timesAskedAfter(true)).toBe(0);
  // By now the platform is in reach.
  renewal = "refused";
  expect(await timesAskedAfter(true)).toBe(1);
  expect(await timesAskedAfter(true)).toBe(1);
  expect(await timesAskedAfter(false)).toBe(1);
  expect(await timesAskedAfter(true)).toBe(2);
});
