import { CustomerSpecificIds } from "@/data/access";
import type { Thing } from "@/data/records";
import { asFilterOption, fits } from "@/kit/filters/items";
import type { Catalogue } from "./catalogue";
import type { Owners } from "./filter";

/** The things that the filters leave. */
export const getSelectedThings = ({ things }: Catalogue, owners: Owners): Thing[] =>
  things.filter(
    (thing) =>
      thing.category === owners.category &&
      fits(owners.vendor_id, thing.vendor_id) &&
      fits(owners.client_id, thing.customer_id) &&
      fits(owners.thing_id, thing.id),
  );

/** Vendors, clients and things: each list holds what the choices before it leave. */
export function ownerOptionsOf(catalogue: Catalogue, owners: Owners, offersVendors: boolean) {
  const { category, vendor_id, client_id } = owners;
  const met = new Set(
    getSelectedThings(catalogue, { category }).flatMap((thing) =>
      [thing.customer_id, thing.vendor_id, thing.current_assigned_customer].map(Number),
    ),
  );
  const customers = catalogue.customers.filter(
    ({ id }) => id !== CustomerSpecificIds.platformOwnerClient && met.has(id),
  );
  return {
    vendor_id: customers.filter(({ is_vendor }) => offersVendors && is_vendor).map(asFilterOption),
    client_id: customers
      .filter((one) => !one.is_vendor && fits(vendor_id, one.vendor_id))
      .map(asFilterOption),
    thing_id: getSelectedThings(catalogue, { category, vendor_id, client_id }).map(asFilterOption),
  };
}
