import { expect, test } from "vitest";
import { groupThingsByStatus } from ".";

const withStates = (states: string[], ...names: string[]) =>
  states.map((on_off_moving_status) => ({
    on_off_moving_status,
    status_options: ["Online", "Offline", ...names],
  }));

test("machines run, vehicles move, and other things only are online or not", () => {
  // What a machine means by 3 only its maker knows.
  const machines = withStates(["1", "0", "", "2", "3"], "Running", "Stopped");
  const vehicles = withStates(["1", "0"], "Moving", "Stopped");
  const meters = withStates(["1", "0", "2"]);
  const groups = groupThingsByStatus([...machines, ...vehicles, ...meters]);
  expect(groups.total_thing).toHaveLength(10);
  expect(groups.running_things).toEqual([machines[0]]);
  expect(groups.moving_things).toEqual([vehicles[0]]);
  expect(groups.switch_off_things).toEqual([machines[1], machines[2], vehicles[1]]);
  expect(groups.thing_with_offline_status).toEqual([machines[3], meters[2]]);
  expect(groups.thing_with_online_status).toHaveLength(8);
});
