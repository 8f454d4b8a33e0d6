import { beforeEach, expect, test, vi } from "vitest";
import type { AlertRule, Thing } from "@/data/records";
import type { RequestRecord } from "@/data/requests/services";
import { categoryScope, type RuleScope, thingScope } from "./scopes";

const sent = vi.hoisted(() => [] as unknown[]);
vi.mock("@/data/requests/services", async (actual) => ({
  ...(await actual<object>()),
  requestPlatformApi: async ({ method, url, body = "null" }: RequestRecord) => {
    sent.push([`${method} ${url.replace("/alert-management/clients/", "")}`, JSON.parse(body)]);
    return { status: "success", alert_rules: [] };
  },
}));
beforeEach(() => void (sent.length = 0));

const viewer = (application_id: number, logged_in_user_role_type = 1) => ({
  application_id,
  client_id: application_id === 16 ? 3001 : 1100,
  vendor_id: application_id === 16 ? 1100 : 1,
  logged_in_user_role_type,
});
const own = { client_id: 3001, application_id: 16 };
const thing = (fields: Partial<Thing> = {}) => ({ id: 7, name: "DG 1", category: 18, ...fields }) as Thing;

async function changeAll({ load, setStatus, saveData, reset, thing: one }: RuleScope) {
  await load();
  await setStatus([{ id: 4, is_active: false }]);
  await saveData(4, { limit: "30" });
  await reset([4, 5]);
  await one?.saveChanges({ added_rules: [], updated_rules: [], deleted_rules: [4] });
  return sent;
}
const bodies = [
  null,
  { alert_rules: [{ id: 4, is_active: false }] },
  { rule_data: { limit: "30" } },
  { alert_rules: [4, 5] },
  { added_rules: [], updated_rules: [], deleted_rules: [4] },
];
const withBodies = (lines: string[]) => lines.map((line, place) => [line, bodies[place]]);

test.each([
  ["a customer's own thing", thing(), 1100, 3001],
  ["a rented thing, whose values its partner keeps", thing({ is_rental: true }), 1100, 1100],
  ["a thing that is rented from the owner", thing({ is_rental: true }), 1, 3001],
])("the rules of %s", async (_name, one, vendor_id, keeper) => {
  expect(await changeAll(thingScope({ ...viewer(16), vendor_id }, own, one))).toEqual(
    withBodies([
      "GET 3001/applications/16/things/7/alert-rules/list",
      "POST 3001/applications/16/things/7/alert-rules/status",
      `POST ${keeper}/applications/16/things/7/alert-rules/4/edit`,
      "POST 3001/applications/16/things/7/alert-rules/reset",
      "POST 3001/applications/16/things/7/alert-rules/add",
    ]),
  );
});

test("the templates of a partner's orders", async () => {
  expect(await changeAll(categoryScope(viewer(17), 1100, 3))).toEqual(
    withBodies([
      "GET 1100/applications/17/categories/3/alert-rules/list",
      "POST 1100/applications/17/categories/3/alert-rules/status",
      "POST 1100/applications/17/categories/3/alert-rules/4/edit",
      "POST 1100/applications/17/things/3/alert-rules/reset",
    ]),
  );
});

test("another customer, application, thing or category has a list of its own", () => {
  const scopes = [
    thingScope(viewer(17), own, thing()),
    thingScope(viewer(17), own, thing({ id: 8 })),
    thingScope(viewer(17), { ...own, application_id: 6 }, thing()),
    thingScope(viewer(17), { ...own, client_id: 3002 }, thing()),
    categoryScope(viewer(17), 1100, 3),
    categoryScope(viewer(17), 1100, 4),
    categoryScope(viewer(17), 1200, 3),
  ];
  expect(new Set(scopes.map(({ key }) => key)).size).toBe(7);
});

test.each([
  ["a plant, its station's danger limit", thingScope(viewer(16), own, thing({ category: 22 })), [true, true]],
  ["a plant, its generator's", thingScope(viewer(16), own, thing()), [true, false]],
  ["a partner, a station's", thingScope(viewer(17), own, thing({ category: 22 })), [true, false]],
  ["a partner's manager, the templates", categoryScope(viewer(17, 2), 1100, 3), [true, false]],
  ["a partner's other people, the templates", categoryScope(viewer(17, 4), 1100, 3), [false, true]],
])("who may change what: %s", (_name, scope, [mayEdit, isLocked]) => {
  const danger: AlertRule = { id: 4, tags: ["Violation", "Danger", "so2"] };
  expect([scope.mayEdit, scope.isLocked(danger)]).toEqual([mayEdit, isLocked]);
});
