import { omit } from "es-toolkit";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { AccessKey } from "@/data/access";
import {
  editSubscription,
  editSubscriptionTemplate,
  getSubscriptionDetails,
  getSubscriptionsList,
  getSubscriptionTemplates,
} from "@/data/endpoints/subscriptions";
import type { Subscription, SubscriptionTemplate } from "@/data/records";
import { now, setCustomerZone, setUserZone } from "@/data/time";
import { withChoice } from "@/kit/filters/panel";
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
  withLateTemplate,
  withOwner,
  withType,
} from "./draft";
import { filterItemsOf, getListQuery } from "./filters";
import { getEndingList, getPaid, getTemplateList, pageOf, saveSubscriptionField, sheetOf } from "./list";
import { fieldsOf, type Row } from "./fields";
import { getSubscriptionEndLabel } from "./texts";

vi.mock("@/data/endpoints/subscriptions");
beforeEach(() => {
  setUserZone("UTC");
  setCustomerZone();
});
afterEach(() => {
  vi.resetAllMocks();
  vi.useRealTimers();
});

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
  // A trial's form shows no price: what was typed before doesn't count.
  const trial: Draft = { ...draftOf(stored), plan_type: "free", fixed_price: 5, billing_cycle_number: 9 };
  expect(recordOf(trial, "subscription", stored)).toStrictEqual({ ...record, plan_type: "free" });
});

const forGenerators: SubscriptionTemplate = {
  vendor_id: 1100,
  thing_type: 18,
  billing_freq: "annual",
  fixed_price: 2400,
  no_of_billing_cycle: 0,
  preferred_dates: [],
};
const forTanks: SubscriptionTemplate = {
  vendor_id: 1100,
  basis: "thing",
  thing_type: 45,
  billing_freq: "quarterly",
  fixed_price: 450,
  no_of_billing_cycle: 4,
  preferred_dates: [10],
};
/** The first two are what another partner has agreed on, and the price of devices whose type has the same number. */
const templates = [
  { ...forTanks, vendor_id: 1102, fixed_price: 9 },
  { ...forTanks, basis: "device", fixed_price: 8 },
  forGenerators,
  forTanks,
];

/** A form in which one thing after the other is typed, and types (numbers) and bases (texts) are picked. */
const filledIn = (first: Draft, ...steps: (Draft | string | number)[]) =>
  steps.reduce<Draft>((draft, step) => {
    if (typeof step === "string") return withBasis(draft, step, first);
    return typeof step === "number" ? withType(draft, step, first, templates) : { ...draft, ...step };
  }, first);

test("whoever picks a type gets the owner's template as a whole, and without one what stood there", () => {
  const first = { owner_id: 1100 };
  const sent = (...steps: Parameters<typeof filledIn>[1][]) =>
    recordOf(filledIn(first, ...steps), "subscription");
  const tanks = { ...omit(forTanks, ["vendor_id"]), plan_type: "paid", no_preferred_dates: 1 };
  expect(sent(18, { billing_freq: "monthly" }, 45)).toMatchObject(tanks);
  expect(sent(45, { fixed_price: 2300, preferred_dates: [1] }, 45)).toMatchObject(tanks);
  expect(sent(45, 18)).toMatchObject({ fixed_price: 2400, billing_freq: "annual", no_of_billing_cycle: 0 });
  expect(sent(45, 77)).toMatchObject({ ...tanks, thing_type: 77 });
  expect(sent(45, { owner_id: 1102 })).toMatchObject(tanks);
});

test("a price or currency that the chosen template doesn't name is no other template's", () => {
  const perThing = {
    vendor_id: 1100,
    thing_type: 67,
    price_per_thing: 2400,
    currency: "usd",
    max_things: 24,
  };
  const priced = withType({ owner_id: 1100 }, 67, {}, [perThing]);
  const record = recordOf(withType(priced, 45, {}, templates), "subscription");
  expect(record).toMatchObject({ price_per_thing: 0, fixed_price: 450, max_things: 24 });
  expect(record).not.toHaveProperty("currency");
});

