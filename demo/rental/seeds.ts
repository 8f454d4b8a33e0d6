/*
 * Fills the store of orders when the module is loaded: machine rentals for two vendors, scooter
 * rides and test drives. Dates are counted from the day the program started, so the data keeps its
 * mix of past, running and coming orders whenever it runs. All of it goes through seed into
 * addOrder, which numbers orders in sequence; moving a call therefore changes the ids of those
 * after it.
 */
import { pick, range } from "es-toolkit";
import { ThingCategoryId as Category, type BillingCycle, type BillingStructure } from "@/data/records";
import { accounts } from "../accounts";
import { customerOf } from "../customers";
import { addThing } from "../things/store";
import { DAY, dayOf, HOUR, MINUTE, startOfDay } from "../world/calendar";
import { startedAt } from "../world/clock";
import { zoneOf } from "./bills";
import { groupOf, groupOfThing, quoteOf } from "./groups";
import { addOrder, nextReadingId, type NewOrder, type StoredOrder } from "./orders";

/** So many days from today, at an hour of the vendor's clock. */
function at(vendor_id: number, days: number, hour = 0): number {
  const zone = zoneOf(vendor_id);
  // Days are counted on the vendor's calendar and the hours added afterwards: at(2067, -1, 11) is
  // eleven hours after yesterday began there.
  return startOfDay(zone, dayOf(zone, startedAt) + days) + hour * HOUR;
}

const seed = (order: NewOrder) =>
  addOrder({ assigned_on: Math.min(order.start_date - DAY, startedAt - HOUR), ...order });

const userId = (login: string) => accounts.find(({ email }) => email.startsWith(`${login}@`))!.id;

// Generators and machines by the day

function handRead(vendor_id: number, name: string): number {
  const vendor = customerOf(vendor_id)!;
  const place = { ...pick(vendor.around, ["latitude", "longitude"]), address: vendor.around.city };
  // With is_iot_enabled at 0 the thing reports no hours itself, which is why its orders need
  // readings.
  const thing = { name, category: Category.generator, is_iot_enabled: 0, is_rental: 1, configurations: [] };
  return addThing({ ...thing, ...place, thing_details: { make: "norval", kva: "40" } }, vendor).id;
}

const variable = (consumption_limit: number, consumption_price: number, extra_consumption_rate: number) => ({
  variable: { consumption_limit, consumption_price, extra_consumption_rate },
});

/**
 * Orders of one cycle share the entry itself, not a copy, so changing it in place would change the
 * price of them all.
 */
const prices: Record<BillingCycle, BillingStructure> = {
  one_time: { one_time: 18_000 },
  weekly: { one_time: 2000, fixed: 1000, ...variable(20, 4500, 240) },
  "15_days": { fixed: 9000 },
  monthly: variable(90, 21_000, 260),
  quarterly: { one_time: 5000, fixed: 48_000 },
};

/**
 * Days from today, the last one included. Without a last day the order is open and its end is 0.
 */
type Days = [first: number, last?: number];

const rent =
  (vendor_id: number, prefix: string) =>
  (
    customer_id: number,
    things: number[],
    [first, last]: Days,
    cycle: BillingCycle,
    more?: Partial<StoredOrder>,
  ) => {
    // The end is one second before the day after the last begins. What is given in more comes last
    // and replaces whole fields, the billing structure among them.
    const order = seed({
      vendor_id,
      customer_id,
      things,
      start_date: at(vendor_id, first),
      end_date: last === undefined ? 0 : at(vendor_id, last + 1) - 1,
      billing_cycle: cycle,
      billing_structure: prices[cycle],
      ...more,
    });
    // The number is known only once the order has been added, so the default name is replaced
    // here: the first becomes NPR/101.
    order.custom_order_id = `${prefix}/${order.order_id}`;
    return order;
  };

/** The first at the start of the order, the others so many days into it. */
function read(order: StoredOrder, thing_id: number, readings: [day: number, hours: number][]) {
  // These go straight into the order without the checks of saveReading, so the list itself has to
  // begin at day 0 and never fall.
  for (const [day, hours] of readings) {
    const time = order.start_date + day * DAY;
    order.readings.push({ id: nextReadingId(), thing_id, time, hours, is_start: day === 0 });
  }
}

