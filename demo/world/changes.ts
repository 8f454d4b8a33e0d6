import type { Thing } from "@/data/records";

/** What people changed of things, until the platform stops. */
const changes = new Map<number, Partial<Thing>>();
const removed = new Set<number>();

/** Things that people added; without a device they never report. */
const added: Thing[] = [];

export function changeThing(id: number, change: Partial<Thing>) {
  const before = changes.get(id);
  const thing_details = { ...before?.thing_details, ...change.thing_details };
  changes.set(id, { ...before, ...change, thing_details });
}

export const removeThing = (id: number) => removed.add(id);
export const isRemoved = ({ id }: { id: number }) => removed.has(id);

/** Ids beyond those of all customers' own things. */
const FIRST = 900_000_000;

export function addThing(thing: Partial<Thing>, customer_id: number) {
  added.push({
    name: "New thing",
    category: 0,
    status: "offline",
    active_status: "active",
    last_data_received_time: 0,
    is_iot_enabled: 0,
    parameters: [],
    thing_details: {},
    ...thing,
    customer_id,
    id: FIRST + added.length,
  });
}

export const addedThings = (customer_ids: readonly number[]) =>
  added.filter((thing) => customer_ids.includes(thing.customer_id!) && !isRemoved(thing));

export function withChanges(thing: Thing): Thing {
  const change = changes.get(thing.id);
  if (!change) return thing;
  const { thing_details } = thing;
  return {
    ...thing,
    ...change,
    ...(thing_details ? { thing_details: { ...thing_details, ...change.thing_details } } : {}),
  };
}
