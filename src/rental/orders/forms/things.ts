import { getAvailableRentalAssets } from "@/data/endpoints/rental";
import { listOf } from "@/data/lenient";
import type { RentalAssets, RentalOrder } from "@/data/records";
import { replyOf } from "@/data/requests/outcome";
import { orderIdsOf, type Vendor } from "../rules";

export type OfferedThing = RentalAssets["things"][number];

export interface FreeThingsQuestion {
  from_time: number;
  upto_time?: number;
  /** Its own things count as free. */
  order_id?: number;
  group_id?: number;
  customer_id?: number;
  available_things?: true;
}

export const fetchFreeThings = async (vendor: Vendor, question: FreeThingsQuestion) =>
  listOf((await replyOf(getAvailableRentalAssets(orderIdsOf(vendor), { ...question }))).things);

/** The things that were given to a product's order. */
export const assignedThingsOf = (order?: RentalOrder): readonly OfferedThing[] =>
  listOf(order?.assets).flatMap(({ thing_id: id, thing_name, group_id, group_name }) =>
    id ? { id, name: thing_name ?? `#${id}`, group_id, group_name } : [],
  );

/** The things that an order bills. */
export function billedThingsOf({ order_data, things, category_id, assets }: RentalOrder): OfferedThing[] {
  const billed = listOf(order_data?.thing_wise_breakup).map(({ thing_id, thing_name }) => ({
    id: thing_id,
    thing_name,
  }));
  return (billed.length > 0 ? billed : listOf(things)).map(({ id, thing_name }) => ({
    id,
    name: thing_name ?? `#${id}`,
    category_id,
    group_id: assets?.[0]?.group_id,
  }));
}