const northfield = rent(1100, "NPR");
const [trailer, siteSet] = [handRead(1100, "Trailer DG 40"), handRead(1100, "Site DG 40")];
const items = [
  { id: 1, quantity: 4 },
  { id: 2, quantity: 200 },
];
// This has to stay the first order seeded, since the tests know it as 101. It began 52 days ago,
// which puts the last reading, on day 46, six days back.
read(northfield(3001, [30010001, 30010004, trailer], [-52], "weekly", { items }), trailer, [
  [0, 1200],
  [5, 1218],
  [12, 1251],
  [20, 1266],
  [27, 1290],
  [33, 1302],
  [46, 1349],
]);
northfield(3002, [30020001, 30020004], [-40, 50], "monthly");
northfield(1129, [11290001], [-12, 6], "one_time");
northfield(3008, [30080036], [-33], "15_days", {
  billing_structure: { fixed: 6000, ...variable(900, 8000, 11) },
});
northfield(3001, [siteSet], [-9, 20], "weekly");
northfield(3001, [30010007], [-130], "quarterly");
northfield(3002, [30020007], [4, 33], "15_days", { items: [{ id: 3, quantity: 1 }] });
northfield(1129, [11290004], [9], "weekly");
// Its end date would make it a closed order, so the type is given: an open order that has since
// been completed.
northfield(3001, [30010016], [-80, -59], "weekly", { order_type: "open", step: "completed" });
// Past orders that fill more than one page. A customer's turn comes every 21 days and an order
// takes 16, so its one thing is never booked twice; the last order ends eight days ago.
for (const index of range(22)) {
  const [customer, first] = [[3001, 3002, 1129][index % 3]!, -170 + 7 * index];
  const thing = customer * 10_000 + 10;
  northfield(
    customer,
    [thing],
    [first, first + 15],
    (["weekly", "one_time", "15_days"] as const)[(index >> 1) % 3]!,
  );
}

const harbour = rent(1101, "HH");
harbour(3012, [30120001, 30120002], [-24], "weekly", { items: [{ id: 4, quantity: 2 }] });
harbour(3012, [30120004], [6, 19], "one_time");
// The next renter of a set that the first one had.
harbour(3080, [30120006], [-10, 25], "15_days");
// Ends on day -12, before the renter above takes the same set on day -10.
harbour(3012, [30120006], [-32, -12], "weekly");
// Two sets take turns. The last of these orders ends on day -36, before both go out again on day
// -24.
for (const index of range(5)) {
  harbour(
    3012,
    [30120001 + (index % 2)],
    [-160 + 26 * index, -140 + 26 * index],
    index % 2 ? "15_days" : "weekly",
  );
}

// The store's scooters by the hour

function ride(customer_id: number, start_date: number, hours: number, more: Partial<StoredOrder>) {
  // A ride needs a thing or a group_id, as its price is the quote for that group, rounded down to
  // a whole amount.
  const group = groupOfThing(more.things?.[0] ?? 0) ?? groupOf(more.group_id)!;
  const group_id = group.id;
  const billing_structure = { one_time: Math.floor(quoteOf(group, hours).grand_total_bill) };
  const end_date = start_date + hours * HOUR;
  const order = seed({
    vendor_id: 2067,
    customer_id,
    start_date,
    end_date,
    group_id,
    billing_structure,
    ...more,
  });
  order.custom_order_id = `ZR-${order.order_id}`;
}

// From 11:00 yesterday, 54 hours last until 17:00 tomorrow, so this ride is under way when the
// program starts.
ride(3081, at(2067, -1, 11), 54, { things: [30110001], items: [{ id: 6, quantity: 2 }] });
// Only the product is chosen here; no scooter has been assigned yet.
ride(3082, at(2067, 1, 10), 6, { group_id: 1 });
ride(3081, at(2067, 2, 12), 4, { group_id: 2 });
ride(3083, at(2067, 3, 10), 28, { things: [30110002] });
ride(3011, at(2067, -6, 10), 8, { things: [30110002] });
ride(3083, at(2067, -15, 14), 3, { things: [30110004] });
ride(3082, at(2067, -35, 10), 50, { things: [30110006] });
ride(3011, at(2067, -3, 13), 2, { group_id: 1, step: "cancelled" });

