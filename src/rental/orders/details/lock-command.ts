import type { RentalOrder } from "@/data/records";
import { settled } from "@/data/requests/outcome";
import { triggerThingCommand } from "@/data/socket";
import { hasGoneBack, isOut } from "../../rented-days";
import type { OrdersHost } from "../host";
import { createThingsData } from "./things";

type AskRenter = (thing_id: number) => Promise<number | undefined>;

async function isRented(order: RentalOrder | undefined, thing_id: number, askRenter: AskRenter) {
  if (!order || !createThingsData(order).some(({ id }) => id === thing_id)) return false;
  return isOut(order, thing_id, hasGoneBack(order, thing_id) ? await askRenter(thing_id) : undefined);
}

/**
 * Locks or unlocks a machine for the customer of an order. The page may have stood open for days, and
 * the machine may have gone back meanwhile: so the platform is asked just before.
 */
export const lockWhileRented =
  (
    { askOrder, onChanged }: Pick<OrdersHost, "askOrder" | "onChanged">,
    { order_id }: RentalOrder,
    askRenter: AskRenter,
  ): typeof triggerThingCommand =>
  async (...command) => {
    const [, , , thing_id, , , answered] = command;
    const refuse = (reason: string) =>
      answered({ status: "failure", message: `${reason} Nothing was sent.` });
    const outcome = await settled(
      askOrder(order_id).then((order) => isRented(order, Number(thing_id), askRenter)),
    );
    if (outcome.kind !== "done") return refuse(outcome.message);
    if (outcome.reply) return triggerThingCommand(...command);
    refuse("This machine is no longer out on this order.");
    onChanged();
  };
