import { expect, test } from "vitest";
import type { Connectivity } from "@/data/live";
import { stateOf } from "./states";

const tank = { id: 7, name: "Tank", category: 71 };
const generator = { id: 7, name: "Mill", category: 18 };
const offline: Connectivity[] = [{ thing_id: 7, status: "offline" }];
const online: Connectivity[] = [{ thing_id: 7, status: "online" }];

test.each([
  ["a generator runs, whatever the platform says of its connection", generator, "listed", "1", offline, "1"],
  ["a tank is connected as long as the platform says so", tank, "listed", "2", online, "1"],
  ["a tank isn't connected once the platform says so", tank, "listed", "1", offline, "2"],
  ["a tank of which the platform says nothing isn't connected", tank, "listed", "1", [], "2"],
  ["a tank with new data is connected, where that counts", tank, "timed", "0", offline, "1"],
  ["a tank with old data isn't", tank, "timed", "2", online, "2"],
  ["a tank that stands for its generator runs and stops", tank, undefined, "0", online, "0"],
] as const)("%s", (_name, thing, tanks, OnOffStatus, connections, state) => {
  expect(stateOf({ thing_id: 7, time: 1, data: {}, OnOffStatus }, thing, tanks, connections)).toBe(state);
});
