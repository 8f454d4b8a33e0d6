import { expect, test } from "vitest";
import { arrangeMachines, type Machine } from "./arrange";

const machines: Machine[] = [
  ["Dock", "1"],
  ["Mill A", ""],
  ["Mill B", "0"],
  ["Pump", "2"],
].map(([name, status], id) => ({ thing: { id, name: name!, category: 18 }, status: status! }));

test.each<[search: string, selected: string[], found: string[], others: string[]]>([
  ["", [], ["Dock", "Mill A", "Mill B", "Pump"], []],
  ["", ["0-1"], ["Mill A", "Mill B"], ["Dock", "Pump"]],
  ["", ["0-0", "0-2"], ["Dock", "Pump"], ["Mill A", "Mill B"]],
  ["mīLL", [], ["Mill A", "Mill B"], ["Dock", "Pump"]],
  ["p", ["0-0"], [], ["Pump", "Dock", "Mill A", "Mill B"]],
])("%j with %j", (search, selected, found, others) => {
  const namesOf = (list: Machine[]) => list.map(({ thing }) => thing.name);
  const arranged = arrangeMachines(machines, search, selected);
  expect([namesOf(arranged.found), namesOf(arranged.others)]).toEqual([found, others]);
});
