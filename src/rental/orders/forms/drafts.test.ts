import { noop } from "es-toolkit";
import { describe, expect, test, vi } from "vitest";
import type { RentalOrder } from "@/data/records";
import { saveOver } from "@/data/save-over";
import { readIsoTime, setUserZone } from "@/data/time";
import { nobody } from "../people";
import { vendorOfType } from "../rules";
import { assignmentOf, checkedAssignment } from "../steps/assignment";
import { offeredItems } from "./items";
import {
  agreedIn,
  checkedOrder,
  draftOf,
  type OrderDraft,
  validateFields,
  thingsProblem,
  withEndDay,
  withOrderType,
  withRide,
  withStartDay,
} from "./order-draft";
import {
  agreedIn as agreedInDrive,
  checkedTestDrive,
  type TestDriveDraft,
  testDriveDraftOf,
  withMobile,
  withTime,
} from "./test-drive-draft";

setUserZone("Asia/Kolkata");
const at = (time: string) => readIsoTime(`2026-${time}`);

const terms = {
  custom_order_id: "A/1",
  order_type: "closed",
  start_date: at("11-01T09:30:00"),
  end_date: at("12-10T23:59:59"),
  billing_cycle: "monthly",
  billing_structure: {
    one_time: 2000,
    fixed: 1000,
    variable: { consumption_limit: 56, consumption_price: 500, extra_consumption_rate: 12 },
  },
} as const;
const order: RentalOrder = {
  ...terms,
  order_id: 4,
  customer_id: 30,
  inventory_items: [{ id: 8, name: "Cable", quantity: 20, unit: "m" }],
  order_data: { thing_wise_breakup: [{ thing_id: 1 }, { thing_id: 2 }] },
};
const unchanged = { ...terms, things: [1, 2], inventory_items: [{ id: 8, quantity: 20 }] };

