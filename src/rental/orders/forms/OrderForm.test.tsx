import {
  addOrder,
  at,
  closeDialog,
  DAYS,
  DRIVES,
  DRIVES_WITH_APPROVAL,
  entered,
  fixed,
  formOpens,
  isFormOpen,
  isOffered,
  notices,
  open,
  ORDERS,
  partner,
  partnerAbroad,
  pick,
  pricesWith,
  rental,
  ride,
  STORE,
  save,
} from "../fake-orders";
import { column, pressAdd } from "../../fake-list";
import { act, fireEvent, screen, waitFor } from "@testing-library/react";
import { range } from "es-toolkit";
import { expect, test, vi } from "vitest";
import type { RentalOrder } from "@/data/records";
import { setUserZone } from "@/data/time";
import { choose, isDialogOpen, press, textsOf, type } from "@/kit/fake-user";

test.each([
  [
    "rental",
    DAYS,
    ["Select a customer", "Select dates first", "Please select an item...", "Select a billing cycle"],
    ["Close order"],
    ["a customer", "a start date", "an end date", "a billing cycle"],
  ],
  [
    "ride",
    STORE,
    ["Select a customer", "Select dates first", "Please select an item..."],
    ["Payment received"],
    ["a customer", "a start date"],
  ],
  [
    "test drive",
    DRIVES,
    [
      ...["Test Drive", "+91", "Select a customer", "Select Sales Representative"],
      ...["Select Product", "Select product first"],
    ],
    [],
    ["a customer", "a start date", "a product"],
  ],
  [
    // Its car and its representative are chosen with the approval.
    "test drive that waits for its approval",
    DRIVES_WITH_APPROVAL,
    ["Test Drive", "+91", "Select a customer", "Select Product"],
    [],
    ["a customer", "a start date", "a product"],
  ],
])("a new %s begins empty, and says what it still needs", async (_, vendor_id, fields, ticked, missing) => {
  const page = await open(vendor_id, ORDERS, rental, partner);
  await addOrder();
  expect(entered()).toEqual(fields);
  expect(textsOf(":is(.ant-radio-wrapper-checked, .ant-checkbox-wrapper-checked)")).toEqual(ticked);
  await save();
  expect(textsOf("[role=dialog] :is(.ant-form-item-explain-error, .form-problem)")).toEqual(
    missing.map((what) => `Please select ${what}`),
  );
  expect(page.taken()).toEqual([]);
});

test.each([
  ["rental", DAYS, "The customers", "Customer *"],
  ["test drive", DRIVES, "Customers or users", "Customer Name *"],
])("a new %s without its customers says why, until another try", async (_, vendor_id, missing, field) => {
  const refusal = { status: "failure", message: "No customers now." };
  await open(vendor_id, ORDERS, rental, { ...partner, "customers/list": refusal });
  await pressAdd();
  await waitFor(() => expect(textsOf("[role=dialog] [role=alert]")).toHaveLength(1));
  expect(textsOf("[role=dialog] [role=alert]")).toEqual([
    `${missing} could not be loaded. No customers now.Try again`,
  ]);
  const customers = ["Mill", "Quarry"].map((name, at) => ({ id: 30 + at, name, status: "active" }));
  Object.assign(refusal, { status: "success", customers });
  await press("Try again");
  await formOpens();
  // Whoever has many of them types a part of the name.
  type(field, "QUA");
  expect(textsOf(".ant-select-item-option")).toEqual(["Quarry"]);
  await choose(field, "Quarry");
  expect(entered()).toContain("Quarry");
});

test.each([
  ["desk", 1440, [], 18, "Runhour", "Hrs"],
  ["phone, step by step,", 390, ["Continue", "Continue"], 78, "Energy", "kWh"],
])(
  "on a %s an open rental is sent without an end, with its prices and a machine that is free from its start on",
  async (_, width, steps, category_id, measure, unit) => {
    vi.stubGlobal("innerWidth", width);
    const start_date = at("11-18T00:00");
    const things = [{ id: 8, name: "Genset 8", category_id }];
    const page = await open(DAYS, ORDERS, rental, {
      ...partner,
      "customers/list": { customers: [{ id: 30, name: "Mill", status: "active" }] },
      [`available?from_time=${start_date}&customer_id=30`]: { things },
    });
    await addOrder();
    await choose("Customer *", "Mill");
    await press("Open order");
    await pick("Start Date *", "2026-11-18");
    await choose("Add Things *", "Genset 8");
    for (const step of steps) await press(step);
    await choose("Billing Cycle *", "Monthly");
    await press("Fixed");
    type("Price/month", "900");
    await press("Variable");
    type(`${measure} limit/thing/month`, "60");
    expect(textsOf(".order-price .ant-input-number-suffix")).toEqual([unit]);
    type("Price/thing/month", "5000");
    type(`Price/extra ${measure.toLowerCase()}/thing`, "100");
    const asked = page.asked.length;
    await save();
    // The list has it now.
    expect(page.asked.length).toBeGreaterThan(asked);
    expect(page.taken()).toEqual([
      [
        "/vendors/1100/applications/16/clients/30/rental-orders/add",
        {
          order_type: "open",
          start_date,
          end_date: 0,
          things: [8],
          inventory_items: [],
          billing_cycle: "monthly",
          billing_structure: {
            one_time: 0,
            fixed: 900,
            variable: { consumption_limit: 60, consumption_price: 5000, extra_consumption_rate: 100 },
          },
        },
      ],
    ]);
  },
);

