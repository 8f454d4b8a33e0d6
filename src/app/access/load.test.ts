import { delay } from "es-toolkit";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { ApplicationCode } from "@/data/access";
import { loadAccess } from "./load";
import type { AccessRequests } from "./requests";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test.each([
  ["waits for", 4000, "Asia/Dubai"],
  ["does without", 60_000, undefined],
])("the application %s its customer's time zone if that takes %i ms", async (_, takes, customer_zone) => {
  const asked = {
    record: Promise.resolve({ status: "success", application_id: ApplicationCode.platformOwner }),
    customer: delay(takes).then(() => ({ status: "success", client_time_zone: "Asia/Dubai" })),
  };
  const loaded = loadAccess(asked as unknown as AccessRequests);
  await vi.advanceTimersByTimeAsync(10_000);
  expect(await loaded).toMatchObject({ customer_zone });
});