test("a type comes back with its basis only while the form has its terms", () => {
  const first = { owner_id: 1100, basis: "thing" };
  expect(filledIn(first, 18, "device", "thing")).toMatchObject({ thing_type: 18, fixed_price: 2400 });
  expect(filledIn(first, 18, "device", 2, "thing").thing_type).toBeUndefined();
});

test.each<[string, (Draft | string | number)[]]>([
  ["another type", [45, 18]],
  ["other terms, too", [{ fixed_price: 480 }, 45, { billing_freq: "monthly" }, 18]],
  ["devices", ["device", 45, "thing"]],
])("a stored subscription: %s, tried and taken back, changes nothing", (_, steps) => {
  const first = draftOf(stored);
  const back = filledIn(first, { max_things: 7 }, ...steps);
  expect(recordOf(back, "subscription", stored)).toEqual(recordOf(first, "subscription", stored));
});

test.each<[string, Draft, Draft]>([
  ["fill the terms", { plan_type: "paid" }, { fixed_price: 450, billing_freq: "quarterly" }],
  ["leave typed ones", { fixed_price: 2300 }, { fixed_price: 2300, billing_freq: "annual" }],
])("templates that come after the type was picked %s", (_, typed, terms) => {
  const first: Draft = { billing_freq: "annual" };
  const draft = { ...first, owner_id: 1100, basis: "thing", thing_type: 45, ...typed };
  expect(withLateTemplate(draft, first, templates)).toMatchObject(terms);
});

test("another owner pays for itself, without the former one's currency or the tick about its trials", () => {
  const draft = withOwner({ owner_id: 1100, currency: "usd", convert_thing_to_paid: true }, 1102, []);
  const record = recordOf(draft, "subscription");
  expect(record).toMatchObject({ owner_id: 1102, end_customer_id: 1102 });
  expect(record).not.toHaveProperty("currency");
  expect(record).not.toHaveProperty("convert_thing_to_paid");
  // Whom a partner pays for is chosen anew.
  const partners = [{ id: 1102, name: "Hire", is_vendor: 1 }];
  const ofPartner = recordOf(withOwner(draftOf(stored), 1102, partners), "subscription");
  expect(ofPartner).toMatchObject({ owner_id: 1102 });
  expect(ofPartner).not.toHaveProperty("end_customer_id");
});

test("a partner's template fills the terms, with its preferred days but neither its id nor when it begins", () => {
  const terms = { thing_type: 18, no_of_billing_cycle: 0, preferred_dates: [10], no_preferred_dates: 1 };
  const untouched = { ...terms, id: 3, vendor_id: 1100 };
  expect(recordOf(draftOf(untouched), "template", untouched)).toEqual(untouched);
  const first = conversionOf({ owner_id: 1100, thing_type: 18, start_date: now() });
  // Templates were once stored with such words about a beginning.
  const worded = [{ ...untouched, is_past_entry: false }];
  const record = recordOf(withType(first, 18, first, worded), "subscription");
  expect(record).toMatchObject({ ...terms, plan_type: "paid", is_past_entry: true });
  expect(record).not.toHaveProperty("id");
});

test("the platform is told whether a subscription began before today, also when its first day is corrected", () => {
  vi.setSystemTime(Date.parse("2026-03-10T12:00Z"));
  const [today, yesterday, january] = ["2026-03-10", "2026-03-09", "2026-01-05"].map(day);
  const isPast = (start_date?: number, before?: Subscription) =>
    recordOf({ ...(before ? draftOf(before) : {}), start_date }, "subscription", before).is_past_entry;
  expect([isPast(today), isPast(yesterday), isPast()]).toEqual([false, true, false]);
  const begun = { ...stored, start_date: january, is_past_entry: true };
  expect([isPast(today, begun), isPast(yesterday, begun)]).toEqual([false, true]);
  // One that was added on its first day stays what it was.
  expect(isPast(january, { ...begun, is_past_entry: false })).toBe(false);
});