test("what is entered for a new rental stays while the list below it is renewed", async () => {
  vi.useFakeTimers({ now: at("11-17T10:00") * 1000, shouldAdvanceTime: true });
  const customers = [{ id: 30, name: "Mill", status: "active" }];
  const page = await open(DAYS, ORDERS, rental, { ...partner, "customers/list": { customers } });
  await addOrder();
  await choose("Customer *", "Mill");
  type("Order ID", "NPR/6");
  const asked = page.asked.length;
  await act(() => vi.advanceTimersByTimeAsync(60_000));
  expect(page.asked.length).toBeGreaterThan(asked);
  expect(entered()).toEqual([
    ...["Mill", "Select dates first", "Please select an item...", "Select a billing cycle"],
    "NPR/6",
  ]);
});

test("a rental is stored as its form shows it", async () => {
  const free = `from_time=${rental.start_date}&upto_time=${rental.end_date}&order_id=5&customer_id=30`;
  const page = await open(DAYS, `${ORDERS}/5/edit`, rental, {
    ...partner,
    // At its own time an order keeps its machines, whether they are offered or not.
    [`/vendors/1100/applications/16/rental-assets/available?${free}`]: {
      things: [{ id: 8, name: "Genset 8", category_id: 18 }],
    },
    "/customers/1100/inventories/list": {
      data: [
        { id: 1, name: "Cable", unit: "m", stock_in_hand: 5 },
        { id: 2, name: "Ramp", stock_in_hand: 3 },
      ],
    },
  });
  page.after("5/edit", { custom_order_id: "NPR/5B" });
  await formOpens();
  expect(entered()).toEqual([
    ...["Mill", "Genset 7Genset 9", "Cable", "Weekly"],
    ...["NPR/5", "02-11-2026", "29-11-2026", "20", "1000"],
  ]);
  expect(fixed()).toEqual(["Customer *"]);
  // It can't begin after its end.
  await pick("Start Date *");
  expect(["29", "30"].map((day) => isOffered(`2026-11-${day}`))).toEqual([true, false]);
  type("Order ID", "NPR/5B");
  await choose("Add Things *", "Genset 8");
  type("Quantity 1", "25");
  type("Price/week", "1200.6");
  screen.getByText("Saved as 1200");
  expect(textsOf(".order-estimate > :not(button)")).toEqual([
    "Expected Bill ₹ 4800",
    "This is a rough estimate. The bill counts whole billing cycles, the fixed price for each thing, and use beyond the limit.",
  ]);
  await press("Save changes");
  expect(page.taken()).toEqual([
    [
      "/vendors/1100/applications/16/clients/30/rental-orders/5/edit",
      {
        custom_order_id: "NPR/5B",
        order_type: "closed",
        start_date: rental.start_date,
        end_date: rental.end_date,
        things: [7, 9, 8],
        inventory_items: [{ id: 1, quantity: 25 }],
        billing_cycle: "weekly",
        billing_structure: pricesWith({ fixed: 1200 }),
      },
    ],
  ]);
  // What lies below it is the list, which has it so.
  expect(isFormOpen()).toBe(false);
  expect(column("Order ID")).toEqual(["NPR/5B"]);
});

