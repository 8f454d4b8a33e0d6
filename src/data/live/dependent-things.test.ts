import { expect, it } from "vitest";
import { copyStatusToDependentThings } from "./dependent-things";
import type { LatestRow } from "./run-state";

const CAMERA = 44;
const DISPLAY = 85;

const rowOf = (thing_id: number, on_off_moving_status: string, time: number): LatestRow => ({
  thing_id,
  on_off_moving_status,
  time,
  data: {},
});

it.each([
  ["the first that is connected", "1", undefined, 5, ["1", 20], ["2", 9]],
  ["the one that just spoke", "1", { thing_id: 1 }, 5, ["2", 10], ["2", 9]],
  ["displays, too, for one customer", "1", undefined, 1231, ["1", 20], ["1", 20]],
  ["nobody, when none is connected", "2", undefined, 5, [undefined, 0], ["2", 9]],
] as const)("cameras follow %s", (_, status, message, client_id, camera, display) => {
  const things = [1, 2, 3, 4].map((id) => ({ id, name: "", category: [21, 21, CAMERA, DISPLAY][id - 1]! }));
  const rows = [rowOf(1, "2", 10), rowOf(2, status, 20), rowOf(3, "2", 0), rowOf(4, "2", 9)];
  copyStatusToDependentThings({ things }, rows, message, client_id);
  const shown = rows.slice(2).map(({ on_off_moving_status, time }) => [on_off_moving_status, time]);
  expect(shown).toEqual([camera, display]);
});
