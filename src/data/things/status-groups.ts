import { RunStatus } from "../records";

/** A thing's state, and the names that its category has for states. */
export interface StatusItem {
  on_off_moving_status?: string;
  status_options?: readonly string[];
}

export interface StatusGroups<Item> {
  total_thing: Item[];
  thing_with_online_status: Item[];
  thing_with_offline_status: Item[];
  /** Running, moving, or just connected where the category knows no more. */
  online_things: Item[];
  switch_off_things: Item[];
}

export function groupThingsByStatus<Item extends StatusItem>(
  items: readonly Item[] = [],
): StatusGroups<Item> {
  const isOffline = ({ on_off_moving_status }: Item) => on_off_moving_status === RunStatus.notConnected;
  const canStop = ({ status_options }: Item) => status_options?.includes("Stopped");
  const online = items.filter((item) => !isOffline(item));
  return {
    total_thing: [...items],
    thing_with_online_status: online,
    thing_with_offline_status: items.filter(isOffline),
    online_things: online.filter((item) => !canStop(item) || item.on_off_moving_status === RunStatus.running),
    switch_off_things: online.filter((item) => canStop(item) && !Number(item.on_off_moving_status)),
  };
}
