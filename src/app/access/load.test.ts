import { delay } from "es-toolkit";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { ApplicationCode } from "@/data/access";
import { getCustomerInfo } from "@/data/endpoints/customers";
import { getApplicationDetails } from "@/data/endpoints/session";
import { getClientThingsList, getVendorThingsList } from "@/data/endpoints/things";
import { loadAccess } from "./load";
import { type AccessRequests, askForAccess } from "./requests";

vi.mock("@/data/endpoints/customers");
vi.mock("@/data/endpoints/session");
vi.mock("@/data/endpoints/things");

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

test.each([
  [12, [], []],
  [17, [], [[{ vendor_id: 5, application_id: 17 }, { lite: true }]]],
  [6, [[{ client_id: 5, application_id: 6 }, { lite: true }]], []],
  [undefined, [[{ client_id: 5, application_id: 16 }, { lite: true }]], []],
])("application %s goes by the things of who signs in", (application, ofClient, ofVendor) => {
  const lists = [vi.mocked(getClientThingsList), vi.mocked(getVendorThingsList)];
  for (const list of lists) list.mockClear().mockResolvedValue({ status: "success" });
  vi.mocked(getApplicationDetails).mockResolvedValue({ status: "success" });
  vi.mocked(getCustomerInfo).mockResolvedValue({ status: "success" });
  askForAccess(5, application);
  expect(lists.map(({ mock }) => mock.calls)).toEqual([ofClient, ofVendor]);
  expect([vi.mocked(getApplicationDetails).mock.lastCall, vi.mocked(getCustomerInfo).mock.lastCall]).toEqual([
    ["5"],
    [5],
  ]);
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
  [
    "a partner, whose views are those of the customers' things",
    17,
    {},
    { status: "success", things: [{ id: 1, category: 78, is_iot_enabled: 1 }] },
    { access: { is_iot_enabled: true, availableThingCats: [78] } },
  ],
])("how far the application opens for %s", async (_name, application_id, record, things, loaded) => {
  expect(await loadAccess(askedBy(application_id, record, things))).toMatchObject(loaded);
});

test("things that were asked for under another application than the user's are asked for again under that one", async () => {
  const things = [{ id: 1, name: "Park", category: 42 }];
  vi.mocked(getClientThingsList)
    .mockClear()
    .mockResolvedValue({ status: "success", things } as never);
  const asked = { ...askedBy(6, {}, { status: "success", things: [] }), application_id: 16 };
  expect(await loadAccess(asked)).toMatchObject({ access: { things_list: { things } } });
  expect(vi.mocked(getClientThingsList).mock.calls).toEqual([
    [{ client_id: 5, application_id: 6 }, { lite: true }],
  ]);
});

test("customers with things of several kinds get the pages for things of any kind", async () => {
  const things = [18, 89].map((category, id) => ({ id, name: "", category }));
  const loaded = await loadAccess(askedBy(16, {}, { status: "success", things }));
  const genset = expect.objectContaining({
    id: 18,
    pages: expect.objectContaining({ map: expect.anything() }),
  });
  expect(loaded).toMatchObject({
    access: {
      // It isn't known who that is.
      user_name: "User",
      isGenericApp: true,
      things_list: { things, things_categories: expect.arrayContaining([genset]) },
    },
  });
});

test.each([
  ["of the air-quality brand", 1819, true],
  ["of another partner", 1062, false],
])("pages and menus get all facts about a customer %s and its user", async (_, vendor_id, isPellmora) => {
  const facts = {
    client_id: 5,
    client_name: "Mills",
    client_logo: "mills.png",
    customer_type: [1, 4],
    template_id: 24,
    vendor_id,
    vendor_name: "Hire",
    vendor_logo: "hire.png",
    is_white_label: true,
    application_id: 16,
    application_name: "DG Monitoring",
    customizations: { portal_name: "Hire IoT" },
    logged_in_user_client_id: 1100,
    logged_in_user_name: "Gina",
    logged_in_user_role_type: 6,
  };
  const user = { logged_in_user: 7, access_list: ["View:View"], features: ["DDS:DDS"] };
  const things = [{ id: 1, name: "Park", category: 22 }];
  const loaded = await loadAccess(askedBy(16, { ...facts, ...user }, { status: "success", things }));
  // Only the brand has its stations on the map.
  const pages = expect.objectContaining({ map: isPellmora ? {} : false });
  expect(loaded).toMatchObject({
    access: {
      ...facts,
      isPellmora,
      user_id: 7,
      user_name: "Gina",
      customer_access: ["View:View"],
      enabled_features: ["DDS:DDS"],
      // Days are counted where the user is who has chosen no time zone.
      user_preferences: { timezone: expect.any(String) },
      things_list: {
        things_categories: expect.arrayContaining([expect.objectContaining({ id: 22, pages })]),
      },
    },
  });
});

test("who has chosen a time zone, clock, currency and language finds them on every page after the next sign-in", async () => {
  const user_preferences = {
    timezone: "Asia/Dubai",
    time_format: "12_hr",
    currency: "aed",
    language: "it",
  };
  const loaded = await loadAccess(askedBy(16, { user_preferences }, { status: "success", things: [] }));
  expect(loaded).toMatchObject({ access: { user_preferences, currentUserPreferences: user_preferences } });
});

test.each([
  ["that goes by the customer's features", 1, ["AccessData:Dashboard", "RemoteLock:RemoteLock"], false],
  ["of its own", 0, ["AccessData:Dashboard", "RemoteLock:RemoteLock"], true],
  ["of a customer without any features", 1, [], true],
])("what a plan %s offers", async (_name, plan_customizable, features, isWhole) => {
  const names = ["detailed_view", "realtime", "panel_view", "alert_management", "user_management"];
  const switches = [...names, "thing_management", "remote_control"];
  const all = (value: boolean) => Object.fromEntries(switches.map((name) => [name, value]));
  const kept = { dashboard: true, remote_lock: true, notification: true };
  const reports = { fault_report: true };
  const record = { plan_customizable, features, plan_details: { ...kept, ...all(true), reports } };
  expect(await loadAccess(askedBy(16, record, { status: "success", things: [] }))).toMatchObject({
    access: { plan_description: { ...kept, ...all(isWhole), reports: isWhole && reports } },
  });
});
