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
  const named = (name: string, ...states: string[]) =>
    items.filter(
      ({ status_options, on_off_moving_status = "" }) =>
        status_options?.includes(name) && states.includes(on_off_moving_status),
    );
  return {
    total_thing: [...items],
    thing_with_online_status: items.filter((item) => !isOffline(item)),
    thing_with_offline_status: items.filter(isOffline),
    running_things: named("Running", RunStatus.running),
    moving_things: named("Moving", RunStatus.running),
    switch_off_things: named("Stopped", RunStatus.stopped, ""),
  };
}
