import { addRentalOrder, updateRentalOrder } from "@/data/endpoints/rental";
import type { RentalOrder, RentalOrderWrite } from "@/data/records";
import { type Outcome, outcomeOf } from "@/data/requests/outcome";
import { orderIdsOf, type Vendor } from "../rules";

/** A request that can go out as it is, or what is wrong with it. */
export type Checked = { client_id: number | "undefined"; body: RentalOrderWrite } | { problem: string };

export async function placeOrder(
  vendor: Vendor,
  checked: Checked,
  order?: RentalOrder,
): Promise<Outcome<unknown>> {
  if ("problem" in checked) return { kind: "failed", message: checked.problem };
  const of = { ...orderIdsOf(vendor), client_id: checked.client_id };
  const request = order
    ? updateRentalOrder({ ...of, order_id: order.order_id }, checked.body)
    : addRentalOrder(of, checked.body);
  return outcomeOf(request.then((reply) => ({ ...reply, message: reply.message || "Something went wrong" })));
}

export const orderTextsOf = (order?: RentalOrder) =>
  order
    ? { title: "Edit order", okText: "Save changes", doneText: "Order updated successfully" }
    : { title: "Add a new Order", okText: "Add New Order", doneText: "Order added successfully" };
