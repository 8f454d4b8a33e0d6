/*
 * Tells which things and products of a vendor can be rented in a window and what rental state each
 * thing is in. Things are built anew from their assets with the stored changes laid over them, so
 * nothing is cached here. Whether a thing is taken is read from the orders each time and is not
 * written to the thing.
 */
import { countBy } from "es-toolkit";
import type { Thing } from "@/data/records";
import { customersSeenBy } from "../customers";
import { thingsOf } from "../things/store";
import { assetOf } from "../world/assets";
import { withChanges } from "../world/changes";
import { lightThing } from "../world/thing-records";
import { groupOf, groups } from "./groups";
import { orderOf, orders, ordersWithin, statusOf, type StoredOrder } from "./orders";

export function rentalThingOf(id: number): Thing | undefined {
  const asset = assetOf(id);
  return asset && withChanges(lightThing(asset));
}

/**
 * A thing without a functional status counts as functional, and only an explicit "inactive" rules
 * it out.
 */
const isReady = ({ functional_status = "functional", active_status }: Omit<Thing, "status">) =>
  functional_status === "functional" && active_status !== "inactive";

/** All that a vendor rents out, wherever it stands. */
const fleetOf = (vendor_id: number): Thing[] =>
  customersSeenBy(vendor_id)
    .flatMap(thingsOf)
    .map((asset) => withChanges(lightThing(asset)))
    .filter(({ is_rental }) => is_rental);

/** What can be given out for a whole window; the order that is being changed keeps its own things. */
export function freeThings(vendor_id: number, from: number, upto: number, own?: StoredOrder): Thing[] {
  const others = ordersWithin(from, upto).filter((order) => order.order_id !== own?.order_id);
  const taken = new Set(others.flatMap(({ things }) => things));
  // A thing of the order's own may stay even if it is no longer ready, but not if another order in
  // the window has it.
  return fleetOf(vendor_id).filter(
    (thing) => !taken.has(thing.id) && (isReady(thing) || own?.things.includes(thing.id)),
  );
}

/** The products of which more things are free than bookings wait for one. */
export function freeGroups(vendor_id: number, from: number, upto: number) {
  const free = freeThings(vendor_id, from, upto);
  const waiting = ordersWithin(from, upto).filter(({ things }) => things.length === 0);
  // Orders without things have booked only a product and will need one of its things later. With 3
  // free and 2 waiting the product is offered; with 2 and 2 it is not.
  return groups.filter(
    ({ id, things }) =>
      free.filter((thing) => things.includes(thing.id)).length >
      waiting.filter(({ group_id }) => group_id === id).length,
  );
}

/** A thing's rental state follows its orders. */
export function withRental<Record extends Omit<Thing, "status">>(thing: Record): Record {
  if (!thing.is_rental) return thing;
  // Newest start first. Bookings still to come and cancelled orders don't count.
  const begun = orders
    .filter((order) => order.things.includes(thing.id) && ["ongoing", "completed"].includes(statusOf(order)))
    .toSorted((a, b) => b.start_date - a.start_date);
  const ongoing = begun.find((order) => statusOf(order) === "ongoing");
  const whenIdle = isReady(thing) ? "available" : "unavailable";
  // The last customer is that of the newest order begun, so during a rental it is the current one
  // too.
  return {
    ...thing,
    rental_status: ongoing ? "on_rent" : whenIdle,
    current_assigned_customer: ongoing?.customer_id ?? thing.current_assigned_customer,
    last_assigned_customer: begun[0]?.customer_id,
  };
}

/** The ids to which "order_id" and "thing_group" narrow a list of things; nothing without either. */
export function rentalChoice(query: URLSearchParams): number[] | undefined {
  // An unknown order or product gives an empty list, which shows no things; undefined would leave
  // the list unnarrowed. If both are given, the order decides.
  if (query.has("order_id")) return orderOf(query.get("order_id")!)?.things ?? [];
  return query.has("thing_group") ? (groupOf(query.get("thing_group"))?.things ?? []) : undefined;
}

/**
 * Takes the states as they stand on the records, so withRental has to run before for current
 * figures. The zeros keep each key present when no thing has that state.
 */
export function rentalCounts(things: Thing[]) {
  const fleet = things.filter(({ is_rental }) => is_rental);
  const byRent = countBy(fleet, ({ rental_status }) => rental_status ?? "available");
  const byFunction = countBy(fleet, ({ functional_status }) => functional_status ?? "functional");
  return {
    rental_breakup: {
      total: fleet.length,
      on_rent: byRent["on_rent"] ?? 0,
      available_for_rent: byRent["available"] ?? 0,
      unavailable_for_rent: byRent["unavailable"] ?? 0,
    },
    rental_things: { functional: 0, maintenance: 0, breakdown: 0, disposed: 0, ...byFunction },
  };
}
