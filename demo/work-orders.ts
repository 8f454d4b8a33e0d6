/*
 * Computes service tickets afresh on each request from the machines, their fillings and noise
 * keyed by machine, time and a number for each purpose. ordersOf gathers the types asked for and
 * lays over them what changeOrder has kept under the order's id. This works only while the same
 * machine and moment lead to the same id and the same values, so the noise keys and the id
 * formulas must stay stable while the platform runs.
 */
import { memoize } from "es-toolkit";
import { type ServiceChanges, type ServiceTicket, ThingCategoryId, WorkOrderStatus } from "@/data/records";
import { type Account, accounts } from "./accounts";
import { peopleOf, userOf } from "./users";
import type { Asset, Happening } from "./world/asset";
import { assetOf } from "./world/assets";
import { DAY, HOUR } from "./world/calendar";
import { now, startedAt } from "./world/clock";
import { maintenanceOrderOf } from "./world/ids";
import { between, choose, random } from "./world/noise";
import { addressOf } from "./world/whereabouts";

/* The platform raises work orders by itself; what people change of them is kept until it stops. */

const serviced: number[] = [ThingCategoryId.generator, ThingCategoryId.compressor];
const everyDays = 180;
const everyRunHours = 500;

const about = ({ id, name, customer, site_id }: Asset) => ({
  customer_id: customer.id,
  customer_name: customer.name,
  entity_id: id,
  entity_name: name,
  site_id,
});

/**
 * Remembered for each client from the first call on, so people who are added or renamed later
 * don't show up here.
 */
const namesAt = memoize((client_id: number) =>
  peopleOf(client_id)
    .slice(0, 5)
    .map(({ account }) => account.name),
);
const assigneeOf = ({ id, name }: Account) => ({ id, name });

/** Each machine is serviced twice a year or every 500 run hours; some are late. */
function maintenanceOf(asset: Asset): ServiceTicket {
  // If random gives 0, the date lies 18 days before the start; 0.5 gives 81 days after it. The
  // hours follow the same rule: 0.5 gives 225, and a value below zero means overdue.
  const due_at = startedAt + Math.floor((random(asset.id, 1) * 1.1 - 0.1) * everyDays * DAY);
  const due_hours = Math.round((random(asset.id, 2) * 1.1 - 0.1) * everyRunHours);
  // Compared with the running clock, so an order can become late while the platform runs.
  const late = due_at < now() || due_hours < 0;
  // The pre-alert number rises as the date comes nearer: 60 days or more ahead is 1, 45 days is 2,
  // and 10 days is 3. Being late by either measure replaces it with "Overdue".
  return {
    id: maintenanceOrderOf(asset.id),
    type: "maintenance",
    title: "Scheduled maintenance",
    status: 0,
    ...about(asset),
    generated_at: due_at - everyDays * DAY,
    update_time: due_at - everyDays * DAY,
    due_at,
    due_hours,
    alert_stage: late ? "Overdue" : `Pre-Alert ${3 - Math.min(2, Math.floor((due_at - now()) / (30 * DAY)))}`,
    alerted_users: namesAt(asset.customer.id),
    priority: late ? "critical" : "medium",
    ticket_data: {
      maintenance_required_runhour: everyRunHours,
      maintenance_required_timout: everyDays,
      pre_alert_count: 3,
    },
  };
}

/** Between the call for fuel and its arrival. */
const LEAD = 3 * HOUR;

/** Most fillings were delivered on a work order. For the others it stays open, and is ignored after some days. */
function deliveryOf(asset: Asset, { time, data = {} }: Happening): ServiceTicket {
  // The hour since 1970, around 480,000, is the end of the id. Fuel fills add 200,000 to theirs
  // and issues use the day, around 20,000, so the three kinds don't collide within a machine's
  // million. Two fillings of one machine need different hours to get different ids.
  const hour = Math.floor(time / HOUR);
  const isDelivered = random(asset.id, hour, 3) < 0.8;
  // Undelivered orders count as open if the filling came less than three days before the start,
  // and as dismissed if it is older.
  const otherwise = time > startedAt - 3 * DAY ? WorkOrderStatus.open : WorkOrderStatus.dismissed;
  const contact = accounts.find(({ client_id }) => client_id === asset.customer.id);
  return {
    id: asset.id * 1_000_000 + hour,
    type: "fuel_delivery",
    title: "Fuel delivery",
    status: isDelivered ? WorkOrderStatus.done : otherwise,
    ...about(asset),
    generated_at: time - LEAD,
    update_time: isDelivered ? time : time - LEAD,
    update_by: contact?.name ?? "Dispatch",
    priority: "medium",
    ticket_data: {
      address: addressOf(asset),
      lat: asset.latitude,
      long: asset.longitude,
      current_fuel_percentage: Number(data.fuel_filling_start_value),
      tank_capacity: Number(asset.details().capacity),
      fuel_contact_name: contact?.name,
      fuel_contact_number: contact?.mobile_no,
      ...(isDelivered && { fuel_filled: Math.round(Number(data.fuel_filled)) }),
    },
  };
}

