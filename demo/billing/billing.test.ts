import { expect, test } from "vitest";
import * as customerPaths from "@/data/paths/customers";
import * as devicePaths from "@/data/paths/devices";
import * as paths from "@/data/paths/subscriptions";
import * as thingPaths from "@/data/paths/things";
import * as userPaths from "@/data/paths/users";
import type { ChangeLogEntry } from "@/data/records";
import { callAs } from "../call-as";
import { subscriptions, withFigures } from "./subscriptions";

const own = {
  owner_id: 1100,
  subscription_id: subscriptions().find(({ owner_id }) => owner_id === 1100)!.id,
};

test.each([
  ["a partner's change of its own subscription", "partner", paths.editSubscription, own, 403],
  ["a partner's devices for it", "partner", paths.addSubscriptionDevices, own, 403],
  ["another partner's subscription", "plain", paths.subscriptionDetails, own, 403],
  ["the list without the right", "viewer", paths.subscriptionsList, {}, 403],
  ["a partner's look at the templates", "partner", paths.subscriptionTemplates, {}, 403],
  ["a second template of a type", "owner", paths.addSubscriptionTemplate, { vendor_id: 1100 }, "failure"],
  ["another partner's invoices", "plain", customerPaths.invoicesList, {}, 403],
  ["another partner's changes", "plain", customerPaths.changeLogs, { client_id: 1100 }, 403],
])("refused: %s", async (_, login, endpoint, ids, status) => {
  const reply = await callAs(login, endpoint, ids, { thing_type: 18, count: 1 }, "customer_id=1100");
  expect(reply.status).toBe(status);
});

test("what begins on the first of a month is renewed on a first", () => {
  const [start_date, end_date] = ["2027-03-01", "2027-04-01"].map(
    (day) => Date.parse(`${day}T00:00+05:30`) / 1000,
  );
  expect(withFigures({ id: 1, billing_freq: "monthly", start_date })).toMatchObject({ end_date });
});

async function newestChange() {
  const log = await callAs<{ change_log_data: ChangeLogEntry[] }>(
    "owner",
    customerPaths.changeLogs,
    {},
    {},
    "platform=true",
  );
  return log.change_log_data[0]!.display_message!.replace(/[{}]/g, "");
}

const thing = { client_id: 3001, application_id: 16, thing_id: 30010002 };
const role = { name: "Fitter", access: "*", application_id: 17, acl_version: 1 };
const user = {
  first_name: "Ida",
  email: "ida@demo.kelvra.example",
  application_details: [{ application_id: 16, role_id: 2 }],
};

test.each([
  [thingPaths.deactivateThing, thing, {}, /^Millbrook Hospitals: Paul Reyes deactivated .* DG \d+\.$/],
  [userPaths.addClientUser, { client_id: 3001 }, user, /^Millbrook Hospitals: .* added the user Ida\.$/],
  [userPaths.addRole, { application_id: 17 }, role, /^Northfield .* added the role Fitter\.$/],
  [customerPaths.deactivateCustomer, { customer_id: 3001 }, {}, /^Millbrook .* deactivated the customer/],
])("a write is the newest line of the change log: $path", async (endpoint, ids, body, line) => {
  expect(await callAs("partner", endpoint, ids, body)).toMatchObject({ status: "success" });
  expect(await newestChange()).toMatch(line);
});

test("a refused write leaves no line", async () => {
  const before = await newestChange();
  await callAs("plain", devicePaths.assignDevices, { vendor_id: 1100 }, { device_ids: [{ id: 1 }] });
  expect(await newestChange()).toBe(before);
});