test("a partner's trial isn't paid for already because something else is", async () => {
  const paid: Subscription = { ...stored, status: "active" };
  vi.mocked(getSubscriptionsList).mockResolvedValue({ status: "success", subscriptions: [paid] });
  expect(await getPaid(1, { owner_id: 1100, thing_type: 18 })).toBeUndefined();
  expect(await getPaid(1, { owner_id: 1100, thing_type: 18, end_customer_id: 3001 })).toEqual(paid);
  const itself = { ...paid, end_customer_id: 1100 };
  vi.mocked(getSubscriptionsList).mockResolvedValue({ status: "success", subscriptions: [itself] });
  expect(await getPaid(1, { owner_id: 1100, thing_type: 18 })).toEqual(itself);
  // Nor is one that has ended, or one that counts devices.
  const others: Subscription[] = [
    { ...itself, status: "expired" },
    { ...itself, basis: "device" },
  ];
  vi.mocked(getSubscriptionsList).mockResolvedValue({ status: "success", subscriptions: others });
  expect(await getPaid(1, { owner_id: 1100, thing_type: 18 })).toBeUndefined();
  const query = { owner_id: 1100, thing_type: 18, plan_type: "paid", page_no: 1, results_per_page: 500 };
  expect(vi.mocked(getSubscriptionsList).mock.lastCall).toEqual([1, query]);
});

test("a save that hung while it read doesn't undo a later one", async () => {
  const reply = { status: "success", subscription: stored };
  let answer = (_: typeof reply) => {};
  vi.mocked(getSubscriptionDetails)
    .mockReturnValueOnce(new Promise<typeof reply>((resolve) => (answer = resolve)))
    .mockResolvedValue(reply);
  vi.mocked(editSubscription).mockResolvedValue({ status: "success" });
  const save = (buffer_period: number) =>
    saveSubscriptionField("subscription", 1, stored as Row, { buffer_period });
  const hanging = save(41);
  await save(42);
  answer(reply);
  await expect(hanging).rejects.toThrow("Nothing was saved");
  expect(vi.mocked(editSubscription).mock.calls.map(([, record]) => record.buffer_period)).toEqual([42]);
  // It is stored under who pays, which isn't who has the things.
  const ids = { owner_id: 1100, subscription_id: 7 };
  expect(vi.mocked(getSubscriptionDetails).mock.lastCall).toEqual([ids]);
  expect(vi.mocked(editSubscription).mock.lastCall![0]).toEqual(ids);
});

const invalidDay = "Please enter valid day between 1 and 28";
const invalidCount = "Invalid Number of Billing Cycles (Please enter a value greater than 0)";
const textsOf = (draft: Draft, first: Draft) => Object.values(problemsOf(draft, "subscription", first));

test("a subscription that was stored without its number of billing cycles isn't billed forever", () => {
  const first = draftOf({ ...stored, no_of_billing_cycle: null as never });
  expect(textsOf(first, first)).toEqual([invalidCount]);
});

test("preferred days can be asked for where none are stored", () => {
  const draft = { ...draftOf({ ...stored, preferred_dates: null as never }), no_preferred_dates: 1 };
  expect(textsOf(draft, draft)).toEqual([invalidDay]);
});