/** A technician reports each filling, and a manager compares it with what the sensor saw. */
function fuelFillOf(asset: Asset, { time, data = {} }: Happening): ServiceTicket {
  const hour = Math.floor(time / HOUR);
  const measured = Number(data.fuel_filled);
  // For a measured 200 the report lies between 194 and 224. Above 220, a tenth too much, the
  // manager dismisses it.
  const reported = Math.round(measured * between(0.97, 1.12, asset.id, hour, 10));
  const verdict = reported > measured * 1.1 ? WorkOrderStatus.dismissed : WorkOrderStatus.done;
  // Fillings from more than four days before the start have their verdict. Newer ones are split by
  // id: odd machines still wait for the technician's report, even ones for approval.
  const state =
    time < startedAt - 4 * DAY
      ? verdict
      : asset.id % 2
        ? WorkOrderStatus.open
        : WorkOrderStatus.awaitingApproval;
  const technician = accounts.find(
    ({ client_id, role_type }) => client_id === asset.customer.id && role_type === 6,
  );
  // The fields follow the state: an open order has neither a requester nor a reported amount, and
  // a note comes with the verdict alone. A client without a technician gets an empty assignment.
  return {
    id: asset.id * 1_000_000 + hour + 200_000,
    type: "fuel_management",
    title: "Fuel fill",
    status: state,
    ...about(asset),
    generated_at: time - LEAD,
    update_time: time,
    alerted_users: namesAt(asset.customer.id),
    assigned_to: technician ? [assigneeOf(technician)] : [],
    ...(state !== WorkOrderStatus.open && { requested_by: technician?.name, request_time: time }),
    ...(state === verdict && {
      notes: {
        note: verdict === WorkOrderStatus.done ? "Agrees with the sensor." : "More than the sensor saw.",
      },
    }),
    ticket_data: {
      system_fuel_filled: measured,
      fuel_filled_time: time,
      ...(state !== WorkOrderStatus.open && { fuel_filled: reported }),
    },
  };
}

/** Those whose work orders were raised in the period. */
function fillingsOf(asset: Asset, from: number, upto: number): Happening[] {
  // An order is raised three hours before its filling, so the window moves by that much: a period
  // from 8:00 to 10:00 looks for fillings from 11:00 to 13:00. The extra second keeps a filling
  // exactly at the end inside, even if the end is exclusive. Nothing is taken from before
  // commissioning or from the future.
  const start = Math.max(from + LEAD, asset.commissioned);
  const end = Math.min(upto + LEAD + 1, now());
  const happenings = (start < end && asset.behaviour.happenings?.(start, end)) || [];
  return happenings.filter(({ title }) => title === "Fuel Filled");
}

const troubles = [
  "Door does not close",
  "Unusual noise",
  "Loose wiring",
  "Display is blank",
  "Leak at the base",
];
const ISSUE_DAYS = 90;

