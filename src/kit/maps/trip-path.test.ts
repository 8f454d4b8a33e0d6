import { expect, test, vi } from "vitest";
import { fakeAnswers } from "@/data/requests/fake-answers";
import { loadPath, loadStops, mergeByTime, pathOf, stopsOf } from "./trip-path";

const way = (count: number) =>
  Array.from({ length: count }, (_, index) => ({ lat: 10 + index / 100, lng: 70, time: index * 60 }));

test.each([
  [20, [0, 5, 10, 15, 19]],
  [120, [0, 14, 28, 42, 56, 70, 84, 98, 112, 119]],
  [1, [0]],
  [0, []],
])("of %i points these get an address", (count, places) => {
  expect(stopsOf(way(count)).map(({ time }) => time / 60)).toEqual(places);
});

test("an address that can't be had is missing from the places of a trip, and the others stand there", async () => {
  const [first, second, third] = way(3);
  const addressAt = async ({ lat }: { lat: number }) => {
    if (lat === second!.lat) throw new Error("The place service is busy.");
    return lat === first!.lat ? "Khed" : "";
  };
  expect(await loadStops(way(3), addressAt)).toEqual([
    { ...first, address: "Khed" },
    second,
    { ...third, address: "" },
  ]);
});

test("reports without a position are no part of the way, wherever on earth it runs", () => {
  const row = (lat: unknown, long: unknown) => ({ time: 5, parameter_values: { lat, long } as never });
  expect(pathOf([row("12.5", "77.1"), row(0, 0), row(null, "x"), row(-1, -1), row(-33.4, -70.6)])).toEqual([
    { lat: 12.5, lng: 77.1, time: 5 },
    { lat: -33.4, lng: -70.6, time: 5 },
  ]);
});

test("the way of a thing comes with the figures that its page asks for", async () => {
  const rows = [{ thing_id: 8, time: 60, parameter_values: { lat: 12.5, long: 77.1, speed: 40 } }];
  const platform = fakeAnswers({ "/things/data": { data: rows } });
  vi.stubGlobal("fetch", platform.fetch);
  const found = await loadPath({ client_id: 5, application_id: 16 }, 8, [0, 3600], ["speed"]);
  vi.unstubAllGlobals();
  expect(found).toEqual({ path: [{ lat: 12.5, lng: 77.1, time: 60 }], rows });
  const asked = {
    things: [8],
    parameters: ["speed", "lat", "long"],
    from_time: 0,
    upto_time: 3600,
    // As it was reported: what hours came to is no way.
    data_type: "raw",
    aggregation_period: 0,
    parameter_attributes: [],
  };
  expect(platform.taken()).toEqual([["/clients/5/applications/16/things/data", asked]]);
});

test("live points that came before the loaded ones take their place in time", () => {
  const points = way(4);
  expect(mergeByTime(points.slice(2), points.slice(0, 3))).toEqual(points);
});
