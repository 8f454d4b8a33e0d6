import { expect, test } from "vitest";
import { groupThingsByStatus } from ".";

test("machines run, stand still or are offline; other things are online or not", () => {
  const machines = ["1", "0", "", "2"].map((on_off_moving_status) => ({
    on_off_moving_status,
    status_options: ["Online", "Offline", "Running", "Stopped"],
  }));
  const meters = ["1", "0", "2"].map((on_off_moving_status) => ({
    on_off_moving_status,
    status_options: ["Online", "Offline"],
  }));
  const groups = groupThingsByStatus([...machines, ...meters]);
  expect(groups.total_thing).toHaveLength(7);
  expect(groups.online_things).toEqual([machines[0], meters[0], meters[1]]);
  expect(groups.switch_off_things).toEqual([machines[1], machines[2]]);
  expect(groups.thing_with_offline_status).toEqual([machines[3], meters[2]]);
  expect(groups.thing_with_online_status).toHaveLength(5);
});
