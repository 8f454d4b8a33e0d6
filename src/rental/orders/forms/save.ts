import { isEqual } from "es-toolkit";
import { addRentalOrder, updateRentalOrder } from "@/data/endpoints/rental";
import type { RentalOrder, RentalOrderWrite } from "@/data/records";
import { replyOf } from "@/data/requests/outcome";
import { RequestFailure } from "@/data/requests/RequestFailure";
import type { Job } from "@/kit/feedback/Sending";
import type { Edited } from "@/kit/forms/Editing";
import { orderIdsOf, type Vendor } from "../rules";

/** A request that can go out as it is, or what is wrong with it. */
export type Checked = { client_id: number | "undefined"; body: RentalOrderWrite } | { problem: string };

async function placeOrder(vendor: Vendor, checked: Checked, order?: RentalOrder) {
  if ("problem" in checked) throw new RequestFailure("failed", checked.problem);
  const of = { ...orderIdsOf(vendor), client_id: checked.client_id };
  const request = order
    ? updateRentalOrder({ ...of, order_id: order.order_id }, checked.body)
    : addRentalOrder(of, checked.body);
  return replyOf(request, "Something went wrong");
}

/** What is entered is checked once more, over what others have stored meanwhile. */
export const savingOrder =
  <Draft>(
    vendor: Vendor,
    { save }: Edited<RentalOrder, Draft>,
    check: (draft: Draft, order?: RentalOrder) => Checked,
  ): Job =>
  (endIfLeft) =>
    save((whole, now) => placeOrder(vendor, check(whole, now), now), endIfLeft);

/** A ride has one vehicle: what was chosen takes the place of what somebody else has given it meanwhile. */
export const savingRide =
  <Draft extends { things: unknown }>(
    vendor: Vendor,
    edited: Edited<RentalOrder, Draft>,
    check: (draft: Draft, order?: RentalOrder) => Checked,
  ): Job =>
  async (endIfLeft) => {
    const { first, draft, change } = edited;
    const outcome = await savingOrder(vendor, edited, check)(endIfLeft);
    if (outcome && "newest" in outcome && !isEqual(draft.things, first.things))
      change((now) => ({ ...now, things: draft.things }));
    return outcome;
  };

export const orderTextsOf = (order?: RentalOrder) =>
  order
    ? { title: "Edit order", okText: "Save changes", doneText: "Order updated successfully" }
    : { title: "Add a new Order", okText: "Add New Order", doneText: "Order added successfully" };