test("the form of an open rental takes no end date, says that its estimate is the one-time price alone, and keeps its machines", async () => {
  const endless: RentalOrder = {
    ...rental,
    order_type: "open",
    end_date: 0,
    billing_structure: { one_time: 300, fixed: 1000 },
  };
  await open(DAYS, `${ORDERS}/5/edit`, endless, partner);
  await formOpens();
  expect(textsOf(".ant-radio-wrapper-checked, .order-price .ant-checkbox-wrapper-checked")).toEqual([
    "Open order",
    "One time",
    "Fixed",
  ]);
  expect(fixed()).toEqual(["Customer *", "End Date"]);
  expect(textsOf(".order-estimate > :not(button)")).toEqual([
    "Expected Bill ₹ 300",
    "This is the one-time price alone. The bill adds the prices of each billing cycle.",
  ]);
  // Another day or type takes no machine out of it.
  await pick("Start Date *", "2026-11-04");
  expect(entered()).toEqual(expect.arrayContaining(["Genset 7Genset 9", "04-11-2026"]));
  await press("Close order");
  // Its machines can be chosen again once the end is known.
  expect(fixed()).toEqual(["Customer *", "Add Things *"]);
  expect(entered()).toContain("Genset 7Genset 9");
});

test("a rental that is made longer keeps its machines, also when it is billed once from now on", async () => {
  // Who works abroad picks the partner's days.
  setUserZone("Asia/Dubai");
  const things = [7, 9].map((id) => ({ id, name: `Genset ${id}`, category_id: 18 }));
  const end_date = at("12-07T00:00") - 1;
  const free = `available?from_time=${rental.start_date}&upto_time=${end_date}&order_id=5&customer_id=30`;
  const overdue = { ...rental, end_date: at("11-16T00:00") - 1 };
  const page = await open(DAYS, `${ORDERS}/5/edit`, overdue, { ...partner, [free]: { things } });
  await formOpens();
  const warning = "This day is over: saving closes the order.";
  screen.getByText(warning);
  await pick("End Date *");
  expect(["01", "02"].map((day) => isOffered(`2026-11-${day}`))).toEqual([false, true]);
  await pick("End Date *", "2026-12-06");
  expect(screen.queryByText(warning)).toBeNull();
  await choose("Billing Cycle *", "One Time");
  expect(textsOf(".order-price .ant-checkbox-wrapper")).toEqual(["One time"]);
  type("Price", "9000");
  await save();
  expect(page.taken().map(([, sent]) => sent)).toEqual([
    {
      custom_order_id: "NPR/5",
      order_type: "closed",
      start_date: rental.start_date,
      end_date,
      things: [7, 9],
      inventory_items: [{ id: 1, quantity: 20 }],
      billing_cycle: "one_time",
      billing_structure: { ...pricesWith({}), one_time: 9000 },
    },
  ]);
});

test("a rental is edited as colleagues have left it, and keeps what they change meanwhile", async () => {
  const page = await open(DAYS, `${ORDERS}?page=2&pageSize=25`, rental, partner);
  page.byOthers({ billing_structure: { fixed: 1500 } });
  await press("Actions of NPR/5");
  await press("Edit");
  await formOpens();
  expect(entered().at(-1)).toBe("1500");
  page.byOthers({ inventory_items: [] });
  type("Order ID", "NPR/5B");
  await save();
  expect(page.taken().map(([, sent]) => sent)).toMatchObject([
    { custom_order_id: "NPR/5B", inventory_items: [], billing_structure: { fixed: 1500 } },
  ]);
  // The list stays where it was.
  expect(page.asked.at(-1)).toBe("page_no=2&results_per_page=25");
});

test("whoever changes a price in an open form reads that a colleague has changed it, too, or has closed the order", async () => {
  const page = await open(DAYS, `${ORDERS}/5/edit`, rental, partner);
  await formOpens();
  const isTold = (why: string) => expect(notices()).toContainEqual(expect.stringContaining(why));
  page.byOthers({ billing_structure: { fixed: 1700 } });
  type("Price/week", "1600");
  await save();
  isTold("somebody else has changed this meanwhile. Price/week: 1700");
  expect(entered().at(-1)).toBe("1600");
  page.byOthers({ rent_status: "completed" });
  await save();
  isTold("This order can no longer be changed.");
  expect(page.taken()).toEqual([]);
});

test("a phone's form takes a rental in three steps, stays at one that lacks something, and sends all", async () => {
  vi.stubGlobal("innerWidth", 390);
  const page = await open(DAYS, `${ORDERS}/5/edit`, rental, {
    ...partnerAbroad,
    "inventories/list": { data: [{ id: 1, name: "Cable", unit: "m", stock_in_hand: 5 }] },
  });
  await formOpens();
  type("Order ID", "NPR/5B");
  await press("Continue");
  expect(entered()).toEqual(["Cable", "20"]);
  type("Quantity 1", "26");
  await press("Continue");
  screen.getByText("Only 25 m of Cable available");
  type("Quantity 1", "25");
  await press("Continue");
  expect(entered()).toEqual(["Weekly", "1000"]);
  expect(textsOf(".order-price .ant-input-number-prefix")).toEqual(["AED"]);
  await press("Previous");
  expect(entered()).toEqual(["Cable", "25"]);
  await press("Continue");
  type("Price/week", "");
  expect(textsOf(".order-estimate output")).toEqual(["-"]);
  type("Price/week", "1200");
  // For four weeks.
  expect(textsOf(".order-estimate output")).toEqual(["AED 4800"]);
  await save();
  expect(page.taken().map(([, sent]) => sent)).toMatchObject([
    {
      custom_order_id: "NPR/5B",
      inventory_items: [{ id: 1, quantity: 25 }],
      billing_structure: pricesWith({ fixed: 1200 }),
    },
  ]);
});

