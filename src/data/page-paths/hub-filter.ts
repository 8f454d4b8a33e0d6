import { listOf } from "../lenient";
import type { Thing } from "../records";
import type { HostProps } from "./hub-props";

type View = "" | "reports" | "map-view";

function isRentedAsChosen(thing: Thing, { filter_client_id, is_rental_selected }: HostProps): boolean {
  if (filter_client_id) return Number(thing.current_assigned_customer) === Number(filter_client_id);
  return typeof is_rental_selected !== "boolean" || Boolean(thing.is_rental) === is_rental_selected;
}

const hasChosenStates = (thing: Thing, { functional_status, rental_status }: HostProps) =>
  (!functional_status || thing.functional_status === functional_status) &&
  (!rental_status || thing.rental_status === rental_status);

/** Leaves in a things reply what the filters of the views hub select. */
export function filterDgInIotThingsByProps<Reply extends { things?: Thing[] } | null | undefined>(
  reply: Reply,
  props: HostProps,
  view: View = "",
): Reply {
  if (!props.dg_in_iot_mode || !reply?.things?.length) return reply;
  reply.things = listOf(reply.things).filter(
    (thing) =>
      (view === "reports" || thing.category === props.thing_type) &&
      isRentedAsChosen(thing, props) &&
      (view !== "map-view" || hasChosenStates(thing, props)),
  );
  return reply;
}

/** The same, bound to a page. */
export function filterDgInIotThings<Reply extends { things?: Thing[] } | null | undefined>(
  this: { props: HostProps },
  reply: Reply,
  view: View = "",
): Reply {
  return filterDgInIotThingsByProps(reply, this.props, view);
}

/** The customer under whom the hub shows a thing: who rents it, else its owner. A partner's own may name none. */
export const hubCustomerOf = ({
  is_rental,
  current_assigned_customer,
  customer_id,
  vendor_id,
}: Pick<Thing, "is_rental" | "current_assigned_customer" | "customer_id" | "vendor_id">) =>
  (Number(is_rental) && current_assigned_customer) || customer_id || vendor_id;