describe("an order by the day", () => {
  const offered = offeredItems([{ id: 8, name: "Cable", unit: "m", stock_in_hand: 5 }], order);
  const free = [1, 2, 5].map((id) => ({ id, name: `Genset ${id}` }));
  const setting = { isRentalStore: false, order, offered, free };
  const stored = draftOf(order, false);
  const checked = (change: Partial<OrderDraft>) => checkedOrder({ ...stored, ...change }, setting);

  test.each([
    ["could not be read", undefined],
    ["is below 0", [{ id: 8, name: "Cable", stock_in_hand: -3 }]],
  ])("goes back as it came, also when the stock %s", (_, stock) => {
    const other = { ...setting, offered: offeredItems(stock, order) };
    expect(checkedOrder(stored, other)).toEqual({ client_id: 30, body: unchanged });
  });

  test("an open one stays open, and needs no end and no items", () => {
    const open: RentalOrder = { ...order, order_type: "open", end_date: 0, inventory_items: [] };
    expect(checkedOrder(draftOf(open, false), { ...setting, order: open })).toEqual({
      client_id: 30,
      body: { ...unchanged, order_type: "open", end_date: 0, inventory_items: [] },
    });
  });

  test.each<[Partial<OrderDraft>, string]>([
    [{ end_date: undefined }, "Please select an end date"],
    [{ things: [] }, "Please select at least one thing"],
    [{ items: [{ id: 8, quantities: {} }] }, "Please enter quantity for selected items"],
    [{ items: [{ id: 8, quantities: { 8: 2.5 } }] }, "Whole numbers only"],
    [{ items: [{ id: 8, quantities: { 8: 26 } }] }, "Only 25 m of Cable available"],
    [{ ticked: { closed: {}, open: {} } }, "Please enter either fixed or variable price"],
    [{ amounts: { one_time: 0.9, fixed: 5 } }, "Whole amounts only"],
    [{ amounts: { one_time: 5, fixed: -5 } }, "Prices and limits cannot be negative"],
    [{ amounts: { one_time: 5 } }, "Please enter fixed value"],
    [{ amounts: { one_time: 5, fixed: 5, consumption_price: 5 } }, "Please enter consumption limit"],
    [
      { ticked: { closed: { variable: true }, open: {} }, amounts: { consumption_limit: 5 } },
      "Please enter consumption price",
    ],
    [{ billing_cycle: "one_time", amounts: { fixed: 5 } }, "Please enter one time price"],
    [
      { billing_cycle: "one_time", amounts: {}, ticked: { closed: {}, open: {} } },
      "Please enter one time price",
    ],
    // Beside the monthly one.
    [{ amounts: { fixed: 5 } }, "Please enter one time price"],
  ])("%j is not sent", (change, problem) => {
    expect(checked(change)).toEqual({ problem });
  });

  test("of a one-time order only its one price is sent, without its fraction", () => {
    const change = { billing_cycle: "one_time" } as const;
    expect(checked({ ...change, amounts: { one_time: 999.75, fixed: 7 } })).toMatchObject({
      body: { billing_structure: { one_time: 999, fixed: 0 } },
    });
  });

  test("a fraction that the platform has stored goes back, beside a price that has none", () => {
    const billing_structure = { ...terms.billing_structure, fixed: 999.5 };
    const edited = { ...order, billing_structure };
    const amounts = { ...draftOf(edited, false).amounts, one_time: 1500 };
    expect(checkedOrder({ ...draftOf(edited, false), amounts }, { ...setting, order: edited })).toMatchObject(
      { body: { billing_structure: { ...billing_structure, one_time: 1500 } } },
    );
  });

  test("another time or type empties the things of a new order", () => {
    const day = at("12-20T10:00:00");
    const changed = [
      withStartDay(stored, day),
      withStartDay(stored, undefined),
      withEndDay(stored, day),
      withRide(stored, { pickDay: day }),
      withOrderType(stored, "open"),
    ];
    expect(changed.map(({ things }) => things)).toEqual(changed.map(() => []));
    // The marked days, tapped once more.
    expect(withStartDay(stored, at("11-01T00:00:00"))).toEqual(stored);
    expect(withEndDay(stored, at("12-10T00:00:00"))).toEqual(stored);
  });

  test("other dates take no thing out of a stored order, and those that aren't free then are named", () => {
    const others = { ...setting, free: free.slice(1) };
    const problemOf = (draft: OrderDraft) => thingsProblem(draft, others);
    const longer = withEndDay(stored, at("12-20T10:00:00"), order);
    expect(longer.things).toBe(stored.things);
    expect(checkedOrder(longer, others)).toEqual({ problem: problemOf(longer) });
    expect(problemOf(longer)).toBe("Not available at the chosen time: #1");
    expect(thingsProblem(longer, { order })).toMatch(/not known yet/);
    const returned = { ...order, things: [{ id: 1, end_time: at("11-20T10:00:00") }] };
    vi.setSystemTime(at("11-21T10:00:00") * 1000);
    expect(thingsProblem(longer, { ...others, order: returned })).toBeUndefined();
    vi.useRealTimers();
    // At its own time the order has its things, and no others.
    expect(problemOf(withEndDay(longer, stored.end_date, order))).toBeUndefined();
    const added = { ...stored, things: [...stored.things, { id: 3, name: "Genset 3" }] };
    expect(problemOf(added)).toBe("Not available at the chosen time: Genset 3");
  });

  test("a new one goes from its first day's first second to its last day's last, with all that was chosen for it", () => {
    const days = withEndDay(
      withStartDay(draftOf(undefined, false), at("11-20T15:00:00")),
      at("12-19T15:00:00"),
    );
    const draft: OrderDraft = {
      ...days,
      customer_id: 30,
      things: [{ id: 5, name: "Genset 5", category_id: 18 }],
      items: [{ id: 8, quantities: { 8: 3 } }],
      billing_cycle: "monthly",
      ticked: { closed: { fixed: true }, open: {} },
      amounts: { fixed: 900 },
    };
    expect(checkedOrder(draft, { isRentalStore: false, offered, free })).toEqual({
      client_id: 30,
      body: {
        order_type: "closed",
        start_date: at("11-20T00:00:00"),
        end_date: at("12-19T23:59:59"),
        things: [5],
        inventory_items: [{ id: 8, quantity: 3 }],
        billing_cycle: "monthly",
        billing_structure: {
          one_time: 0,
          fixed: 900,
          variable: { consumption_limit: 0, consumption_price: 0, extra_consumption_rate: 0 },
        },
      },
    });
  });

  test("things that are billed by hours and by kWh go out together, unless there is a limit", () => {
    const things = [...stored.things, { id: 5, name: "Mixer", category_id: 78 }];
    expect(checked({ things })).toHaveProperty("problem", expect.stringMatching(/Mixer is billed by kWh/));
    const ticked = { ...stored.ticked, closed: { fixed: true } };
    expect(checked({ things, ticked })).toMatchObject({
      // What is no longer ticked isn't billed any more.
      body: {
        things: [1, 2, 5],
        billing_structure: {
          one_time: 0,
          fixed: 1000,
          variable: { consumption_limit: 0, consumption_price: 0, extra_consumption_rate: 0 },
        },
      },
    });
    // Of its own things an order tells one category, and only what is offered tells each one's.
    const mixed = { ...setting, free: free.map((one) => ({ ...one, category_id: one.id === 2 ? 78 : 18 })) };
    const problemOf = (change: Partial<OrderDraft>) => validateFields({ ...stored, ...change }, mixed);
    const amounts = { ...stored.amounts, consumption_limit: 60 };
    expect(problemOf({ amounts })).toMatch(/#2 is billed by kWh/);
    // What was agreed so may still be edited, but not get another unit.
    expect(problemOf({ custom_order_id: "A/2" })).toBeUndefined();
    expect(problemOf({ things: stored.things.toReversed() })).toMatch(/#1 is billed by Hrs/);
  });

  const unknown = "It is not known yet what the things are billed by";
  test.each<[string, number, number[], string?]>([
    ["an agreed limit stays", 56, [1, 2]],
    ["another limit for several waits", 60, [1, 2], unknown],
    ["the first alone keeps the limit", 56, [1]],
    ["the first alone takes another limit", 60, [1]],
    ["no other takes over the limit, whose unit may not be its own", 56, [2], unknown],
  ])("while nobody knows what each thing is billed by, %s", (_, limit, ids, problem) => {
    const things = stored.things.filter(({ id }) => ids.includes(id));
    const draft = { ...stored, things, amounts: { ...stored.amounts, consumption_limit: limit } };
    expect(validateFields(draft, { ...setting, free: undefined })).toBe(problem);
  });

  test("a billing cycle waits for dates that it suits", () => {
    const shorter = withEndDay(stored, at("11-20T10:00:00"), order);
    expect(checkedOrder(shorter, setting)).toEqual({ problem: "Please select a billing cycle" });
    expect(checkedOrder(withEndDay(shorter, stored.end_date, order), setting)).toEqual({
      client_id: 30,
      body: unchanged,
    });
  });

  test("another type of a new order needs its own prices", () => {
    const ticked = { ...draftOf(undefined, false).ticked, closed: stored.ticked.closed };
    const open: OrderDraft = { ...stored, order_type: "open", ticked };
    expect(validateFields(open, setting, 1)).toBeUndefined();
    expect(validateFields(open, setting)).toBe("Please enter either fixed or variable price");
  });

  test("an order keeps what was agreed when it becomes open, and its moments when their days are picked again", () => {
    const { billing_structure } = terms;
    expect(checked({ order_type: "open" })).toMatchObject({ body: { end_date: 0, billing_structure } });
    const moved = withEndDay(withStartDay(stored, at("11-03T10:00:00"), order), at("12-20T10:00:00"), order);
    expect(moved.start_date).toBe(at("11-03T00:00:00"));
    const back = withEndDay(withStartDay(moved, at("11-01T18:00:00"), order), at("12-10T10:00:00"), order);
    expect(checkedOrder(back, setting)).toEqual({ client_id: 30, body: unchanged });
  });

  test("what others have agreed meanwhile stays, and who changes it too is told first", async () => {
    const billing_structure = { ...terms.billing_structure, fixed: 1200 };
    const save = (changes: Partial<OrderDraft>) =>
      saveOver(
        {
          read: order,
          draft: { ...stored, ...changes },
          draftOf: (one: RentalOrder) => draftOf(one, false),
          ask: async () => ({ ...order, billing_structure }),
          together: (draft) => agreedIn(draft, vendorOfType("others", { vendor_id: 5 })),
        },
        async () => ({ status: "success" }),
        noop,
      );
    const renamed = { custom_order_id: "A/2", amounts: { fixed: 1200 } };
    expect(await save({ custom_order_id: "A/2" })).toMatchObject({ reply: { draft: renamed } });
    const message = expect.stringMatching(/Price\/month: 1200$/);
    expect(await save({ end_date: at("12-20T23:59:59") })).toMatchObject({ kind: "failed", message });
    // Without its fraction this would be the price as it was read.
    expect(await save({ amounts: { ...stored.amounts, fixed: 1000.4 } })).toMatchObject({ message });
  });

  test("the store's keeps its price with its hours, and otherwise goes at the present quote or not at all", () => {
    const ride = { ...order, assets: [{ group_id: 21 }] };
    const store = { ...setting, order: ride, isRentalStore: true, quote: { grand_total_bill: 283.2 } };
    const priceOf = (change: Partial<OrderDraft>) =>
      checkedOrder({ ...draftOf(ride, true), ...change }, store);
    expect(priceOf({})).toEqual({ client_id: 30, body: { ...unchanged, billing_cycle: "one_time" } });
    const quoted = { body: { billing_cycle: "one_time", billing_structure: { one_time: 283, fixed: 0 } } };
    expect(priceOf({ end_date: at("12-11T10:00:00") })).toMatchObject(quoted);
    expect(priceOf({ things: [{ id: 5, name: "Zip", group_id: 22 }] })).toMatchObject(quoted);
    const later = { ...draftOf(ride, true), end_date: at("12-11T10:00:00") };
    expect(checkedOrder(later, { ...store, quote: undefined })).toEqual({ problem: "Couldn't fetch price" });
  });

  test("a new ride is sent with its one bike, its items, its hours, what it was quoted at and whether it is paid", () => {
    const store = { isRentalStore: true, offered, free, quote: { grand_total_bill: 283.2 } };
    const hours = { start_date: at("11-20T10:00:00"), end_date: at("11-20T14:00:00") };
    const things = free.slice(0, 2);
    const items = [{ id: 8, quantities: { 8: 2 } }];
    const ride = {
      ...draftOf(undefined, true),
      ...hours,
      things,
      items,
      customer_id: 30,
      payment_received: false,
    };
    expect(checkedOrder(ride, store)).toEqual({
      client_id: 30,
      body: {
        ...hours,
        order_type: "closed",
        things: [2],
        inventory_items: [{ id: 8, quantity: 2 }],
        billing_cycle: "one_time",
        billing_structure: {
          one_time: 283,
          fixed: 0,
          variable: { consumption_limit: 0, consumption_price: 0, extra_consumption_rate: 0 },
        },
        payment_received: false,
      },
    });
    expect(checkedOrder({ ...ride, payment_received: true }, store)).toMatchObject({
      body: { payment_received: true },
    });
  });

  test("an assignment needs a thing, and leaves the price alone", () => {
    const assignment = { ...assignmentOf(order), custom_order_id: " ", things: stored.things };
    const { billing_cycle: _cycle, billing_structure: _prices, ...body } = unchanged;
    expect(checkedAssignment(assignment, order, offered)).toEqual({ client_id: 30, body });
    expect(checkedAssignment({ ...assignment, things: [] }, order, offered)).toHaveProperty("problem");
  });
});

describe("a test drive", () => {
  const people = {
    ...nobody,
    // The first one is archived.
    customerOptions: [29, 30].map((value) => ({ value, label: `Customer ${value}`, isActive: value === 30 })),
    customerMobileMap: { 29: "+91 98765 43210", 30: "+91 98765 43210" },
    salesExecutiveList: { 70: "Asha", 71: "Sunil, who was deactivated" },
    assignableList: { 70: "Asha" },
  };
  const settingOf = (role_type: number, edited?: RentalOrder) => ({
    vendor: vendorOfType("test_drive_v2", { vendor_id: 5, role_type }),
    people,
    order: edited,
  });
  const location = { address: "Pune", lat: 18.5, long: 73.8 };
  const drive: RentalOrder = {
    ...order,
    purpose: "test_drive",
    rent_status: "approval_pending",
    created_by: 70,
    location,
    assets: [1, 2].map((thing_id) => ({ thing_id, group_id: 21 })),
  };
  const fresh = withTime({ ...testDriveDraftOf(), day: terms.start_date, group_id: 21 }, terms.start_date);
  const typed = (number: string, draft = fresh) => withMobile(draft, number, people);

  test("goes back as it came; who may approves it, and gives it to the one who entered it", () => {
    const body = { ...unchanged, order_purpose: "test_drive", location, assigned_to: 0 };
    const saved = (role: number, edited = drive) =>
      checkedTestDrive(testDriveDraftOf(edited), settingOf(role, edited));
    expect(saved(7)).toEqual({ client_id: 30, body });
    expect(saved(1)).toEqual({
      client_id: 30,
      body: { ...body, assigned_to: 70, rental_status: "customer_approved" },
    });
    expect(saved(1, { ...drive, created_by: 71 })).toMatchObject({ body: { assigned_to: 0 } });
    // Who empties the field gives it to nobody.
    const givenToNobody = { ...testDriveDraftOf(drive), assigned_to: 0 };
    expect(checkedTestDrive(givenToNobody, settingOf(1, drive))).toMatchObject({ body: { assigned_to: 0 } });
    // So does who gives it to another representative than the one who has it.
    const ofSunil = { ...drive, assigned_to: 71 };
    const givenToAsha = { ...testDriveDraftOf(ofSunil), assigned_to: 70 };
    expect(checkedTestDrive(givenToAsha, settingOf(1, ofSunil))).toMatchObject({ body: { assigned_to: 70 } });
    // An address that is emptied is sent so, or it would stay.
    const placed = { ...drive, location: { address: "Pune" } };
    const cleared = { ...testDriveDraftOf(placed), location: { address: "" } };
    expect(checkedTestDrive(cleared, settingOf(1, placed))).toMatchObject({
      body: { location: { address: "" } },
    });
    // A transfer to a point without an address stays with the representative who has it.
    const [order_purpose, point] = ["internal_transfer", { lat: 18.5, long: 73.8 }] as const;
    expect(saved(1, { ...drive, purpose: order_purpose, assigned_to: 71, location: point })).toMatchObject({
      client_id: 30,
      body: { order_purpose, assigned_to: 71, location: point },
    });
  });

  test.each<[string, Partial<TestDriveDraft>, RentalOrder | undefined, string]>([
    [
      "a number with a digit missing",
      { newCustomer: { mobile_no: "919000000", name: "Ravi" } },
      undefined,
      "Enter valid mobile no",
    ],
    [
      "a new customer without a number",
      { newCustomer: { mobile_no: "", name: "Ravi" } },
      undefined,
      "Please enter mobile no",
    ],
    [
      "a drive under way without its car",
      { things: {} },
      { ...drive, rent_status: "ongoing" },
      "Please select an asset: this drive is under way",
    ],
    ["a drive without a day", { day: undefined }, drive, "Please select a start date"],
  ])("%s is not sent", (_, change, edited, problem) => {
    const draft = edited ? testDriveDraftOf(edited) : fresh;
    expect(checkedTestDrive({ ...draft, ...change }, settingOf(1, edited))).toEqual({ problem });
  });

  test("a day needs its time, and the end moves along", () => {
    const day = { ...testDriveDraftOf(drive), day: at("11-03T00:00:00") };
    expect(checkedTestDrive(day, settingOf(7, drive))).toEqual({ problem: "Please select a start time" });
    expect(checkedTestDrive(withTime(day, at("01-01T09:30:40")), settingOf(7, drive))).toMatchObject({
      body: { start_date: at("11-03T09:30:00"), end_date: at("12-12T23:59:59") },
    });
  });

  test("whoever gives a drive another time is told first that a colleague has given it another car", async () => {
    const save = (draft: TestDriveDraft) =>
      saveOver(
        {
          read: drive,
          draft,
          draftOf: (one: RentalOrder) => testDriveDraftOf(one),
          ask: async () => ({ ...drive, assets: [{ thing_id: 3, thing_name: "Car 3", group_id: 21 }] }),
          together: agreedInDrive,
        },
        async () => ({ status: "success" }),
        noop,
      );
    const stored = testDriveDraftOf(drive);
    expect(await save(withTime(stored, at("11-01T15:00:00")))).toMatchObject({
      kind: "failed",
      message: expect.stringMatching(/Asset: Car 3$/),
    });
    expect(await save({ ...stored, notes: "Calls back" })).toMatchObject({
      reply: { draft: { notes: "Calls back", things: { 21: [{ id: 3 }] } } },
    });
  });

  test.each(["98765 43210", "+91 98765 43210"])("who is stored with %s is known by the number", (stored) => {
    const customerMobileMap = { 29: stored, 30: stored };
    expect(withMobile(fresh, "919876543210", { ...people, customerMobileMap })).toMatchObject({
      customer_id: 30,
      newCustomer: undefined,
    });
  });

  test("a new customer comes with the order, unless it has become a transfer", () => {
    const draft = typed("919000000001");
    expect(checkedTestDrive(draft, settingOf(7))).toEqual({ problem: "Please enter customer" });
    const named = { ...draft, newCustomer: { ...draft.newCustomer!, name: "Ravi " } };
    expect(checkedTestDrive(named, settingOf(7))).toMatchObject({
      client_id: "undefined",
      body: {
        customer_name: "Ravi",
        mobile_no: "+919000000001",
        thing_groups: [21],
        things: [],
        location: undefined,
      },
    });
    // Another number is about to be typed.
    expect(typed("", named).newCustomer).toEqual({ mobile_no: "", name: "Ravi " });
    expect(typed("", draft).newCustomer).toBeUndefined();
    const transfer = checkedTestDrive({ ...named, order_purpose: "internal_transfer" }, settingOf(7));
    expect(transfer).toMatchObject({ client_id: 5 });
    expect(transfer).not.toHaveProperty("body.mobile_no");
  });
});
