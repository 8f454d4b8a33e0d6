import { expect, test } from "vitest";
import * as paths from "@/data/paths/alerts";
import { eventsList, vendorEventsList } from "@/data/paths/data";
import type { Endpoint } from "@/data/requests/endpoint";
import { account, answerTo } from "../call-as";
import { DAY } from "../world/calendar";
import { now } from "../world/clock";

const call = <Answer>(
  login: string,
  operation: Endpoint<string, Answer>,
  ids: object,
  body = {},
  query = "",
) => answerTo(account(login), operation, { application_id: 16, ...ids }, body, query);

const off = { alert_rules: [{ id: 101, is_active: false }] };
const rental = { entity: "categories", entity_id: 3 };

test.each([
  [
    "the own thing",
    "generators",
    paths.updateAlertRulesStatus,
    { entity: "things", entity_id: 30010002 },
    "success",
  ],
  ["another's thing", "towers", paths.updateAlertRulesStatus, { entity: "things", entity_id: 30010002 }, 403],
  [
    "a rented thing under its partner",
    "generators",
    paths.updateThingAlertRule,
    { client_id: 1100, thing_id: 30010001, rule_id: 101 },
    "success",
  ],
  [
    "a bought thing under its partner",
    "generators",
    paths.updateThingAlertRule,
    { client_id: 1100, thing_id: 30010002, rule_id: 101 },
    403,
  ],
  ["templates, by a manager", "manager", paths.updateAlertRulesStatus, rental, "success"],
  ["templates, by a viewer", "guest", paths.updateAlertRulesStatus, rental, 403],
  [
    "an administrator's channels, by a manager",
    "manager",
    paths.updateUserAlertRules,
    { ...rental, user_id: account("partner").id },
    403,
  ],
])("changing %s", (_name, login, path, ids, status) => {
  expect(call(login, path, ids, off).status).toBe(status);
});

test("a channel set for all users leaves their others alone, and gives way to a later choice", () => {
  const ids = { thing_id: 30020001, user_id: account("towers").id };
  const first = () =>
    call("towers", paths.userThingAlertRules, ids).alert_rules!.find(({ id }) => id === 101);
  const save = (of: object, entry: object) =>
    call("towers", paths.updateUserAlertRules, { entity: "things", ...of }, { alert_rules: [entry] });
  save({ user_id: "all", entity_id: "all" }, { id: 1, is_whatsapp: true });
  expect(first()).toMatchObject({ is_email: true, is_whatsapp: true });
  save({ ...ids, entity_id: ids.thing_id }, { id: 101, is_whatsapp: false });
  expect(first()).toMatchObject({ is_email: true, is_whatsapp: false });
});

test("pages of events follow each other and are counted, those of a great fleet too", () => {
  const period = `generated_after=${now() - 20 * DAY}&generated_before=${now() - DAY}`;
  const list = (more: string) => call("generators", eventsList, {}, {}, `${period}&${more}`).response!;
  const all = list("").events!;
  expect(list("page_no=2&results_per_page=10")).toMatchObject({
    events: all.slice(10, 20),
    total_results: all.length,
  });
  expect(list("tag=Maintenance").events![0]!.details!.service_id).toBeGreaterThan(0);
  const fleet = call(
    "partner",
    vendorEventsList,
    { vendor_id: 1100, client_id: "all" },
    {},
    `${period}&page_no=1&results_per_page=30`,
  );
  expect(fleet.response!.total_results).toBe(5000);
}, 60_000);
