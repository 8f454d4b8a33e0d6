import type { DemoCustomer } from "../customers";
import { allDevices } from "../devices/store";
import { thingsOf } from "../things/store";

/** The ids of a query key that is written "7" or "[7,8]". */
export const idsIn = (query: URLSearchParams, key: string) =>
  (query.get(key)?.match(/\d+/g) ?? []).map(Number);

export const thingCountOf = (customer: DemoCustomer) => thingsOf(customer).length;

/** By customer. */
export function deviceCounts() {
  const counts = new Map<number, number>();
  for (const { client_id } of allDevices()) counts.set(client_id, (counts.get(client_id) ?? 0) + 1);
  return counts;
}
