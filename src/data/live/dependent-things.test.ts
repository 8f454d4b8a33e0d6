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
