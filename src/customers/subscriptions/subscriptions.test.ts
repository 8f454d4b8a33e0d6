import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { AccessKey } from "@/data/access";
import { getSubscriptionsList } from "@/data/endpoints/subscriptions";
import type { Subscription, SubscriptionTemplate } from "@/data/records";
import { setCustomerZone, setUserZone } from "@/data/time";
import { hasSubscriptionAccess } from "./access";
import {
  changesPrice,
  conversionOf,
  type Draft,
  draftOf,
  isStartDateDisabled,
  problemsOf,
  recordOf,
  withBasis,
  withOwner,
  withTemplate,
} from "./draft";
import { getListQuery } from "./filters";
import { getEndingList, pageOf, sheetOf } from "./list";
import { getSubscriptionEndLabel } from "./texts";

vi.mock("@/data/endpoints/subscriptions");
beforeEach(() => {
  setUserZone("UTC");
  setCustomerZone();
});
afterEach(() => vi.resetAllMocks());

const day = (text: string) => Date.parse(`${text}T00:00Z`) / 1000;

const stored = {
  id: 7,
  owner_id: 1100,
  end_customer_id: 3001,
  thing_type: 18,
  plan_type: "paid",
  fixed_price: 100,
  preferred_dates: [5, 20],
  no_of_billing_cycle: 3,
  is_past_entry: true,
  purchase_order: "PO-1",
} as Subscription;

test("an untouched subscription goes back as it came, and asks nothing about its price", () => {
  const record = recordOf(draftOf(stored), "subscription", stored);
  expect(record).toStrictEqual({ ...stored, no_preferred_dates: 2 });
  expect(changesPrice(record, { ...stored, fixed_price: "100.0" as never })).toBe(false);
  expect(changesPrice({ ...record, price_per_thing: 1 }, stored)).toBe(true);
});

const template = { vendor_id: 1100, thing_type: 45, fixed_price: 1, max_things: 9, preferred_dates: [10] };

/** A form in which one thing after the other is chosen or typed. */
function filledIn(first: Draft, templates: SubscriptionTemplate[], ...steps: (Draft | string)[]) {
  const kinds = ["owner_id", "thing_type"];
  return steps.reduce<Draft>((draft, step) => {
    if (typeof step === "string") return withTemplate(withBasis(draft, step, first), first, templates);
    const next = { ...draft, ...step };
    return kinds.some((key) => key in step) ? withTemplate(next, first, templates) : next;
  }, first);
}

test.each<[string, (Draft | string)[], Draft]>([
  ["another type has its template's terms", [{ thing_type: 45 }], { fixed_price: 1, max_things: 9 }],
  ["its own type has those that were agreed on", [{ thing_type: 45 }, { thing_type: 18 }], {}],
  [
    "so it has when devices are looked at meanwhile",
    [{ thing_type: 45 }, { thing_type: 18 }, "device", "thing"],
    {},
  ],
  [
    "what was typed stays on the way there",
    [{ fixed_price: 480 }, { thing_type: 45 }],
    { fixed_price: 480, max_things: 9 },
  ],
  ["and on the way back", [{ thing_type: 45 }, { fixed_price: 5 }, { thing_type: 18 }], { fixed_price: 5 }],
])("a stored subscription of another type: %s", (_, steps, terms) => {
  const first = draftOf(stored);
  const draft = filledIn(first, [template, { ...template, thing_type: 18 }], ...steps);
  const record = recordOf(draft, "subscription", stored);
  const before = draft.thing_type === 18 ? recordOf(first, "subscription", stored) : record;
  expect(record).toEqual({ ...before, ...terms });
});

test("a template fills what nobody has typed, and goes with its owner", () => {
  const ofOther = { ...template, vendor_id: 1102, fixed_price: 3, max_things: 4 };
  const steps = [{ owner_id: 1100, basis: "thing", fixed_price: 999 }, { thing_type: 45 }];
  const shown = (...more: Draft[]) =>
    recordOf(filledIn({}, [template, ofOther], ...steps, ...more), "subscription");
  expect(shown()).toMatchObject({ fixed_price: 999, max_things: 9, plan_type: "paid" });
  expect(shown({ owner_id: 1102 })).toMatchObject({ fixed_price: 999, max_things: 4 });
  const without = shown({ owner_id: 3005 });
  expect(without).toMatchObject({ fixed_price: 999, preferred_dates: [] });
  expect(without).not.toHaveProperty("max_things");
});

test("another owner's trials are not converted by a tick that was made for the former one", () => {
  const draft = withOwner({ owner_id: 1100, convert_thing_to_paid: true }, 1102, []);
  expect(recordOf(draft, "subscription")).not.toHaveProperty("convert_thing_to_paid");
});

test("a partner's template fills the terms, with its preferred days but neither its id nor when it begins", () => {
  const terms = { thing_type: 18, no_of_billing_cycle: 0, preferred_dates: [10] };
  const untouched = { ...terms, id: 3, vendor_id: 1100 };
  expect(recordOf(draftOf(untouched), "template", untouched)).toEqual(untouched);
  const first = conversionOf({ owner_id: 1100, thing_type: 18, start_date: day("2024-03-02") });
  // Templates were once stored with such words about a beginning.
  const templates = [{ ...untouched, is_past_entry: false, no_preferred_dates: 9 }];
  const record = recordOf(withTemplate(first, first, templates), "subscription");
  expect(record).toMatchObject({ ...terms, plan_type: "paid", is_past_entry: true, no_preferred_dates: 1 });
  expect(record).not.toHaveProperty("id");
});