test.each<[Draft, string[]]>([
  [{ preferred_dates: [5, 5] }, ["Please enter different days"]],
  [{ preferred_dates: [0, 29] }, [invalidDay, invalidDay]],
  [{ preferred_dates: [5] }, [invalidDay]],
  [{ preferred_dates: [7, 99], no_preferred_dates: 1 }, []],
  [{ billing_cycle_number: undefined }, [invalidCount]],
  [{ billing_cycle_number: undefined, plan_type: "free" }, []],
  [{ billing_freq: "monthly" }, []],
  [
    { billing_freq: "monthly", start_date: day("2024-02-01") },
    ["Please select a start date that is less than one billing period ago"],
  ],
])("%j is answered with %j", (change, problems) => {
  expect(textsOf({ ...draftOf(stored), ...change }, draftOf(stored))).toEqual(problems);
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
  ["quarterly", "2023-12-15", "2023-12-16"],
  ["half_yearly", "2023-09-15", "2023-09-16"],
  ["annual", "2023-03-15", "2023-03-16"],
])(
  "on 15 March 2024, a subscription with %s bills can't start on %s, but a day later",
  (billing_freq, tooEarly, earliest) => {
    const today = day("2024-03-15") + 3600;
    expect(isStartDateDisabled(billing_freq, day(tooEarly), today)).toBe(true);
    expect(isStartDateDisabled(billing_freq, day(earliest), today)).toBe(false);
  },
);

