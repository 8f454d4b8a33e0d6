import { expect, test, vi } from "vitest";
import { viewAlong, viewOf } from "./view";

test.each([
  ["beside each other", { lat: 0, lng: 8.3 }, { lat: 0, lng: -8.3 }],
  ["above each other", { lat: 8.3, lng: 0 }, { lat: -8.3, lng: 0 }],
])("two things %s are seen with their whole pins", (_, one, other) => {
  // At zoom 5 they would be 378 pixels apart: on a map of 390 the pins at its edges would be cut.
  expect(viewOf([one, other], 390, 390)).toEqual({ zoom: 4, center: { lat: 0, lng: 0 } });
  expect(viewOf([one, other], 600, 600).zoom).toBe(5);
});

test("the map stays while a vehicle drives within it, and shows the whole way once it has left", () => {
  const map = { clientWidth: 390, clientHeight: 390 } as HTMLElement;
  vi.spyOn(document, "getElementById").mockReturnValue(map);
  const way = [
    { lat: 10, lng: 0 },
    { lat: 10, lng: 3 },
  ];
  const view = viewOf(way, 390, 390);
  expect(viewAlong(view, [...way, { lat: 10, lng: 3.1 }])).toBe(view);
  // Neither a map without a view of its own, nor a way that isn't known yet, changes anything.
  expect([viewAlong(undefined, way), viewAlong(view, [])]).toEqual([undefined, view]);
  const further = [...way, { lat: 10, lng: 12 }];
  expect(viewAlong(view, further)).toEqual({ zoom: 5, center: { lat: 10, lng: 6 } });
  vi.restoreAllMocks();
});
