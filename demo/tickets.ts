/*
 * Makes up the maintenance, fuel delivery and issue tickets of the given machines anew on each
 * call, and lays people's changes over them. Nothing but the changes is stored: `changeTicket`
 * keeps them by ticket id, and `ticketsOf` merges them in as its last step. This works because ids
 * are computed from the machine and the hour or day, so a ticket must get the same id whenever it
 * is made up again. The random draws are keyed by the same numbers.
 */
import { type ServiceChanges, type ServiceTicket, ThingCategoryId } from "@/data/records";
import { accounts } from "./accounts";
import type { Asset, Happening } from "./world/asset";
import { DAY, HOUR } from "./world/calendar";
import { now, startedAt } from "./world/clock";
import { between, choose, random } from "./world/noise";
import { addressOf } from "./world/whereabouts";

/* The platform raises tickets by itself; what people change of them is kept until it stops. */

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

/** Each machine is serviced twice a year or every 500 run hours; some are late. */
function maintenanceOf(asset: Asset): ServiceTicket {
  // A draw below 1/11 gives a time before the start. A draw of 0.05 gives 0.055 - 0.1 = -0.045 of
  // 180 days, so the service was due about 8 days before the start.
  const due_at = startedAt + Math.floor((random(asset.id, 1) * 1.1 - 0.1) * everyDays * DAY);
  const due_hours = Math.round((random(asset.id, 2) * 1.1 - 0.1) * everyRunHours);
  // Either measure is enough. The date is compared with the running clock, so a ticket can turn
  // from due to overdue while the demo runs; the hours stay as drawn.
  const late = due_at < now() || due_hours < 0;
  return {
    id: asset.id * 10 + 1,
    type: "maintenance",
    title: "Scheduled maintenance",
    status: 0,
    ...about(asset),
    generated_at: due_at - everyDays * DAY,
    update_time: due_at - everyDays * DAY,
    due_at,
    due_hours,
    alert_stage: late ? "Overdue" : "Due",
    priority: late ? "critical" : "medium",
    ticket_data: {
      maintenance_required_runhour: everyRunHours,
      maintenance_required_timout: everyDays * DAY,
      pre_alert_count: 3,
    },
  };
}

const status = { pending: 0, completed: 1, ignored: 2 };
/** Between the call for fuel and its arrival. */
const LEAD = 3 * HOUR;