test("a form says which lists it lacks, and why", async () => {
  const refusal = (message: string) => ({ status: "failure", message });
  const stock = refusal("No stock now");
  await open(DAYS, `${ORDERS}/5/edit`, rental, {
    ...partnerAbroad,
    "rental-assets/available": refusal("No machines now"),
    "inventories/list": stock,
  });
  await formOpens();
  expect(textsOf("[role=dialog] [role=alert]")).toEqual([
    "The things could not be loaded. No machines nowTry again",
    "The items could not be loaded. No stock nowTry again",
  ]);
  // What was agreed is there all the same.
  expect(entered().slice(0, 3)).toEqual(["Mill", "Genset 7Genset 9", "Cable"]);
  await press("Bill Calculation Example");
  expect(textsOf(".bill-example strong")).toEqual(["AED 5000", "AED 4000", "AED 13080"]);
  await closeDialog();
  expect([isDialogOpen(), entered()[0]]).toEqual([false, "Mill"]);
  Object.assign(stock, { status: "success", data: [{ id: 1, name: "Cable", unit: "m", stock_in_hand: 5 }] });
  await press("Try again");
  screen.getByText("Stock available: 5 (+20 reserved)");
  await press("Close");
  expect(isFormOpen()).toBe(false);
});

test("an item that is taken out of a rental's form leaves the others there, and can be added again", async () => {
  const items = [1, 2, 3].map((id) => ({ id, name: `Item no. ${id}`, quantity: 10 + id }));
  const data = items.map(({ id, name }) => ({ id, name, stock_in_hand: 5 }));
  const page = await open(
    DAYS,
    `${ORDERS}/5/edit`,
    { ...rental, inventory_items: items },
    { ...partner, "inventories/list": { data } },
  );
  await formOpens();
  await press("Remove item 2");
  expect(entered().filter((text) => /^(Item|1\d$)/.test(text!))).toEqual([
    ...["Item no. 1", "Item no. 3", "11", "13"],
  ]);
  expect(textsOf(".order-item-row > small")).toEqual([
    "Stock available: 5 (+11 reserved)",
    "Stock available: 5 (+13 reserved)",
  ]);
  // None is offered twice.
  await press("Add item");
  await act(async () => void fireEvent.mouseDown(screen.getByLabelText("Item 3")));
  expect(textsOf(".ant-select-item-option:not(.ant-select-item-option-disabled)")).toEqual(["Item no. 2"]);
  await act(async () => void fireEvent.click(screen.getAllByTitle("Item no. 2").at(-1)!));
  type("Quantity 3", "4");
  await save();
  expect(page.taken().map(([, sent]) => (sent as RentalOrder).inventory_items)).toEqual([
    [
      { id: 1, quantity: 11 },
      { id: 3, quantity: 13 },
      { id: 2, quantity: 4 },
    ],
  ]);
});

test("a ride that the hub books is sent with its bike and hours, at the price that was shown, and as unpaid", async () => {
  const hours = { start_date: at("11-18T11:00"), end_date: at("11-19T15:00") };
  const free = `from_time=${hours.start_date}&upto_time=${hours.end_date}&customer_id=30`;
  const page = await open(STORE, ORDERS, ride, {
    "customers/list": {
      customers: [
        { id: 30, name: "Leela", status: "active" },
        { id: 31, name: "Omar", status: "inactive" },
      ],
    },
    [`available?${free}&available_things=true`]: { things: [{ id: 2, name: "Bike 2", group_id: 21 }] },
    [`21/bill?start_time=${hours.start_date}&end_time=${hours.end_date}`]: { grand_total_bill: 283.2 },
  });
  await addOrder();
  await choose("Customer *", "Leela");
  expect(textsOf(".ant-select-item-option")).toEqual(["Leela"]);
  await pick("Start date", "2026-11-18");
  await pick("Start time", "11:00", "OK");
  expect(["16", "18"].map((day) => isOffered(`2026-11-${day}`))).toEqual([false, true]);
  await pick("End date", "2026-11-19");
  await pick("End time", "15:00", "OK");
  await choose("Add Things *", "Bike 2");
  await press("Payment received");
  expect(entered()).toEqual([
    ...["Leela", "Bike 2", "Please select an item..."],
    ...["18 November", "11:00", "19 November", "15:00"],
  ]);
  screen.getByText("Rs 283.2");
  page.loseAnswers();
  await save();
  // It may have been booked all the same: the list has it then, whatever its status.
  expect(page.asked.at(-1)).toBe("page_no=1&results_per_page=25&user_details=true");
  expect(page.taken()).toEqual([
    [
      "/vendors/2067/applications/16/clients/30/rental-orders/add",
      {
        ...hours,
        order_type: "closed",
        things: [2],
        inventory_items: [],
        billing_cycle: "one_time",
        billing_structure: { ...pricesWith({}), one_time: 283 },
        payment_received: false,
      },
    ],
  ]);
});