test.each([
  [{ start_date: "=_86400" }, { start_date: "between_86400,172799" }],
  [{ start_date: ">_86400" }, { start_date: ">_172799" }],
  [
    { start_date: "<_86400", last_billed: "=_86400" },
    { start_date: "<_86400", last_billed: "between_86400,172799" },
  ],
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

test.each([
  ["Next_7_Days", "2026-12-17"],
  ["Next_30_Days", "2027-01-09"],
  ["Next_90_Days", "2027-03-10"],
])("what is due within the %s is due from today to the end of %s", (range, last) => {
  vi.setSystemTime(Date.parse("2026-12-10T12:00Z"));
  const upto = day(last) + 86_399;
  expect(getListQuery({ status: "due_within", range })).toEqual({
    status: "due_within",
    range: `${day("2026-12-10")},${upto}`,
  });
});

test.each<[Subscription, string]>([
  [
    { plan_type: "free", free_trial_extensions: [1, 2, 3], end_date: 86_400 },
    "3rd Extension Ending On 02 Jan 1970",
  ],
  [{ plan_type: "free", status: "expired" }, "Ending On NA"],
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

test("the right to change templates allows nothing else", () => {
  const getViewAccess = (keys?: AccessKey[]) =>
    Boolean(keys?.includes("SubscriptionTemplateManagement:Edit"));
  const staff = { application_id: 12, logged_in_user_client_id: 1, getViewAccess };
  const rights = (["template", "subscription"] as const).flatMap((tab) =>
    (["view", "add", "edit"] as const).flatMap((action) =>
      hasSubscriptionAccess(staff, action, tab) ? `${action} ${tab}` : [],
    ),
  );
  expect(rights).toEqual(["edit template"]);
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
    [
      { id: 1, plan_type: "free" },
      { id: 2, price_per_thing: 5 },
    ],
    true,
  ],
  ["has no column for prices that the platform keeps back", [{ id: 1, plan_type: "paid" }], false],
] as const)("an export %s", async (_, rows, hasColumn) => {
  const pages = [[...rows], []];
  for (const subscriptions of pages) {
    vi.mocked(getSubscriptionsList).mockResolvedValueOnce({ status: "success", subscriptions });
  }
  const price = { dataIndex: "price_per_thing", pdf_title: "Price", valueOf: () => "" };
  expect((await sheetOf(1, {}, [price]))[0]).toEqual(hasColumn ? ["Price"] : []);
});

test("the subscriptions that end in some months, and their revenue, are those of all pages, each once", async () => {
  const ending = (id: number, text: string, mrr: number) => ({ id, end_date: day(text), mrr });
  const pushedOn = ending(2, "2024-12-01", 5);
  // A trial brings nothing.
  const trial = { id: 4, end_date: day("2024-12-20"), plan_type: "free" as const };
  const pages = [[ending(1, "2025-01-01", 70), pushedOn], [ending(3, "2024-12-31", 7), pushedOn, trial], []];
  for (const subscriptions of pages) {
    vi.mocked(getSubscriptionsList).mockResolvedValueOnce({ status: "success", subscriptions });
  }
  const december = day("2024-12-15");
  const chosen = { owner_id: "1100", thing_type: "18", status: "active", order_key: "mrr", order_by: "ASC" };
  const listing = await getEndingList(1, chosen, [december, december]);
  // What else is chosen narrows them, too.
  expect(vi.mocked(getSubscriptionsList).mock.calls).toEqual(
    [1, 2, 3].map((page_no) => [1, { page_no, results_per_page: 500, ...chosen }]),
  );
  expect(listing).toMatchObject({ total: 3, mrr: 12 });
  expect(pageOf(listing.rows, 2, 1)).toEqual([pages[1]![0]]);
});

test("templates of a second page are listed and can be edited, too", async () => {
  const all = Array.from({ length: 501 }, (_, place) => ({
    id: place + 1,
    vendor_id: 1100,
    thing_type: place,
    buffer_period: 5,
  }));
  vi.mocked(getSubscriptionTemplates).mockImplementation(async (_, { page_no, results_per_page }) => {
    const end = Number(page_no) * Number(results_per_page);
    return { status: "success", templates: all.slice(end - Number(results_per_page), end) };
  });
  vi.mocked(editSubscriptionTemplate).mockResolvedValue({ status: "success" });
  const { rows, total } = await getTemplateList(1);
  expect(total).toBe(501);
  await saveSubscriptionField("template", 1, rows.at(-1)!, { buffer_period: 9 });
  expect(vi.mocked(editSubscriptionTemplate).mock.lastCall).toEqual([
    { vendor_id: 1100, thing_type: 500 },
    { ...all[500], buffer_period: 9 },
  ]);
});

test("a subscription, a trial and a template each have their figures in their columns", () => {
  const catalogue = {
    customer_list: [],
    customer_names: new Map([
      [1100, "Northfield"],
      [3001, "Mill"],
    ]),
    thing_types: [{ id: 18, name: "DG Set" }],
    device_types: [{ id: 18, name: "Gateway" }],
  };
  const symbols: Record<string, string> = { inr: "₹", usd: "$" };
  const told = (tab: "subscription" | "template", row: Partial<Row>) =>
    fieldsOf(tab, catalogue, (key) => symbols[String(key)] as never).map(
      ({ pdf_title, valueOf }) => `${pdf_title}: ${valueOf({ id: 7, ...row })}`,
    );
  const terms = {
    thing_type: 18,
    billing_freq: "half_yearly",
    fixed_price: 150_000,
    price_per_thing: 2400,
    currency: "usd",
    buffer_period: 5,
  } as const;
  const paid = {
    ...terms,
    owner_id: 1100,
    end_customer_id: 3001,
    status: "overdue",
    plan_type: "paid",
    things_no: 12,
    max_things: 10,
    mrr: 12_500,
    start_date: day("2026-01-05"),
    last_billed: day("2026-07-05"),
    renew_time: day("2027-01-05"),
    end_date: day("2027-01-04"),
    expire_remaining_day: 49,
  } as const;
  const prices = ["Billing Frequency: Half Yearly", "Fixed Price: $ 1,50,000.00"];
  const dates = [
    "MRR: ₹ 12,500.00",
    "Start Date: 05 Jan 2026",
    "Last Billed: 05 Jul 2026",
    "Renewal: 05 Jan 2027",
    "Days Left: 49",
    "Buffer Period (Days): 5",
  ];
  expect(told("subscription", paid)).toEqual([
    "Owner: Northfield",
    "End Customer: Mill",
    "Thing Type: DG Set",
    "Status: Overdue",
    "Billed Things: 10",
    "Unbilled Things: 2",
    ...prices,
    "Price Per Thing: $ 2,400.00",
    ...dates,
  ]);
  expect(told("subscription", { ...paid, plan_type: "free", basis: "device", max_things: 0 })).toEqual([
    "Owner: Northfield",
    "End Customer: Mill",
    "Thing Type: Gateway",
    "Status: Overdue",
    "Billed Things: 12",
    "Unbilled Things: 12",
    ...prices,
    "Price Per Thing: Free-Trial",
    ...dates,
  ]);
  // Nothing is a figure, too, and who has fewer things than are billed has none unbilled.
  const ending = { things_no: 8, mrr: 0, fixed_price: 0, expire_remaining_day: 0, buffer_period: 0 };
  expect(told("subscription", { ...paid, ...ending })).toEqual(
    expect.arrayContaining([
      "Billed Things: 10",
      "Unbilled Things: 0",
      "Fixed Price: $ 0.00",
      "MRR: ₹ 0.00",
      "Days Left: 0",
      "Buffer Period (Days): 0",
    ]),
  );
  expect(told("template", { ...terms, vendor_id: 1100, no_of_billing_cycle: 0 })).toEqual([
    "Partner: Northfield",
    "Thing Type: DG Set",
    ...prices,
    "Price Per Thing: $ 2,400.00",
    "Billing Cycles: Forever",
    "Buffer Period (Days): 5",
  ]);
});

/** What the filters of the lists are made from. */
const filterSetting = {
  catalogue: {
    customer_list: [
      { id: 1100, name: "Northfield", is_vendor: 1 },
      { id: 3001, name: "Mill" },
    ],
    customer_names: new Map(),
    thing_types: [{ id: 18, name: "DG Set" }],
    device_types: [{ id: 2, name: "Gateway" }],
  },
  isOwner: true,
  isPhone: false,
};

test("each filter of the lists offers what it is named after", () => {
  const offered = (tab: "subscription" | "template", basis?: string) =>
    filterItemsOf(tab, { basis }, filterSetting).map(
      ({ url_name, label, optionData = [] }) =>
        `${url_name}, ${label}: ${optionData.map(({ title }) => title).join(", ")}`,
    );
  expect(offered("subscription", "device")).toEqual([
    "owner_id, Owner: Northfield, Mill",
    "end_customer_id, End Customer: Mill",
    "basis, Basis: Things, Devices",
    "thing_type, Thing Type: Gateway",
    "billing_freq, Billing Frequency: Monthly, Quarterly, Half Yearly, Annual",
    "status, Status: Active, Due, Cancelled, Expired, Overdue, Due Within",
    "range, Due Within: ",
    "plan_type, Plan Type: Free Trial, Paid",
    "start_date, Start Date: ",
    "last_billed, Last Billed: ",
  ]);
  expect(offered("template")).toEqual(["vendor_id, Partner: Northfield", "thing_type, Thing Type: DG Set"]);
});

test("a filter by due days stands beside the status Due Within alone, and another basis clears the type", () => {
  const chosen = { basis: "thing", thing_type: "18", status: "due_within", range: "Next_7_Days" };
  const items = filterItemsOf("subscription", chosen, filterSetting);
  const isHidden = (status: string) =>
    filterItemsOf("subscription", { status }, filterSetting).find(({ url_name }) => url_name === "range")!
      .hideField;
  expect([isHidden("due_within"), isHidden("due")]).toEqual([false, true]);
  const after = (name: string, value: string) => {
    const item = items.find(({ url_name }) => url_name === name)!;
    const left = withChoice(items, item, value).filter(({ selectValue }) => selectValue !== undefined);
    return Object.fromEntries(left.map(({ url_name, selectValue }) => [url_name, selectValue]));
  };
  expect(after("basis", "device")).toEqual({ basis: "device", status: "due_within", range: "Next_7_Days" });
  expect(after("status", "due")).toEqual({ basis: "thing", thing_type: 18, status: "due" });
});
