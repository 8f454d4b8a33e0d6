import { now } from "../world/clock";

/** Something that waits for a device to take it. */
interface Delivery {
  /** One of a name waits at a time: "settings", "firmware", or a packet's id. */
  name: string | number;
  due: number;
  arrive(): void;
}

/** Seconds that a connected device needs. */
const ON_THE_WAY = 4;

const waiting = new Map<number, Delivery[]>();

function keep(device_id: number, deliveries: Delivery[]) {
  if (deliveries.length > 0) waiting.set(device_id, deliveries);
  else waiting.delete(device_id);
}

export const withdraw = (device_id: number, name: Delivery["name"]) =>
  keep(device_id, waiting.get(device_id)?.filter((delivery) => delivery.name !== name) ?? []);

export function post(device_id: number, name: Delivery["name"], arrive: () => void) {
  withdraw(device_id, name);
  keep(device_id, [...(waiting.get(device_id) ?? []), { name, due: now() + ON_THE_WAY, arrive }]);
}

export const hasPendingMessages = (device_id: number) => waiting.has(device_id);

/** Hands the connected devices what is due, and names those that took something. */
export function deliver(isConnected: (device_id: number) => boolean): number[] {
  return [...waiting].flatMap(([device_id, deliveries]) => {
    const due = deliveries.filter((delivery) => delivery.due <= now());
    if (due.length === 0 || !isConnected(device_id)) return [];
    keep(
      device_id,
      deliveries.filter((delivery) => !due.includes(delivery)),
    );
    for (const delivery of due) delivery.arrive();
    return [device_id];
  });
}
