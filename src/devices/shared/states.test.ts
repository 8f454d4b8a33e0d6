import { expect, it } from "vitest";
import { batteryBars, hasRecentData, signalText } from "./states";
import { getDeviceSyncStatus } from "./sync";

it.each([
  [{}, "in_sync"],
  [{ device_sync_status: "not_in_sync", pending_messages_found: "false" }, "not_in_sync"],
  [{ device_sync_status: "in_sync", pending_messages_found: "true", connection_status: "online" }, "syncing"],
  [{ pending_messages_found: true }, "waiting_for_device"],
])("reads %o as %s", (status, state) => expect(getDeviceSyncStatus(status)).toBe(state));

it.each([
  [21, true, "Strength: 21 (Excellent)"],
  [20, true, "Strength: 20 (Good)"],
  [13, false, "Last Reported Strength: 13 (Good)"],
  [12.5, true, ""],
  [6, true, "Strength: 6 (Poor)"],
  [5, true, "No Signal"],
  [undefined, false, "Last Reported Strength: No Signal"],
])("words a signal of %s", (strength, online, text) => expect(signalText(strength, online)).toBe(text));

it("takes data for recent until a quarter of an hour has passed", () => {
  expect([0, 900, 901].map((age) => hasRecentData(1000, 1000 + age))).toEqual([true, true, false]);
  expect(hasRecentData(undefined)).toBe(false);
});

it("lights the second bar of a battery at 20 percent", () => {
  expect([0, 1, 19, 20, 45, 99, 100].map(batteryBars)).toEqual([0, 1, 1, 2, 4, 9, 10]);
});