/** Now and then the people of a site report something. Most is mended within days; some is forgotten. */
function issuesOf(asset: Asset): ServiceTicket[] {
  const orders: ServiceTicket[] = [];
  // The first day is fixed by the start but the last by the running clock, so new issues keep
  // appearing.
  for (let day = Math.floor(startedAt / DAY) - ISSUE_DAYS; day * DAY <= now(); day++) {
    const generated_at = Math.floor((day + between(0.1, 0.6, asset.id, day, 5)) * DAY);
    // About 8 days in 100 bring an issue, some seven for a machine over the whole span. One that
    // is due later today is left out until its time has come.
    if (random(asset.id, day, 4) > 0.08 || generated_at > now()) continue;
    const mended = generated_at + Math.floor(between(0.1, 6, asset.id, day, 6) * DAY);
    // An issue stays open until its mending time has passed; about 7 in 100 are never closed by
    // themselves.
    const isClosed = mended <= now() && random(asset.id, day, 7) > 0.07;
    orders.push({
      id: asset.id * 1_000_000 + day,
      type: "issue",
      title: choose(troubles, asset.id, day, 8),
      status: isClosed ? WorkOrderStatus.done : WorkOrderStatus.open,
      ...about(asset),
      generated_at,
      update_time: isClosed ? mended : generated_at,
      due_at: generated_at + 4 * DAY,
      alerted_users: namesAt(asset.customer.id),
      assigned_to: peopleOf(asset.customer.id)
        .slice(-1)
        .map(({ account }) => assigneeOf(account)),
      priority: choose(["none", "medium", "critical"] as const, asset.id, day, 9),
      ...(isClosed && { submit_time: mended }),
    });
  }
  return orders;
}

const changes = new Map<number, Partial<ServiceTicket>>();

export function changeOrder(order: ServiceTicket, change: ServiceChanges, user: Account) {
  const { status: state, fuel_filled, notes, assigned_to } = change;
  const time = now();
  // Only the fields given are replaced and earlier changes stay. States are compared with
  // undefined because 0 is a status, too. ticket_data is copied whole, since ordersOf merges only
  // the top level and would otherwise lose the address or the measured amount. Assigned ids must
  // belong to known users.
  changes.set(order.id, {
    ...changes.get(order.id),
    ...(state !== undefined && { status: state, update_time: time, update_by: user.name }),
    ...(state === WorkOrderStatus.awaitingApproval && { request_time: time, requested_by: user.name }),
    ...(fuel_filled !== undefined && { ticket_data: { ...order.ticket_data, fuel_filled } }),
    ...(notes !== undefined && { notes: { note: notes } }),
    ...(assigned_to && { assigned_to: assigned_to.map((id) => assigneeOf(userOf(id)!.account)) }),
  });
}

const newestFirst = (one: ServiceTicket, other: ServiceTicket) => other.generated_at! - one.generated_at!;

/** Of one type, or of all. A machine's next maintenance is listed whatever the period. */
export function ordersOf(assets: Asset[], type: string | null, from: number, upto: number): ServiceTicket[] {
  const of = (one: ServiceTicket["type"], keeps: (asset: Asset) => unknown) =>
    !type || type === one ? assets.filter(keeps) : [];
  const filled = (some: Asset[], orderOf: typeof deliveryOf) =>
    some
      .flatMap((asset) => fillingsOf(asset, from, upto).map((filling) => orderOf(asset, filling)))
      .toSorted(newestFirst);
  const isInPeriod = ({ generated_at = 0 }: ServiceTicket) => generated_at >= from && generated_at <= upto;
  // Each type is sorted by itself, not the whole list. The changes go on last, so they win over
  // computed values, but they don't affect filtering or order.
  return [
    ...of("maintenance", ({ category }) => serviced.includes(category)).map(maintenanceOf),
    ...filled(
      of("fuel_delivery", ({ customer }) => customer.has_fuel_delivery),
      deliveryOf,
    ),
    ...filled(
      of("fuel_management", ({ customer }) => customer.features.includes("FuelManagement:FuelManagement")),
      fuelFillOf,
    ),
    ...of("issue", ({ site_id }) => site_id)
      .flatMap(issuesOf)
      .filter(isInPeriod)
      .toSorted(newestFirst),
  ].map((order) => ({ ...order, ...changes.get(order.id) }));
}

/** A work order's id begins with its thing's. */
export function orderOf(id: number): ServiceTicket | undefined {
  // A maintenance id is divided by 10, the others by 1,000,000: 30010002480000 leads to thing
  // 30010002. The id doesn't tell which applies, so both are tried, and the exact comparison below
  // decides.
  const assets = [10, 1_000_000].flatMap((share) => assetOf(Math.floor(id / share)) ?? []);
  // The additional day is needed because issues are counted from the beginning of a day, which can
  // lie almost 91 days back.
  return ordersOf(assets, null, now() - (ISSUE_DAYS + 1) * DAY, now()).find((order) => order.id === id);
}
