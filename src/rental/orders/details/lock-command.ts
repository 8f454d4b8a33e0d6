import type { RentalOrder } from "@/data/records";
import { settled } from "@/data/requests/outcome";
import { triggerThingCommand } from "@/data/socket";
import { isOut } from "../../rented-days";
import type { OrdersHost } from "../host";
import { createThingsData } from "./things";

const isRented = (order: RentalOrder | undefined, thing_id: number) =>
  order !== undefined && isOut(order, thing_id) && createThingsData(order).some(({ id }) => id === thing_id);

/**
 * Locks or unlocks a machine for the customer of an order. The page may have stood open for days, and
 * the machine may have gone back meanwhile: so the platform is asked just before.
 */
export const lockWhileRented =
  (
    { askOrder, onChanged }: Pick<OrdersHost, "askOrder" | "onChanged">,
    { order_id }: RentalOrder,
  ): typeof triggerThingCommand =>
  async (...command) => {
    const [, , , thing_id, , , answered] = command;
    const refuse = (reason: string) =>
      answered({ status: "failure", message: `${reason} Nothing was sent.` });
    const outcome = await settled(askOrder(order_id));
    if (outcome.kind !== "done") return refuse(outcome.message);
    if (isRented(outcome.reply, Number(thing_id))) return triggerThingCommand(...command);
    refuse("This machine is no longer out on this order.");
    onChanged();
  };
