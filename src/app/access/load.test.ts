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

const askedBy = (application_id: number, record: object, things: object) =>
  ({
    record: Promise.resolve({ status: "success", application_id, client_id: 5, ...record }),
    things: Promise.resolve(things),
    customer: Promise.resolve({ status: "success" }),
    client_id: 5,
    application_id,
  }) as unknown as AccessRequests;
const refused = { status: 403, message: "Not yours." };
const outside = { unauthorised_access: true, unauthorised_access_msg: "Not yours." };

test.each([
  ["who is refused", 16, refused, {}, { refusal: outside }],
  [
    "whose rights the platform can't tell",
    16,
    { status: "failure", message: "Later." },
    {},
    { refusal: { error_API_msg: "Later." } },
  ],
  ["a customer whose things are refused", 16, {}, refused, { refusal: outside }],
  ["a partner whose customers' things are refused", 17, {}, refused, { access: { is_iot_enabled: true } }],
])("how far the application opens for %s", async (_name, application_id, record, things, loaded) => {
  expect(await loadAccess(askedBy(application_id, record, things))).toMatchObject(loaded);
});
