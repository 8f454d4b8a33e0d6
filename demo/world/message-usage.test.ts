/*
 * Checks that message usage cut into months joins without gaps: each month must open with the
 * balance the one before closed with.
 */
import { sumBy } from "es-toolkit";
import { expect, test } from "vitest";
import { assetOf } from "./assets";
import { DAY } from "./calendar";
import { now } from "./clock";
import { monthsOf, usageOf } from "./message-usage";

test("message balances add up within each month, from month to month, and to the whole period", () => {
  const asset = assetOf(30_010_001)!;
  // More than a year that ends a day before now, so it crosses many month ends and stays clear of
  // the ledger's cap at the present.
  const period = [now() - 400 * DAY, now() - DAY] as const;
  const months = monthsOf(asset.customer.timezone, ...period).map((month) => usageOf(asset, ...month).sms!);
  const whole = usageOf(asset, ...period).sms!;
  let balance = whole.opening_balance!;
  for (const month of months) {
    expect(month.opening_balance).toBe(balance);
    balance += month.subscription! - month.consumption!;
    expect(month.closing_balance).toBe(balance);
  }
  expect(balance).toBe(whole.closing_balance);
  expect(sumBy(months, ({ consumption }) => consumption!)).toBe(whole.consumption);
});