// Test drives

const location = { address: "14 Harbour Road, Adyar, Chennai, India", lat: 13.0067, long: 80.257 };

function seedDrives(vendor_id: number, customers: number[], manager: number, representative: number) {
  const car = (number: number) => vendor_id * 10_000 + number;
  // The order of the fields below matters: custom_order_id raises the count after customer_id has
  // read it and before group_id does. The eighth drive, the first without a car, goes to
  // customers[1], is called ENQ-1008 and takes the group of car 1.
  let count = 0;
  function drive(start_date: number, more: Partial<StoredOrder>) {
    const things = more.things ?? [];
    seed({
      vendor_id,
      customer_id: customers[count % customers.length]!,
      custom_order_id: `ENQ-${1001 + count++}`,
      start_date,
      order_type: "open",
      purpose: "test_drive",
      group_id: groupOfThing(things[0] ?? car(1 + 2 * (count % 2)))?.id,
      assigned_to: things.length > 0 ? representative : 0,
      created_by: representative,
      location,
      ...more,
    });
  }
  // The start has to be the one passed to drive, because the end is reckoned from it: 59 hours
  // from 7:00 four days ago end at 18:00 two days ago.
  const driven = (start: number, hours: number, number: number): Partial<StoredOrder> => ({
    step: "completed",
    things: [car(number)],
    actual_start_time: start + 10 * MINUTE,
    end_date: start + hours * HOUR,
    update_by: representative,
    update_time: start + hours * HOUR,
  });
  const said = (days: number, added_by: number) => ({ added_by, added_at: at(vendor_id, days, 9) });
  const notes = [
    { note: "Bring the brochure of the automatic model.", ...said(-6, manager) },
    { note: "Wants to try the motorway. Comes with the family.", ...said(-7, representative) },
  ];
  const feedbacks = [
    { feedback: { rating: 4, message: "Quiet and easy to park." }, ...said(-1, representative) },
  ];
  const on = (days: number, hour: number) => at(vendor_id, days, hour);

  drive(on(-4, 7), { ...driven(on(-4, 7), 59, 1), notes, feedbacks });
  drive(on(-8, 8), driven(on(-8, 8), 72, 2));
  // In a transfer the vendor is its own customer, which replaces the one whose turn it was.
  drive(on(-20, 9), { ...driven(on(-20, 9), 120, 4), purpose: "internal_transfer", customer_id: vendor_id });
  drive(on(-1, 9), { step: "started", things: [car(2)], actual_start_time: on(-1, 9) + 5 * MINUTE });
  // Booked, but two hours past its start without having begun: for a test drive vendor, statusOf
  // calls that delayed.
  drive(startedAt - 2 * HOUR, { things: [car(1)] });
  drive(on(1, 11), { things: [car(4)], notes });
  // Has a car but nobody to go along. Whether it is upcoming or delayed depends on the time of
  // day.
  drive(on(0, 20), { things: [car(4)], assigned_to: 0 });
  drive(on(2, 15), { step: "approval_pending", notes });
  // An explicit undefined takes away the location that drive would otherwise fill in.
  drive(on(3, 10), { step: "approval_pending", location: undefined });
  if (vendor_id === 2325) drive(on(2, 12), { step: "customer_approved" });
  drive(on(-2, 16), { step: "cancelled" });
}

seedDrives(2149, [3084, 3085, 3086], userId("drivemanager"), userId("testdrive"));
seedDrives(2325, [3087, 3088], userId("showroom"), userId("salesrep"));

// A booking whose payment was broken off: it can be paid for a quarter of an hour.
ride(3011, at(2067, 9, 11), 5, { group_id: 2, pay_by: startedAt + 15 * MINUTE });
