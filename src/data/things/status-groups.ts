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
  /** Machines, vehicles, and both: other things only are online or offline. */
  running_things: Item[];
  moving_things: Item[];
  switch_off_things: Item[];
}

export function groupThingsByStatus<Item extends StatusItem>(
  items: readonly Item[] = [],
): StatusGroups<Item> {
  const isOffline = ({ on_off_moving_status }: Item) => on_off_moving_status === RunStatus.notConnected;
  const online = items.filter((item) => !isOffline(item));
  const named = (name: string, isOn: boolean) =>
    online.filter(
      ({ status_options, on_off_moving_status }) =>
        status_options?.includes(name) && (on_off_moving_status === RunStatus.running) === isOn,
    );
  return {
    total_thing: [...items],
    thing_with_online_status: online,
    thing_with_offline_status: items.filter(isOffline),
    running_things: named("Running", true),
    moving_things: named("Moving", true),
    switch_off_things: named("Stopped", false),
  };
}
