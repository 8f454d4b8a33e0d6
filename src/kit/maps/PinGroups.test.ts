import { expect, test } from "vitest";
import { type MapPin, PinGroups } from "./PinGroups";

function grouped(pins: MapPin[], isGrouped = true) {
  const groups = new PinGroups();
  groups.set(pins, isGrouped);
  return groups;
}

const world = { west: -180, south: -85, east: 180, north: 85 };
const pin = (id: number, lat: unknown, lng: unknown) => ({ id, lat, lng });
const site = [pin(1, 18.52, 73.86), pin(2, 18.52, 73.86), pin(3, 28.61, 77.21), pin(4, null, "")];

test("pins on a heap are one group, which knows where they are", () => {
  const groups = grouped(site);
  const [group, alone] = groups.spotsIn(world, 5).sort((one, other) => one.lat - other.lat);
  expect(group).toMatchObject({ key: "group 1", group: { count: 2 }, lat: expect.closeTo(18.52) });
  expect(groups.positionsOf(group!.group!.id)).toHaveLength(2);
  expect(alone).toMatchObject({ key: "3", pin: site[2], lat: 28.61 });
  // Somebody switches the groups off, and on again.
  const counts = [false, true].map((isGrouped) => {
    groups.set(site, isGrouped);
    return groups.spotsIn(world, 5).length;
  });
  expect(counts).toEqual([3, 2]);
  expect(grouped(site, false).spotsIn(world, 5)).toHaveLength(3);
});

test("of a group of many things the place of each is known, so that a press shows all of them", () => {
  const fleet = Array.from({ length: 25 }, (_, id) => pin(id, 18 + id / 100, 73.86));
  const groups = grouped(fleet);
  const [group] = groups.spotsIn(world, 4);
  const places = groups.positionsOf(group!.group!.id).map(({ lat }) => lat);
  expect(places.sort((one, other) => one - other)).toEqual(fleet.map(({ lat }) => lat));
});

test("who zooms in finds each thing of a group, and who zooms out the group again", () => {
  const groups = grouped([pin(1, 18.52, 73.86), pin(2, 18.62, 73.96)]);
  // At 8, they still are some 20 pixels apart.
  const counts = [5, 8, 12, 5].map((zoom) => groups.spotsIn(world, zoom).length);
  expect(counts).toEqual([1, 1, 2, 1]);
});

test("things that have moved on are where they are now, and no longer where they were", () => {
  const groups = grouped([pin(1, 18.52, 73.86), pin(2, 18.52, 73.86)]);
  const keysAt = (lat: number, lng: number) =>
    groups.spotsIn({ west: lng - 1, south: lat - 1, east: lng + 1, north: lat + 1 }, 8).map(({ key }) => key);
  expect([keysAt(18.52, 73.86), keysAt(28.61, 77.21)]).toEqual([["group 1"], []]);
  groups.set([pin(1, 18.52, 73.86), pin(2, 28.61, 77.21)], true);
  expect([keysAt(18.52, 73.86), keysAt(28.61, 77.21)]).toEqual([["1"], ["2"]]);
});

test("at the deepest zoom, things at one place stand apart", () => {
  const [one, other] = grouped(site).spotsIn({ west: 73, south: 18, east: 74, north: 19 }, 21);
  expect([one?.key, other?.key]).toEqual(["1", "2"]);
  expect(Math.abs(one!.lat - other!.lat)).toBeGreaterThan(0);
  expect(one!.lat).toBeCloseTo(18.52, 4);
});

test("behind the date line a thing stands where the map shows it", () => {
  const groups = grouped([pin(1, -17, -170)]);
  expect(groups.spotsIn({ west: 160, south: -40, east: 200, north: 10 }, 4)).toMatchObject([{ lng: 190 }]);
});

test("things without an id, or with one that is taken, keep their own markers", () => {
  const pins = [{ lat: 1, lng: 1 }, { lat: 2, lng: 30 }, pin(7, 3, 60), pin(7, 4, 90)];
  const keys = grouped(pins)
    .spotsIn(world, 8)
    .map(({ key }) => key);
  expect(new Set(keys).size).toBe(4);
});

test("of thousands of ungrouped pins in heaps the topmost are drawn, and one that stands alone", () => {
  const heap = Array.from({ length: 3000 }, (_, id) => ({ id, lat: 10 + id / 10_000, lng: 10 }));
  const groups = new PinGroups();
  groups.set([...heap, { id: "alone", lat: 20, lng: 20 }], false);
  const keys = groups.spotsIn({ west: 0, south: 0, east: 30, north: 30 }, 6).map(({ key }) => key);
  expect(keys.length).toBeLessThan(5);
  expect(keys).toContain("alone");
});
