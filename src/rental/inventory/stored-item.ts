import { getInventoryList } from "@/data/endpoints/inventory";
import type { InventoryItem } from "@/data/records";
import { foundAmong } from "@/data/requests/found";
import { replyOf } from "@/data/requests/outcome";

/** What gives an item as it is stored now: orders take from the stock while the list is open. */
export const askItem =
  (customer_id: number, { id }: InventoryItem) =>
  async () =>
    foundAmong((await replyOf(getInventoryList(customer_id))).data, (item) => item.id === id, "This item");