test("a ride that is made longer keeps its bike, and costs what its new hours do", async () => {
  const hours = { start_date: ride.start_date!, end_date: at("11-18T15:00") };
  const page = await open(
    STORE,
    `${ORDERS}/4/edit`,
    {
      ...ride,
      assets: [{ group_id: 21, group_name: "Zip City", thing_id: 2, thing_name: "Bike 2" }],
      things: [{ id: 2, thing_name: "Bike 2" }],
      billing_structure: { one_time: 283 },
    },
    {
      "rental-assets/available": { things: [{ id: 2, name: "Bike 2", group_id: 21 }] },
      [`21/bill?start_time=${hours.start_date}&end_time=${hours.end_date}`]: { grand_total_bill: 354 },
    },
  );
  await formOpens();
  screen.getByText(/^This ride was booked at Rs 283\. That stays its price/);
  await pick("End time", "15:00", "OK");
  // It ends after it has begun, and before the hub closes.
  expect(textsOf(".ant-picker-time-panel-cell")).toEqual(range(11, 20).map((hour) => `${hour}:00`));
  await save();
  expect(page.taken().map(([, sent]) => sent)).toEqual([
    {
      custom_order_id: "ZR-4",
      ...hours,
      order_type: "closed",
      things: [2],
      inventory_items: [],
      billing_cycle: "one_time",
      billing_structure: { ...pricesWith({}), one_time: 354 },
    },
  ]);
});

test("a ride whose price can't be had isn't saved without one, and says why, until another try", async () => {
  const bill = { status: "failure", message: "No tariff yet" };
  const assets = [{ group_id: 21, group_name: "Zip City", thing_id: 2, thing_name: "Bike 2" }];
  const page = await open(
    STORE,
    `${ORDERS}/4/edit`,
    { ...ride, assets, things: [{ id: 2, thing_name: "Bike 2" }] },
    { "rental-assets/available": { things: [{ id: 2, name: "Bike 2", group_id: 21 }] }, "21/bill": bill },
  );
  await formOpens();
  expect(textsOf("[role=dialog] [role=alert] p")).toEqual(["No tariff yet"]);
  await save();
  expect(page.taken()).toEqual([]);
  screen.getByText("Couldn't fetch price");
  Object.assign(bill, { status: "success", grand_total_bill: 283.2 });
  await press("Try again");
  await save();
  expect(page.taken().map(([, sent]) => sent)).toMatchObject([{ billing_structure: { one_time: 283 } }]);
});

test("a ride that gets a bike of another product costs what that one does", async () => {
  const assets = [{ group_id: 21, group_name: "Zip City", thing_id: 2, thing_name: "Bike 2" }];
  const billing_structure = { one_time: 283 };
  const free = `from_time=${ride.start_date}&upto_time=${ride.end_date}&order_id=4&customer_id=30`;
  const page = await open(
    STORE,
    `${ORDERS}/4/edit`,
    { ...ride, assets, things: [{ id: 2, thing_name: "Bike 2" }], billing_structure },
    {
      [`available?${free}&available_things=true`]: {
        things: [
          { id: 2, name: "Bike 2", group_id: 21 },
          { id: 3, name: "Bike 3", group_id: 22 },
        ],
      },
      "21/bill": { grand_total_bill: 283.2 },
      "22/bill": { grand_total_bill: 590 },
    },
  );
  await formOpens();
  await choose("Add Things *", "Bike 3");
  screen.getByText("Rs 590");
  await save();
  expect(page.taken().map(([, sent]) => sent)).toMatchObject([
    { things: [3], billing_structure: { one_time: 590 } },
  ]);
});