const invalidDay = "Please enter valid day between 1 and 28";
test.each<[Draft, string[]]>([
  [{ preferred_dates: [5, 5] }, ["Please enter different days"]],
  [{ preferred_dates: [0, 29] }, [invalidDay, invalidDay]],
  [{ preferred_dates: [5] }, [invalidDay]],
  [{ preferred_dates: [7, 99], no_preferred_dates: 1 }, []],
  [
    { billing_cycle_number: undefined },
    ["Invalid Number of Billing Cycles (Please enter a value greater than 0)"],
  ],
  [{ billing_cycle_number: undefined, plan_type: "free" }, []],
  [{ billing_freq: "monthly" }, []],
  [
    { billing_freq: "monthly", start_date: day("2024-02-01") },
    ["Please select a start date that is less than one billing period ago"],
  ],
])("%j is answered with %j", (change, problems) => {
  expect(problemsOf({ ...draftOf(stored), ...change }, "subscription", draftOf(stored))).toEqual(problems);
});

test.each([
  ["2024-03-15", "2024-02-15", true],
  ["2024-03-15", "2024-02-16", false],
  ["2024-03-15", "2024-03-15", false],
  ["2024-03-15", "2024-03-16", true],
  ["2024-03-31", "2024-02-29", true],
  ["2024-03-31", "2024-03-01", false],
])("on %s, a monthly subscription can't start on %s: %s", (today, start, isRefused) => {
  expect(isStartDateDisabled("monthly", day(start) + 60, day(today) + 3600)).toBe(isRefused);
});

test.each([
  [{ start_date: "=_86400" }, { start_date: "between_86400,172799" }],
  [{ start_date: ">_86400" }, { start_date: ">_172799" }],
  [{ start_date: "between_86400-", last_billed: "<_" }, {}],
  [
    { status: "due_within", range: "5-9", basis: "a&b" },
    { status: "due_within", range: "5,9", basis: "a&b" },
  ],
])("the filters %j follow the order as %j", (texts, query) => {
  expect(getListQuery(texts, { sort_key: "mrr", sort_order: "DESC" })).toEqual({
    order_key: "mrr",
    order_by: "DESC",
    ...query,
  });
});

test.each<[Subscription, string]>([
  [
    { plan_type: "free", free_trial_extensions: [1, 2, 3], end_date: 86_400 },
    "3rd Extension Ending On 02 Jan 1970",
  ],
  [{ plan_type: "free", status: "expired" }, "Expired On NA"],
  [{ plan_type: "paid", status: "cancelled" }, "Expiring On NA"],
])("the end of %j reads %j", (row, label) => expect(getSubscriptionEndLabel(row)).toBe(label));

test("a day that a colleague further east has picked reads the same, and is found by its filter", () => {
  setUserZone("Europe/London");
  setCustomerZone("Asia/Kolkata");
  const picked = day("2026-12-01") - 5.5 * 3600;
  expect(getSubscriptionEndLabel({ status: "active", end_date: picked })).toBe("Next Renewal On 01 Dec 2026");
  const own = day("2026-12-01");
  expect(getListQuery({ start_date: `=_${own}`, range: `${own}-${own + 86_399}` })).toEqual({
    start_date: `between_${picked},${picked + 86_399}`,
    range: `${picked},${picked + 86_399}`,
  });
});

test("a partner's user bills nobody, whatever the role holds", () => {
  const getViewAccess = (keys?: AccessKey[]) =>
    Boolean(keys?.includes("SubscriptionManagement:SubscriptionManagement"));
  const may = (logged_in_user_client_id: number) =>
    hasSubscriptionAccess(
      { application_id: 12, logged_in_user_client_id, getViewAccess },
      "edit",
      "subscription",
    );
  expect([may(1), may(1100)]).toEqual([true, false]);
});

test.each([
  ["is refused", { status: "failure", message: "Busy" }],
  ["ends too early", { status: "success", subscriptions: [], total_counts: 2 }],
])("an export whose second page %s gives no file", async (_, second) => {
  vi.mocked(getSubscriptionsList)
    .mockResolvedValueOnce({ status: "success", subscriptions: [stored], total_counts: 2 })
    .mockResolvedValueOnce(second);
  await expect(sheetOf(1, {}, [])).rejects.toThrow(/Busy|Not all/);
});

test.each([
  [
    "names prices when a trial without one comes first",
    [{ plan_type: "free" }, { price_per_thing: 5 }],
    true,
  ],
  ["has no column for prices that the platform keeps back", [{ plan_type: "paid" }], false],
] as const)("an export %s", async (_, rows, hasColumn) => {
  const pages = [[...rows], []];
  for (const subscriptions of pages) {
    vi.mocked(getSubscriptionsList).mockResolvedValueOnce({ status: "success", subscriptions });
  }
  const price = { dataIndex: "price_per_thing", pdf_title: "Price", valueOf: () => "" };
  expect((await sheetOf(1, {}, [price]))[0]).toEqual(hasColumn ? ["Price"] : []);
});

test("the subscriptions that end in some months, and their revenue, are those of all pages", async () => {
  const ending = (text: string, mrr: number) => ({ end_date: day(text), mrr });
  const pages = [[ending("2024-12-01", 5), ending("2025-01-01", 70)], [ending("2024-12-31", 7)], []];
  for (const subscriptions of pages) {
    vi.mocked(getSubscriptionsList).mockResolvedValueOnce({ status: "success", subscriptions });
  }
  const december = day("2024-12-15");
  const listing = await getEndingList(1, {}, [december, december]);
  expect(listing).toMatchObject({ total: 2, mrr: 12 });
  expect(pageOf(listing.rows, 2, 1)).toEqual([pages[1]![0]]);
});
