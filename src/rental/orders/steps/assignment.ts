import type { RentalOrder } from "@/data/records";
import { minuteText } from "@/data/time";
import { firstProblem, type Problems } from "@/kit/forms/problems";
import { itemRowsOf, itemsProblems, type OfferedItem, toOrderItems } from "../forms/items";
import type { Checked } from "../forms/save";
import { assignedThingsOf } from "../forms/things";

/** The hours aren't changed here, but the things have to be free then. */
export const assignmentOf = (order?: RentalOrder) => ({
  custom_order_id: order?.custom_order_id ?? "",
  start_date: order?.start_date,
  end_date: order?.end_date,
  things: assignedThingsOf(order),
  items: itemRowsOf(order),
});

export type Assignment = ReturnType<typeof assignmentOf>;

export const assignedIn = ({ start_date, end_date, things }: Assignment) => ({
  "Start date & time": minuteText(start_date),
  "End date & time": minuteText(end_date),
  Things: things.map(({ name }) => name).join(", "),
});

export const problemsOf = ({ things, items }: Assignment, offered: readonly OfferedItem[]): Problems => ({
  things: things.length === 0 && "Please select at least one thing",
  ...itemsProblems(items, offered),
});

/** The price was settled with the booking, and is not sent. */
export function checkedAssignment(
  assignment: Assignment,
  order: RentalOrder,
  offered: readonly OfferedItem[],
): Checked {
  const { custom_order_id, start_date, end_date, things, items } = assignment;
  const problem = firstProblem(problemsOf(assignment, offered));
  if (problem) return { problem };
  return {
    client_id: order.customer_id!,
    body: {
      // While it is empty the order keeps its own.
      custom_order_id: custom_order_id.trim() || order.custom_order_id,
      order_type: order.order_type,
      start_date,
      end_date,
      things: things.map(({ id }) => id),
      inventory_items: toOrderItems(items),
    },
  };
}
