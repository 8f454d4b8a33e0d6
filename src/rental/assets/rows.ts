import { hoursText, lifetimeSecondsOf } from "@/data/generator-figures";
import type { Customer, Thing } from "@/data/records";
import { thingRowsOf, type ThingListRow } from "@/things";

/** The platform's lists know two names for each. */
const rentalStatuses = new Map<string | undefined, "on_rent" | "off_rent">([
  ["ongoing", "on_rent"],
  ["on_rent", "on_rent"],
  ["completed", "off_rent"],
  ["available", "off_rent"],
]);

export interface RentalAssetRow extends ThingListRow {
  rental_status: "on_rent" | "off_rent" | "-";
  last_assigned_customer_name: string;
  data_availability: number;
}

export function assetRowsOf(...[things, sources]: Parameters<typeof thingRowsOf>): RentalAssetRow[] {
  const names = new Map<Customer["id"] | undefined, string>(
    sources.customers?.map(({ id, name }) => [id, name]),
  );
  /** Who has no name here, or none yet, still had the thing. */
  const renterText = (id?: number) => (id ? (names.get(id) ?? `#${id}`) : "-");
  return thingRowsOf(things, sources).map((row) => ({
    ...row,
    // Here the customer is the owner, whoever has rented the thing.
    customer_name: names.get(row.thing.customer_id) ?? "-",
    rental_status: rentalStatuses.get(row.thing.rental_status) ?? "-",
    last_assigned_customer_name: renterText(row.thing.last_assigned_customer),
    data_availability: row.data_availability ?? 0,
  }));
}

export const lifetimeRunhour = (thing: Thing) =>
  thing.parameters?.length ? hoursText(lifetimeSecondsOf(thing), "Hrs") : "-";