/** Most fillings were delivered on a ticket. For the others it stays open, and is ignored after some days. */
function deliveryOf(asset: Asset, { time, data = {} }: Happening): ServiceTicket {
  // The hour is part of the ticket's id and of the draw, so a filling keeps its id and its outcome
  // from call to call. Two fillings of one machine within the same hour would share an id.
  const hour = Math.floor(time / HOUR);
  const isDelivered = random(asset.id, hour, 3) < 0.8;
  // Measured from the start of the demo, not from now: an undelivered filling two days before the
  // start is pending, one five days before it is ignored.
  const otherwise = time > startedAt - 3 * DAY ? status.pending : status.ignored;
  const contact = accounts.find(({ client_id }) => client_id === asset.customer.id);
  return {
    id: asset.id * 1_000_000 + hour,
    type: "fuel_delivery",
    title: "Fuel delivery",
    status: isDelivered ? status.completed : otherwise,
    ...about(asset),
    generated_at: time - LEAD,
    update_time: isDelivered ? time : time - LEAD,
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

/** Those that were raised in the period. */
function deliveriesOf(asset: Asset, from: number, upto: number): ServiceTicket[] {
  if (!asset.customer.has_fuel_delivery) return [];
  // The period is about when tickets were raised, but happenings are found by when the fuel
  // arrived, hence the shift by `LEAD`. With a period from 06:00, the first arrival looked for is
  // at 09:00.
  const start = Math.max(from + LEAD, asset.commissioned);
  // Stops at the present, so a filling still to come has no ticket yet.
  const end = Math.min(upto + LEAD + 1, now());
  // Falls back to an empty list for an empty span as well as for a behaviour without happenings.
  const happenings = (start < end && asset.behaviour.happenings?.(start, end)) || [];
  return happenings.filter(({ title }) => title === "Fuel Filled").map((fill) => deliveryOf(asset, fill));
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
  if (!asset.site_id) return [];
  const tickets: ServiceTicket[] = [];
  // Walks through the days since 90 days before the start, whatever period is asked for;
  // `ticketsOf` filters afterwards. The day number goes into the id and the draws, so it must stay
  // a whole count of days.
  for (let day = Math.floor(startedAt / DAY) - ISSUE_DAYS; day * DAY <= now(); day++) {
    const generated_at = Math.floor((day + between(0.1, 0.6, asset.id, day, 5)) * DAY);
    // A draw above 0.08 means that nothing was reported that day. A report later today is held
    // back until its time has come.
    if (random(asset.id, day, 4) > 0.08 || generated_at > now()) continue;
    const mended = generated_at + Math.floor(between(0.1, 6, asset.id, day, 6) * DAY);
    // A ticket stays open until its mending time has passed. A draw of 0.07 or less leaves it open
    // for good.
    const isClosed = mended <= now() && random(asset.id, day, 7) > 0.07;
    tickets.push({
      id: asset.id * 1_000_000 + day,
      type: "issue",
      title: choose(troubles, asset.id, day, 8),
      status: isClosed ? status.completed : status.pending,
      ...about(asset),
      generated_at,
      update_time: isClosed ? mended : generated_at,
      due_at: generated_at + 4 * DAY,
      priority: choose(["none", "medium", "critical"] as const, asset.id, day, 9),
      ...(isClosed && { submit_time: mended }),
    });
  }
  return tickets;
}

const changes = new Map<number, ServiceChanges & { update_time: number }>();

export function changeTicket(id: number, change: ServiceChanges) {
  // Later changes are laid over earlier ones, so a field that is not sent keeps its last value.
  changes.set(id, { ...changes.get(id), ...change, update_time: now() });
}

function withChanges(ticket: ServiceTicket): ServiceTicket {
  const change = changes.get(ticket.id);
  if (!change) return ticket;
  // These three are taken out because a ticket holds them in another shape; the rest can be spread
  // over it as it is.
  const { fuel_filled, notes, assigned_to, ...plain } = change;
  // People come in the order of the accounts, and ids that belong to no account drop out.
  const people = accounts.filter(({ id }) => assigned_to?.includes(id));
  // The ticket made up anew comes first so that the changes win. An issue set back to pending
  // loses its submit time; any other status sets it to the time of the last change.
  return {
    ...ticket,
    ...plain,
    ...(ticket.type === "issue" &&
      plain.status !== undefined && {
        submit_time: plain.status === status.pending ? undefined : plain.update_time,
      }),
    ...(fuel_filled !== undefined && { ticket_data: { ...ticket.ticket_data, fuel_filled } }),
    ...(notes !== undefined && { notes: { note: notes } }),
    ...(assigned_to && { assigned_to: people.map(({ id, name }) => ({ id, name })) }),
  };
}

/** Of one type, or of all. A machine's next maintenance is listed whatever the period. */
export function ticketsOf(assets: Asset[], type: string | null, from: number, upto: number): ServiceTicket[] {
  const wants = (one: ServiceTicket["type"]) => !type || type === one;
  const machines = wants("maintenance") ? assets.filter(({ category }) => serviced.includes(category)) : [];
  const deliveries = wants("fuel_delivery") ? assets.flatMap((asset) => deliveriesOf(asset, from, upto)) : [];
  const isInPeriod = ({ generated_at = 0 }: ServiceTicket) => generated_at >= from && generated_at <= upto;
  const issues = wants("issue") ? assets.flatMap(issuesOf).filter(isInPeriod) : [];
  // Changes are merged after the choice by type and period, so a ticket is chosen by its values as
  // first made up.
  return [...machines.map(maintenanceOf), ...deliveries, ...issues].map(withChanges);
}
