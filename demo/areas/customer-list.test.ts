import { expect, test } from "vitest";
import * as paths from "@/data/paths/customers";
import type { CustomersReply } from "@/data/records";
import type { Endpoint } from "@/data/requests/endpoint";
import { account, answerTo } from "../call-as";
import { assetOf } from "../world/assets";

const call = (login: string, operation: Endpoint, id: number, body = {}, query = "") =>
  answerTo(account(login), operation, id, body, query) as CustomersReply;

const listed = (query: string) => call("owner", paths.clientCustomersList, 1, {}, query).customers!;

test.each([
  ["account_type=sandbox&vendors=1150", [1150, 3060]],
  ["vendor_only=true&applications=[6]&vendors=1819", [1819]],
  ["customer_success_users=%5B1002%5D", [3001]],
])("the list of %s", (query, ids) => {
  expect(listed(query).map(({ id }) => id)).toEqual(ids);
});

test.each([
  ["without the right", "viewer", paths.deactivateCustomer, 3001, {}, 403],
  ["of another partner's customer", "plain", paths.archiveCustomer, 3001, {}, 403],
  ["of the own account", "partner", paths.removeCustomer, 1100, {}, 403],
  ["that would leave things behind", "partner", paths.removeCustomer, 3001, {}, "failure"],
  [
    "across partners",
    "owner",
    paths.mergeCustomers,
    1100,
    { primary_customer_id: 3001, customer_ids: [3003] },
    "failure",
  ],
])("a change %s is refused", (_, login, endpoint, id, body, status) => {
  expect(call(login, endpoint, id, body).status).toBe(status);
});

test("a merge hands things, devices and users to the primary customer", () => {
  const before = listed("clients=[3002,3007]");
  const merge = { primary_customer_id: 3002, customer_ids: [3007, 3002] };
  expect(call("owner", paths.mergeCustomers, 1100, merge).status).toBe("success");
  const sums = (["thing_count", "device_count", "user_count"] as const).map((key) => [
    key,
    before[0][key]! + before[1][key]!,
  ]);
  expect(listed("clients=[3002,3007]")).toMatchObject([{ id: 3002, ...Object.fromEntries(sums) }]);
  expect(assetOf(30070001)?.customer.id).toBe(3002);
});
