import { expect, it } from "vitest";
import { copyStatusToDependentThings } from "./dependent-things";
import type { LatestRow } from "./run-state";

const CAMERA = 44;
const DISPLAY = 85;

it.each([
  ["cameras", 5, [20, 9]],
  ["and displays, for one customer,", 1231, [20, 20]],
])("%s are heard of whenever anything is", (_, client_id, times) => {
  const things = [21, 21, CAMERA, DISPLAY].map((category, id) => ({ id, name: "", category }));
  const rows = [10, 20, 0, 9].map((time, thing_id): LatestRow => ({ thing_id, time, data: {} }));
  copyStatusToDependentThings({ things }, rows, client_id);
  expect(rows.map(({ time }) => time)).toEqual([10, 20, ...times]);
});

it("a partner's list has cameras of several customers, and each is heard of with its own", () => {
  const thingOf = (id: number, category: number, customer_id: number) => ({
    id,
    name: "",
    category,
    customer_id,
  });
  const things = [thingOf(1, 21, 5), thingOf(2, CAMERA, 5), thingOf(3, CAMERA, 6)];
  // The list leaves this one out, as it is of another kind.
  const unlisted = [{ ...thingOf(4, 18, 6), last_data_received_time: 30 }];
  const rows = [10, 0, 0].map((time, at): LatestRow => ({ thing_id: at + 1, time, data: {} }));
  const told = copyStatusToDependentThings({ things, unlisted }, rows, 1100, (thing) => thing.customer_id);
  expect(told.map(({ thing_id, time }) => [thing_id, time])).toEqual([
    [2, 10],
    [3, 30],
  ]);
});
