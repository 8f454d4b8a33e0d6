import { expect, test } from "vitest";
import { t } from "./t";

test.each([
  ["first_name", "First Name"],
  ["Configured", "Configured"],
  ["whatsapp_no", "Whatsapp No"],
  ["sl_no", "Serial No"],
  ["change_password", "Change Password"],
  ["inr", "₹"],
  ["usd", "$"],
  ["aed", "AED"],
  ["work-orders", "work-orders"],
  ["constructor", "constructor"],
  ["", ""],
  [undefined, ""],
])("text of %s", (key, text) => {
  expect(t(key)).toBe(text);
});

test("two keys stand for vendors", () => {
  expect(t("zipparo_vendor_id")).toBe(2067);
  expect(t("testdrive_vendor_id")).toContain(2149);
});
