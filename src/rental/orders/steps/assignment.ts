import type { RentalOrder } from "@/data/records";
import { type ItemRow, itemsProblem, type OfferedItem, toOrderItems } from "../forms/items";
import type { Checked } from "../forms/save";
import type { OfferedThing } from "../forms/things";

export interface Assignment {
  /** While it is empty the order keeps its own. */
  custom_order_id: string;
  things: readonly OfferedThing[];
  items: readonly ItemRow[];
}

/** The price was settled with the booking, and is not sent. */
export function checkedAssignment(
  { custom_order_id, things, items }: Assignment,
  order: RentalOrder,
  offered: readonly OfferedItem[],
): Checked {
  const problem = things.length === 0 ? "Please select at least one thing" : itemsProblem(items, offered);
  if (problem) return { problem };
  return {
    client_id: order.customer_id!,
    body: {
      custom_order_id: custom_order_id.trim() || order.custom_order_id,
      order_type: order.order_type,
      start_date: order.start_date,
      end_date: order.end_date,
      things: things.map(({ id }) => id),
      inventory_items: toOrderItems(items),
    },
  };
}
